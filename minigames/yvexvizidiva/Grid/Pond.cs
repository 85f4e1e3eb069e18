using Engine;

namespace YvexViziDiva;

/// <summary>The water below all levels. Whoever falls out of one lands there.</summary>
internal static class Pond
{
    public const float Surface = -0.5f;
    private const float SplashTime = 1;

    /// <summary>Waits until something that falls from a cell reaches the water.</summary>
    public static IEnumerator<Wait> Splash(Cell from)
    {
        var part = MathF.Sqrt(Math.Max(0, from.Y - Surface) / Box.FallRange); // it falls faster and faster
        yield return Wait.Seconds(part * Box.FallRange * Box.TimePerCell);
        BraskGame.GetMgr<VfxMgr>()!.PlayVfxForAWhile("Splash", SplashTime, from.ToWorld() with { Y = Surface });
    }
}
