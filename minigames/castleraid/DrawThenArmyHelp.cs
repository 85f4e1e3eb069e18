using System.Numerics;
using Engine;

namespace CastleRaid;

public static class DrawThenArmyHelp
{
    public static DTAEntityType GetDTAEntityType(SceneObject owner)
    {
        var type = owner.Find<DTAType>();
        return type != null ? type.entityType : DTAEntityType.None;
    }

    /// <summary>Calls back if that sprite is the one that is shown. It loads none.</summary>
    public static void SetSprite(SpriteRenderer? renderer, string path, Action? callback)
    {
        if (renderer != null && renderer.Sprite != null && path.Length > 0 && Assets.NameOf(renderer.Sprite) == Path.GetFileNameWithoutExtension(path))
            callback?.Invoke();
    }

    /// <summary>Gives a sprite its size, and lets its edge run around it.</summary>
    public static void SetSpriteSizeAndCollider(Transform? transform, Vector2 size)
    {
        if (transform == null)
            return;

        if (transform.Find<SpriteRenderer>() is var sprite && sprite != null)
            sprite.Size = size;
        if (transform.Find<EdgeCollider2D>() is var edge && edge != null)
            edge.Points = Outline(size);
    }

    /// <summary>The closed rectangle around the middle.</summary>
    internal static List<Vector2> Outline(Vector2 size)
    {
        var (x, y) = (size.X / 2, size.Y / 2);
        return [new(-x, y), new(x, y), new(x, -y), new(-x, -y), new(-x, y)];
    }
}
