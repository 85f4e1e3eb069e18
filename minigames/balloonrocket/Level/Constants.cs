using Engine;

namespace BalloonRocket;

public enum ToolType
{
    None,
    Ballon,
    LeftRocket,
    RightRocket,
}

public enum ToolState
{
    None,

    /// <summary>The finger has it.</summary>
    Show,

    /// <summary>It is tied, and pulls.</summary>
    Bind,
}

internal static class GameConst
{
    /// <summary>How far above its knot a tied balloon is.</summary>
    public const float BallonLine = 1.2f;

    /// <summary>How far beside its knot a tied rocket is.</summary>
    public const float RocketLine = 0.8f;
}

internal static class GameTag
{
    /// <summary>What bursts when it is tapped: tools, bombs.</summary>
    public const string Tool = "GameController";

    public const string Player = "Player";
}

internal static class GameLayer
{
    /// <summary>Loose blocks and bombs.</summary>
    public const string Sticable = "L12";

    public const string TooL = "L13";

    /// <summary>Men, who pass each other.</summary>
    public const string Sticable1 = "L14";

    public static LayerSet ToTieTo => LayerSet.Of(Sticable, Sticable1);

    /// <summary>The base restores the layers when the game is closed.</summary>
    public static void SetUp()
    {
        var (tools, men) = (Layers.Find(TooL), Layers.Find(Sticable1));
        Layers.Collisions3D[men, men] = false;
        Layers.Collisions3D[tools, men] = false;
        Layers.Collisions3D[tools, tools] = false;
    }
}

/// <summary>The levels in which a hand explains something.</summary>
internal static class GuideConst
{
    public const int Guide_1 = 1;
    public const int Guide_2 = 2;
    public const int Guide_3 = 5;
    public const int Guide_4 = 21;
    public const int Guide_5 = 8;
}
