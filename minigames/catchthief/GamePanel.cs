using Engine;
using ThiefBoard;
using TinyStaticData;

namespace CatchThief;

/// <summary>Every sixteen levels there are other police and other words.</summary>
public sealed class GamePanel : ThiefBoard.GamePanel
{
    private static readonly int[] titles = [30810001, 30810017, 30810018, 30810019];
    private static readonly int[] tips = [30810003, 30810020, 30810021, 30810022];

    public Text txtTip = null!;

    // The police of each group: normal, picked, held by a light.
    public Sprite[] dogSprites = [];
    public Sprite[] badboySprites = [];
    public Sprite[] catSprites = [];
    public Sprite[] leadSprites = [];

    public override Sprite[] PoliceSprites => Group switch
    {
        0 => dogSprites,
        1 => badboySprites,
        2 => catSprites,
        3 => leadSprites,
        _ => [],
    };

    internal static int Group => (LevelController.Instance.CurrentLevelNum - 1) / 16;

    protected override void OnStart()
    {
        base.OnStart();
        SetText();
    }

    private void SetText()
    {
        if (Group >= titles.Length)
            return;

        txtTitle.Content = TinyLang.Get(titles[Group]);
        txtTip.Content = TinyLang.Get(tips[Group]);
        txtTip.Enabled = Guide.Instance == null || Guide.Instance.id != 1; // it says the same itself
    }
}
