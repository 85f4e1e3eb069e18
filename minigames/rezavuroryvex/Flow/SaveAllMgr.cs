using BraskG;
using Engine;

namespace RezaVuRorYVEX;

/// <summary>Leads through a level: a line is drawn, it falls, everything starts, and for three seconds the man must live.</summary>
public sealed class SaveAllMgr : BraskSceneSingleton<BraskGame, SaveAllMgr>
{
    private const float Danger = 3;
    private const float Grief = 1;

    /// <summary>From level 1 on.</summary>
    public List<SaveBraskLevel> levels = [];

    /// <summary>Whoever watches.</summary>
    public Audience? Audience;

    /// <summary>They light up, one each second, while the man lives.</summary>
    public List<SceneObject> Lamps = [];

    private readonly List<MapObject> allObjects = [];
    private SaveBraskLevel curLevel = null!;
    private Routine? danger;

    public int curLevelIndex { get; private set; }

    /// <summary>Whether the level isn't decided yet.</summary>
    public bool IsGaming { get; private set; }

    /// <summary>Whether the line has been drawn, and everything moves.</summary>
    public bool IsShowing { get; private set; }

    public bool IsSuccess { get; private set; }

    public Player? Player { get; private set; }

    private static TopUI TopUI => BraskGame.GetMgr<UIMgr>()!.TopUI;

    public void StartGame(int level)
    {
        curLevelIndex = level;
        TopUI.SetLevel(level);
        Begin();
    }

    /// <summary>Begins the level anew, if there is one.</summary>
    public void ResetGame()
    {
        if (curLevel == null)
            return;

        StopDanger();
        BraskGame.GetMgr<EffectMgr>()!.UpdateSuccessEffect(false);
        BraskGame.GetMgr<LineMgr>()!.ResetGame();
        curLevel.Object.DestroyNow();
        Begin();
    }

    /// <summary>The line has been drawn.</summary>
    public void StartShowing()
    {
        allObjects.Clear();
        allObjects.AddRange(curLevel.FindAll<MapObject>(In.Children));
        IsShowing = true;
        foreach (var thing in allObjects)
            thing.StartShow();
        TopUI.UpdateHelpState(false);
        danger = StartRoutine(WaitForSuccess());
    }

    public void SuccessGame()
    {
        (IsGaming, IsShowing, IsSuccess) = (false, false, true);
        foreach (var thing in allObjects)
            if (thing != null)
                thing.SuccessGame();
        BraskGame.GetMgr<AudioMgr>()!.PlaySound(AudioType.Win);
        VibrationMgr.Vibrate(HapticType.Success);
        BraskGame.GetMgr<EffectMgr>()!.UpdateSuccessEffect(true);
        Player!.SuccessGame();
        if (Audience != null)
            Audience.Cheer();
        BraskGame.GetMgr<ProgressMgr>()!.NWin();
    }

    /// <summary>The man is hurt.</summary>
    public IEnumerator<Wait> FailGame()
    {
        (IsGaming, IsShowing) = (false, false);
        StopDanger();
        Player!.FailGame();
        VibrationMgr.Vibrate(HapticType.Failure);
        if (Audience != null)
            Audience.Sigh();
        yield return Wait.Seconds(Grief);
        TopUI.UpdateFailUI(true);
        BraskGame.GetMgr<ProgressMgr>()!.NFail();
    }

    /// <summary>The player has understood what to do.</summary>
    public void EndGuide()
    {
        if (curLevelIndex == 1)
            curLevel.EndGuide();
    }

    private void Begin()
    {
        (IsGaming, IsShowing, IsSuccess) = (true, false, false);
        curLevel = Scene.Create(levels[curLevelIndex - 1], Object);
        Player = curLevel.Get<Player>(In.Children);
        LightLamps(0);
        TopUI.UpdateFailUI(false);
        BraskGame.GetMgr<CameraMgr>()!.FieldOfViewAnim();
        TopUI.UpdateHelpState(true);
        if (Audience != null)
            Audience.Watch();
        if (curLevelIndex == 1)
            curLevel.StartGuide();
    }

    private IEnumerator<Wait> WaitForSuccess()
    {
        for (var lit = 1; lit <= Lamps.Count; lit++)
        {
            yield return Wait.Seconds(Danger / Lamps.Count);
            LightLamps(lit);
        }

        danger = null;
        SuccessGame();
    }

    private void StopDanger()
    {
        danger?.Stop();
        danger = null;
    }

    private void LightLamps(int count)
    {
        for (var i = 0; i < Lamps.Count; i++)
            Lamps[i].Active = i < count;
    }
}
