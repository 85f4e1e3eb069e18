using Engine;
using Vesk.MiniGameBase;

namespace DrawProtect;

/// <summary>A row of the level table.</summary>
public sealed class Levels
{
    public int levelId;

    /// <summary>So many seconds the walls must hold.</summary>
    public float countTime = 6;

    /// <summary>Who is guarded, and what pulls at those who come.</summary>
    public int newlevel;
}

/// <summary>The game's root: puts the level together, and tells how it ends.</summary>
public abstract class ProtectLevel : Component
{
    /// <summary>Where levels are put.</summary>
    public SceneObject parentObj = null!;

    public static ProtectLevel Ins => Scene.Get<ProtectLevel>();

    /// <summary>The level is decided, or the player has given up: nobody listens to the finger any more.</summary>
    public static bool back { get => Round.Now.IsDecided; protected set => Round.Now.IsDecided = value; }

    public int levelId { get; private set; }

    public Dictionary<string, Action> btnNames { get; private set; } = [];

    /// <summary>True until the outcome is told.</summary>
    public bool gameFlag { get; protected set; } = true;

    public Levels Row { get; private set; } = null!;

    /// <summary>All levels that there are rules for.</summary>
    protected abstract IReadOnlyList<Levels> Table { get; }

    public void Init(int levelId, Dictionary<string, Action> btnNames, SceneObject levelTemplate, SceneObject playerTemplate)
    {
        (this.levelId, this.btnNames, Row) = (levelId, btnNames, Table.OfLevel(levelId, "GameData.CountTimeList"));
        LoadLevel(levelTemplate, playerTemplate);
    }

    public virtual void LoadLevel(SceneObject levelTemplate, SceneObject playerTemplate)
    {
        var level = Scene.Create(levelTemplate, parentObj);
        Place(Scene.Create(playerTemplate, level.Get<DrawLines>(In.AllChildren).Object).Transform);
    }

    public void GameSuccess()
    {
        if (!gameFlag)
            return;

        SoundManager.Ins.PlaySoundByType(SoundType.Success);
        (gameFlag, back) = (false, true);
        btnNames["Finish"]();
    }

    public void GameFail()
    {
        if (!gameFlag)
            return;

        SoundManager.Ins.PlaySoundByType(SoundType.Dead);
        (gameFlag, back) = (false, true);
        TellFailure();
    }

    /// <summary>Gives the level up.</summary>
    public void ClickBack()
    {
        if (back)
            return;

        SoundManager.Ins.PlaySoundByType(SoundType.Btn);
        Log.Info("点击关闭");
        back = true;
        btnNames["Fail"]();
    }

    public void ClickReset()
    {
        if (back)
            return;

        SoundManager.Ins.PlaySoundByType(SoundType.Btn);
        Log.Info("点击重置");
        btnNames["Reset"]();
    }

    /// <summary>Puts the one who is guarded where he belongs.</summary>
    protected virtual void Place(Transform player)
    {
    }

    protected virtual void TellFailure()
    {
        Log.Info("游戏失败***");
        btnNames["Fail"]();
    }
}
