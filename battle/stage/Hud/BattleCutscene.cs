using Engine;

namespace War.Battle;

/// <summary>Something shown over the stage while the battle waits. What is shown, and how long, is told by its kinds.</summary>
public class BattleCutscene : Component
{
    [NotStored]
    public StagePlayer? player;

    public virtual void Play()
    {
    }

    public virtual bool IsPlaying() => false;

    public virtual void Stop()
    {
    }

    /// <summary>Keeps taps away from the stage.</summary>
    public virtual void CaptureInput(BattleInput input) => input.Enabled = false;

    public virtual void ReleaseInput(BattleInput input) => input.Enabled = true;
}
