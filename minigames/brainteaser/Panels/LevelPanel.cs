using System.Globalization;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.Componet;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.UI;

/// <summary>All levels: those that have been passed, the one to play, and those that are still locked.</summary>
public sealed class LevelPanel : BasePanel
{
    private static readonly Color ink = new(0.15f, 0.18f, 0.37f);

    /// <summary>Has the levels.</summary>
    public UiRect content = null!;

    /// <summary>What is copied for each.</summary>
    public SceneObject item = null!;
    public ScrollView scroll = null!;
    public Sprite Passed = null!;
    public Sprite Current = null!;
    public Sprite Locked = null!;

    private readonly List<ShakedComp> shakes = [];

    public override void InitComponents()
    {
        for (var level = 1; level <= LevelMgr.Instance.MaxLevel; level++)
        {
            var made = Scene.Create(item, content.Object);
            (made.Name, made.Active) = (level.ToString(CultureInfo.InvariantCulture), true);
            made.GetChild("Txt_Index").Get<Text>().Content = made.Name;
            var icon = made.GetChild("Img_Play").Add<ComponentMgr>();
            var shake = new ShakedComp(icon, isLocal: true) { strength = 6, Enable = false };
            icon.AddComponent(shake);
            shake.Shaked();
            shakes.Add(shake);
        }

        FindComponent<Button>();
        FindComponent<Text>();
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);
    }

    /// <summary>Brings the row before that of a level to the top, or as near as it gets. No row is cut there.</summary>
    /// <param name="index">From 0.</param>
    internal static void ScrollTo(ScrollView scroll, int index)
    {
        var grid = scroll.Content!.Get<GridLayout>();
        var row = grid.CellSize.Y + grid.Spacing.Y;
        var height = ((grid.Object.Children.Count + grid.Columns - 1) / grid.Columns * row) - grid.Spacing.Y;
        scroll.Content.SizeDelta = scroll.Content.SizeDelta with { Y = height };
        var (above, most) = (Math.Max(0, (index / grid.Columns) - 1) * row, height - ((UiRect)scroll.Transform).Rect.Height);
        scroll.NormalizedPosition = new System.Numerics.Vector2(0, most > 0 ? 1 - MathF.Min(1, above / most) : 1);
    }

    public void RefreshI18n(LanguageType language) => Write("Txt_Title", I18nUtil.Get("Quiz"));

    public override void Show(object? info)
    {
        UIManager.Instance.Hide(UIDefine.TopBarPanel);
        RefreshI18n(ResourceLoad.CurLang);
        ReFresh();
        ScrollTo(scroll, GameDataMgr.Instance.PassedIndex);
    }

    public override void ReFresh()
    {
        for (var i = 0; i < shakes.Count; i++)
        {
            var state = i.CompareTo(GameDataMgr.Instance.PassedIndex);
            var level = content.Object.GetChild((i + 1).ToString(CultureInfo.InvariantCulture));
            level.GetChild("Txt_Index").Get<Text>().Color = state < 0 ? Color.White : ink;
            level.GetChild("Img_Done").Active = state < 0;
            level.GetChild("Img_Play").Active = state == 0;
            level.GetChild("Img_Lock").Active = state > 0;
            level.Get<Button>().Interactable = state <= 0;
            level.Get<Image>().Sprite = state < 0 ? Passed : state == 0 ? Current : Locked;
            shakes[i].Enable = state == 0;
        }
    }

    public override void OnButtonClick(string name)
    {
        GameMgr.Instance.PlaySound(false, "Click", 0);
        UIManager.Instance.Hide(UIDefine.LevelPanel);
        if (int.TryParse(name, CultureInfo.InvariantCulture, out var level))
        {
            GameDataMgr.Instance.LevelIndex = level;
            EventManager.Instance.TriggerEvent(EventDefine.START_GAME);
            return;
        }

        Adverts.Count();
        if (SignInPanel.SecondsToNext == 0 && GameDataMgr.Instance.SignTipEvent())
            UIManager.Instance.OpenSafe<SignInPanel>(UIDefine.SignInPanel, UILayer.mid);
        else
            UIManager.Instance.OpenSafe<MainPanel>(UIDefine.MainPanel, UILayer.mid);
    }

    protected override void OnDestroy() => EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, RefreshI18n);
}

/// <summary>A hint in a window of its own.</summary>
public sealed class HintPanel : BasePanel
{
    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Text>();
    }

    public override void Show(object? info) => Write("MainText", GameDataMgr.LevelInfo.Hint);

    public override void OnButtonClick(string name) => UIManager.Instance.Hide(UIDefine.HintPanel);
}
