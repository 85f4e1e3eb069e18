namespace HoleGame;

/// <summary>The kinds of things that a hole swallows and throws, the smallest first.</summary>
public enum weaponlevel
{
    Bullet,
    Grapeshot,
    Darts,
    SpikyBall,
    Grenade,
    Bomb,
    Gun,
    Gasoline,
}

/// <summary>On an object whose children are the kinds of things in the level: their names say which, and their tags.</summary>
public sealed class Weapons : HolePart
{
    public const int Count = 8;

    private static ReadOnlySpan<int> Sizes => [1, 2, 4, 6, 8, 10, 12, 14];

    private static ReadOnlySpan<int> Points => [1, 3, 7, 10, 50, 100, 150, 200];

    /// <summary>How many kinds the level has.</summary>
    public int nweaponcount => Object.Children.Count;

    /// <returns>-1 for what isn't to be swallowed.</returns>
    public static int KindOf(string tag) => tag.Length == 4 && tag.StartsWith("tag", StringComparison.Ordinal) && tag[3] is >= '1' and <= '8' ? tag[3] - '1' : -1;

    /// <summary>How large the hole has to be.</summary>
    public static int SizeFor(int kind) => Sizes[kind];

    /// <summary>What one is worth: to the hole when it falls in, to the boss when it hits him.</summary>
    public static int PointsOf(int kind) => Points[kind];

    /// <summary>What the log tells when there is none to throw.</summary>
    public static string WordsForNone(int kind) => (weaponlevel)kind switch
    {
        weaponlevel.Bullet => "没有子弹",
        weaponlevel.Grapeshot => "没有霰弹",
        weaponlevel.Darts => "没有飞镖",
        weaponlevel.SpikyBall => "没有钉球",
        weaponlevel.Grenade => "没有手雷",
        weaponlevel.Bomb => "没有炸弹",
        weaponlevel.Gun => "没有手枪",
        _ => "没有汽油",
    };

    /// <summary>The kind that can be swallowed from this size on.</summary>
    /// <returns>Null if the level has none.</returns>
    public weaponlevel? UnlockedAt(int size)
    {
        var kind = Sizes.IndexOf(size);
        return kind >= 0 && Object.FindChild(((weaponlevel)kind).ToString()) != null ? (weaponlevel)kind : null;
    }

    /// <summary>The kind of a child.</summary>
    public int Checkweapon(int i) => KindOf(Object.Children[i].Tag) is >= 0 and var kind ? kind : i;

    protected override void OnCreate() => Manager.weapons = this;

    protected override void OnStart() => Manager.canvasmanager.AttackButton();
}
