using Engine;

namespace CartScribble;

/// <summary>Whoever comes here first has won.</summary>
public sealed class FinishLine : Component
{
    /// <summary>For the player only.</summary>
    public FXUtils fireworks = null!;

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var game = GameManager.instance;
        if (!game.isRunning || game.gameOver)
            return;

        if (other.Object.Tag == "Player")
        {
            fireworks.IsPlaying = true;
            game.GameSucceed();
        }
        else if (other.Object.Tag == "tag3")
        {
            game.GameFailed();
        }
    }
}

/// <summary>Lies under the course. Who falls on it is out.</summary>
public sealed class DeadPlane : Component
{
    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Object.Tag == "Player" && !GameManager.instance.gameOver)
            GameManager.instance.GameFailed();
    }
}
