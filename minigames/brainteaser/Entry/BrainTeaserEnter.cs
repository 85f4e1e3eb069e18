using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;
using VeskBrainTeaser.Scripts.UI;

namespace VeskBrainTeaser.Scripts.BC;

/// <summary>Small scenes, each with one task and an answer that nobody expects.</summary>
public sealed class BrainTeaserEnter : MiniGameEntry<BrainTeaserEnter>
{
    private const string Root = "casualgame/brainteaser/res/level/root.template";

    /// <summary>Whether there is no client around the game, which would show its header and ask the player where to go.</summary>
    public bool IsAlone { get; set; }

    protected override IEnumerator<Wait> Build(int level)
    {
        var root = Load<SceneObject>(Root);
        var table = StaticPool.Get<LevelStatic>();
        yield return root;
        yield return Wait.Until(() => table.IsRead);
        if (level > table.Count)
            throw new InvalidDataException($"The table has no level {level}.");

        GameDataMgr.Instance.LevelIndex = level;
        CreateRoot(root.Asset);
        yield return Wait.Until(static () => LevelMgr.Instance.curLevel != null && UIManager.Instance.GetPanel<GamePanel>(UIDefine.GamePanel) != null);
    }

    /// <summary>The player is at another level now, which he has chosen in the game's own list.</summary>
    internal void GoTo(int level) => levelId = level;

    protected override object[] ResultOf(bool won) => [won, won, 0];

    protected override bool ResetLevel()
    {
        UIManager.Instance.Close([UIDefine.ResultPanel, UIDefine.MainPanel, UIDefine.SignInPanel, UIDefine.ShopPanel, UIDefine.LevelPanel, UIDefine.SettingPanel]);
        UIManager.Instance.Show(UIDefine.GamePanel);
        LevelMgr.Instance.Open(GameDataMgr.Instance.LevelIndex);
        EventManager.Instance.TriggerEvent(EventDefine.HIDE_Hint);
        return true;
    }

    protected override void OnClear() => LevelMgr.Instance.CloseCur();
}
