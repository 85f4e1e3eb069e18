using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>Bars whose filling keeps its round ends.</summary>
internal static class Bar
{
    private const float Least = 0.06f;

    public static void Fill(this Image filling, float part)
    {
        filling.Enabled = part > 0;
        ((UiRect)filling.Transform).AnchorMax = new Vector2(MathF.Max(Least, part), 1);
    }
}
