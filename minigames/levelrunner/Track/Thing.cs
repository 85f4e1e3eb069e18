using Engine;

namespace LevelRunner;

/// <summary>Something on the track that the runner meets when he comes past near enough.</summary>
public abstract class Thing : Component
{
    /// <summary>How far to the side he may be.</summary>
    public float Reach = 1;

    /// <summary>How high he can be above the ground and still touch it.</summary>
    public float Height = 1.5f;

    /// <summary>How far before its place he meets it.</summary>
    public float Front;

    protected static GameManagerLevelRunner Game => GameManagerLevelRunner.Instance;

    /// <summary>Whether he comes past near enough.</summary>
    public virtual bool IsNear(PlayerMove player) => MathF.Abs(Transform.Position.X - player.Transform.Position.X) < Reach;

    public abstract void Meet(PlayerMove player);

    /// <summary>Takes the last cell of its row.</summary>
    public virtual void SetValue(int value)
    {
    }
}

/// <summary>From here on he runs into the crowd.</summary>
public sealed class EndTrigger : Thing
{
    public override void Meet(PlayerMove player) => player.SuccessShow();
}
