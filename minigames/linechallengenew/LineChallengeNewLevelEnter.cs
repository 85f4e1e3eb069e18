using Vesk.MiniGameBase;

namespace LineChallengeNew;

/// <summary>The developers' panel: a button for each thing that the host can do with the game.</summary>
public sealed class LineChallengeNewLevelEnter : LevelPanel
{
    /// <summary>For a button of the template.</summary>
    public void Chongzhi() => Object.DestroyNow();
}
