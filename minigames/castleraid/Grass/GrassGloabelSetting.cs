namespace CastleRaid;

/// <summary>The numbers that the whole game goes by. One unit is one pixel of a picture of 1080 × 1920.</summary>
public static class GrassGloabelSetting
{
    /// <summary>The layer of the grass, through which nobody sees.</summary>
    public const string OBSTACLE_LAYER = "Water";

    public const float DIG_RADIUS = 80;
    public const float GRASS_SCALE = 100;

    /// <summary>Who is faster than this runs.</summary>
    public const float CHARACTER_RUN_JUDGE = 15;
}
