using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine;

namespace ThrowPort;

internal static class Figures
{
    private static readonly Color gray = new(0.74f, 0.74f, 0.76f);
    private static readonly Color darkGray = new(0.6f, 0.6f, 0.63f);

    /// <summary>Whose part that is which was hit or found.</summary>
    public static bool BelongsTo<T>(this SceneObject part, [NotNullWhen(true)] out T? owner) where T : Component
    {
        owner = part.Find<T>(In.Parents);
        return owner != null;
    }

    /// <summary>The man, if he lives and is so near.</summary>
    public static PlayerController? FindPlayer(Vector3 center, float radius, List<Collider3D> found)
    {
        Physics3D.FindIn(Area3D.Sphere(center, radius), found, LayerSet.Of(LayerIds.Player));
        foreach (var collider in found)
            if (collider.Object.BelongsTo<PlayerController>(out var player) && !player.playerDie)
                return player;
        return null;
    }

    /// <summary>Whoever is beaten loses his colours.</summary>
    public static void TurnGray(SceneObject figure)
    {
        var dye = figure.GetOrAdd<Dyed>();
        foreach (var name in (string[])["skin", "hair", "shoe"])
            dye.Colors[name] = gray;
        dye.Set("paint", darkGray);
    }

    /// <summary>Makes a copy of an effect for a while.</summary>
    public static void Show(SceneObject effect, Vector3 place, SceneObject? parent, float seconds = 2)
    {
        var shown = Scene.Create(effect, parent);
        shown.Transform.Position = place;
        shown.Destroy(seconds);
    }
}
