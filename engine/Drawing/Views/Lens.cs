using System.Numerics;

namespace Engine;

/// <summary>How much is seen from a place.</summary>
/// <param name="Shift">How far it is moved in the picture, in fractions of that, without turning the eye.</param>
internal readonly record struct Lens(float FieldOfView, float OrthographicSize, Vector2 Shift)
{
    public static Lens Lerp(in Lens a, in Lens b, float part) => new(
        float.Lerp(a.FieldOfView, b.FieldOfView, part),
        float.Lerp(a.OrthographicSize, b.OrthographicSize, part),
        Vector2.Lerp(a.Shift, b.Shift, part));
}

/// <summary>A camera, or a view of one.</summary>
internal interface ILens
{
    Lens Lens { get; set; }

    /// <summary>The camera that looks through it.</summary>
    Camera? Eye { get; }
}
