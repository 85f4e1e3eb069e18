using BraskG;
using Engine;

namespace Diva;

/// <summary>The flow of a level: it runs until the ball is in the last hole, or has no heart left.</summary>
public sealed class ProgressMgr : ProgressMgr<BraskGame>
{
    private static DivaLevelMgr Levels => BraskGame.GetMgr<DivaLevelMgr>()!;

    protected override Color AmbientColor => new(0.37f, 0.37f, 0.37f);

    public override void FireFailRun()
    {
        Sounds.Play("Fail");
        base.FireFailRun();
    }

    protected override void ApplySettings(SceneSettings settings)
    {
        base.ApplySettings(settings);
        settings.PixelLights = 2;
        settings.Shadows = ShadowQuality.Soft;
        settings.ShadowResolution = 2048;
    }

    protected override void Load()
    {
        Levels.LoadLevel(Game.levelIndex);
        Tell("LoadLevel");
    }

    protected override IEnumerator<Wait> Prepare()
    {
        yield return Wait.For(StartRoutine(Levels.GenLevel(Game.levelIndex)));
        Tell("GenLevel");
        if (Levels.curLevel == null || Levels.curLevel.levelParts.Count == 0)
        {
            NFail();
            yield break;
        }

        Tell("InitLevel");
        var screens = BraskGame.GetMgr<UIMgr>()!;
        yield return Wait.For(StartRoutine(screens.OnGameLoaded()));
        screens.ShowUI(Game.levelIndex, Game.levelIndex + 1, Levels.curLevel.levelParts.Count - 1, Levels.curLevel.partIndex);
        screens.ShowTip(Game.levelIndex);
        Tell("OnGameLoaded");
        Game.onLuaStatePlaying?.Invoke();
        yield return Wait.Frame;
        yield return Wait.Frame;
        yield return Wait.Frame;
        EndPreparation();
    }
}
