using System.Numerics;

namespace YvexViziDiva;

/// <summary>The water below all levels. Whoever falls out of one lands there.</summary>
internal static class Pond
{
    public const float Surface = -0.5f;
    private const float SplashTime = 1;

    /// <summary>How long something falls from a cell to the water, faster and faster.</summary>
    public static float TimeFrom(Cell cell) => MathF.Sqrt(Math.Max(0, cell.Y - Surface) / Box.FallRange) * Box.FallRange * Box.TimePerCell;

    public static void Splash(int column) => BraskGame.GetMgr<VfxMgr>()!.PlayVfxForAWhile("Splash", SplashTime, new Vector3(column, Surface, 0));
}
