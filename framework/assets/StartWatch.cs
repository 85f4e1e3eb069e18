using Engine;

namespace War.Base;

/// <summary>
/// Stands on the start-up picture. If scripts have failed, nothing is loaded any more and the picture still stays, the start
/// has ended there. When the picture goes, the game has started, and there is no trouble.
/// </summary>
internal sealed class StartWatch : Component
{
    private const float Patience = 2;

    private string reason = "";
    private float idleTime;
    private bool hasTold;

    /// <summary>Notes what a script has failed with.</summary>
    public void Note(string error)
    {
        if (reason == "")
            idleTime = 0;
        reason = error;
    }

    protected override void OnUpdate()
    {
        if (!AssetBundleManager.IsIdle())
        {
            idleTime = 0;
            if (hasTold)
                StartTrouble.Hide();
            hasTold = false;
        }
        else if (reason != "" && !hasTold && (idleTime += Math.Min(Time.RealStep, Time.MaximumStep)) > Patience) // on a busy machine, one frame may take longer
        {
            hasTold = true;
            StartTrouble.TellScripts(reason);
        }
    }

    protected override void OnDestroy() => StartTrouble.Hide();
}
