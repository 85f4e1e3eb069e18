using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Where the fight is: how far its ground goes to the sides, and to the front and back.</summary>
public sealed class Arena : Component
{
    private const float Rim = 0.5f;

    public Vector2 Half = new(5, 8.2f);

    /// <summary>How far from the ropes at its sides and its back a fighter stays, or his arms and head would be caught in them.</summary>
    public float Ropes = Rim;

    public static Arena Instance => Scene.Get<Arena>();

    /// <summary>Whether a place is beyond a side without ropes.</summary>
    public bool IsOutside(Vector3 place) => place.Z < -Half.Y || (Ropes <= Rim && (MathF.Abs(place.X) > Half.X || place.Z > Half.Y));

    /// <summary>Nobody steps over the rim by himself; blows are another matter.</summary>
    public Vector3 Keep(Vector3 place) =>
        new(Math.Clamp(place.X, Ropes - Half.X, Half.X - Ropes), place.Y, Math.Clamp(place.Z, Rim - Half.Y, Half.Y - Ropes));
}
