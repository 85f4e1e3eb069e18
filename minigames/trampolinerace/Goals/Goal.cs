using Engine;

namespace TrampolineRace;

/// <summary>What balls have to hit.</summary>
public abstract class Goal : Component
{
    /// <summary>Switched on for each goal.</summary>
    public SceneObject Fx_Goal = null!;

    private Transform? followTar;
    private float defY;

    /// <summary>From now on it rises and sinks with another.</summary>
    public void setFollow(Transform target) => (followTar, defY) = (target, target.Position.Y - Transform.Position.Y);

    protected override void OnUpdate()
    {
        if (followTar != null)
            Transform.Position = Transform.Position with { Y = followTar.Position.Y - defY };
    }

    protected void ShowGoal()
    {
        Fx_Goal.Active = false;
        Fx_Goal.Active = true;
    }
}
