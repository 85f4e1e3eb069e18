using Engine;

namespace Flights;

public enum EGameState
{
    Ready,
    Drawing,
    Running,
    Over,
    Reset,
}

/// <summary>What is seen of a hit. Levels store the numbers.</summary>
public enum EFxHitType
{
    Blood,
    Smoke,
    Fire,
    DropWater,
    DropVenom,
    DropMagma,
    None,
}

public enum EFaceType
{
    Right,
    Left,
}

/// <summary>Who flies.</summary>
public enum ERoleType
{
    Female,
    HatFemale,
    Male,
    SwimMale,
    SuitMale,
}

/// <summary>The layers of what meets in flight.</summary>
public static class GameDefine
{
    public static int LAYER_ROLE => Layers.Find("L12");

    public static int LAYER_HANDLE => Layers.Find("L13");

    /// <summary>Nobody can draw through what is on it.</summary>
    public static int LAYER_DISABLEZONE => Layers.Find("L14");

    /// <summary>By which the pool knows somebody.</summary>
    public static string KeyOf(ERoleType role) => KeyOf($"role/{role}");

    /// <summary>By which the pool knows an effect.</summary>
    public static string KeyOf(EFxHitType effect) => KeyOf($"fx/fx{effect}");

    private static string KeyOf(string name) => $"casualgame/{WorldManager.Instance.Folder}/art/{name}.template".ToLowerInvariant();
}
