using Engine;

namespace War.Battle;

/// <summary>The sprites of which jointed figures are made.</summary>
public static class BoneSpriteAccess
{
    private const string Tint = "_Color";

    /// <summary>The tint over the colours that the figure has of its own.</summary>
    public static Color GetColor(SpriteRenderer part) => CardUtility.ColorOf(part.Values);

    public static void SetColor(SpriteRenderer part, Color color)
    {
        if (color == Color.White)
            part.Values.Remove(Tint);
        else
            part.Values.Set(Tint, color);
    }

    /// <summary>Whether it belongs to a figure, which is drawn as one.</summary>
    internal static bool IsPart(SpriteRenderer sprite) => sprite.Find<SortingGroup>(In.Parents) != null;
}
