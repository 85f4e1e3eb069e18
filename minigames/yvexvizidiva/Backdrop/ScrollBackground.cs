using System.Numerics;
using Engine;

namespace YvexViziDiva;

/// <summary>Lets a tiled picture follow the camera a part of the way, so that it seems far off, and never end.</summary>
public sealed class ScrollBackground : Component
{
    /// <summary>The part of the camera's way that it goes too.</summary>
    public Vector2 parallaxEffectMult;

    public Transform camTran = null!;

    // Whether it goes on for ever in each direction.
    public bool effectX = true;
    public bool effectY = true;

    [NotStored]
    public Vector3 lastCamPos;

    // The size after which the picture repeats.
    [NotStored]
    public float textureUnitSizeX;

    [NotStored]
    public float textureUnitSizeY;

    protected override void OnStart()
    {
        lastCamPos = camTran.Position;
        var sprite = Get<SpriteRenderer>().Sprite!;
        (textureUnitSizeX, textureUnitSizeY) = (sprite.Size.X, sprite.Size.Y);
    }

    protected override void OnLateUpdate()
    {
        var camera = camTran.Position;
        var moved = camera - lastCamPos;
        lastCamPos = camera;

        var place = Transform.Position + new Vector3(moved.X * parallaxEffectMult.X, moved.Y * parallaxEffectMult.Y, 0);
        if (effectX)
            place.X = Wrap(place.X, camera.X, textureUnitSizeX * Transform.LocalScale.X);
        if (effectY)
            place.Y = Wrap(place.Y, camera.Y, textureUnitSizeY * Transform.LocalScale.Y);
        Transform.Position = place;
    }

    private static float Wrap(float place, float camera, float size) =>
        Math.Abs(camera - place) > size ? camera + ((camera - place) % size) : place;
}
