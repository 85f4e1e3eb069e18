using Engine;

namespace ThrowPort;

/// <summary>Who is left: a small figure for each enemy, or the strength of the boss.</summary>
public sealed class GamePanel : Component
{
    private const float Room = 52;
    private const float Ends = 24; // of the plate behind them
    private const int LongLevels = 25; // from there on, bosses have five parts
    private const float GuideDelay = 0.2f;

    public SceneObject normalLevelBg = null!;
    public SceneObject bossLevelBg = null!;
    public GuidePanel guidePanel = null!;

    private readonly List<SceneObject> marks = [];
    private int currentNum;

    public void Init(int level, bool isBosslevel, int maxEnemyNum)
    {
        var isBossBar = level > 1 && isBosslevel;
        normalLevelBg.Active = !isBossBar;
        bossLevelBg.Active = isBossBar;
        var count = !isBossBar ? maxEnemyNum : level < LongLevels ? 3 : 5;
        var row = isBossBar ? bossLevelBg : normalLevelBg;
        marks.Add(row.Children[0]);
        while (marks.Count < count)
            marks.Add(Scene.Create(marks[0], row));
        var room = (isBossBar ? 2 : 1) * Room;
        for (var i = 0; i < count; i++)
            ((UiRect)marks[i].Transform).AnchorOffset = new((i - ((count - 1) / 2f)) * room, 0);
        var plate = (UiRect)row.Transform;
        plate.SizeDelta = plate.SizeDelta with { X = (count * room) + Ends };
        currentNum = isBossBar ? count - 1 : 0;
        Tweens.CallLater(GuideDelay, guidePanel.StartGuide).For(this);
    }

    protected override void OnCreate()
    {
        EventCenter.AddListener(MyEventType.OneEnenmyDead, UpdateEnemyNum);
        EventCenter.AddListener(MyEventType.BossHurt, UpdateBossHealth);
    }

    protected override void OnDestroy()
    {
        EventCenter.RemoveListener(MyEventType.OneEnenmyDead, UpdateEnemyNum);
        EventCenter.RemoveListener(MyEventType.BossHurt, UpdateBossHealth);
    }

    private void UpdateEnemyNum()
    {
        if (!normalLevelBg.Active || currentNum >= marks.Count)
            return;

        var mark = marks[currentNum++];
        mark.Get<Image>().Color = new Color(1, 1, 1, 0.5f);
        mark.Children[0].Active = true;
        mark.Transform.PunchScale(new(0.4f), 0.4f);
    }

    private void UpdateBossHealth()
    {
        if (!bossLevelBg.Active || currentNum < 0)
            return;

        var fill = marks[currentNum--].Children[0].Get<Image>();
        Tweens.To(fill, () => fill.FillAmount, value => fill.FillAmount = value, 0, 1).For(this);
    }
}
