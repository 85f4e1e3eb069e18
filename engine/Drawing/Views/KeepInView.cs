using System.Numerics;

namespace Engine;

/// <summary>
/// Chooses the lens of the camera or view on which it stands so that a part of the world fills the picture, whatever shape
/// the window has or takes, and lies below the header. The eye itself stays where it is.
/// </summary>
public sealed class KeepInView : Component
{
    /// <summary>The middle of what is kept, in the world.</summary>
    public Vector3 Center;

    /// <summary>Its size along the axes; a rectangle has none along one of them.</summary>
    public Vector3 Size = new(7.2f, 10, 0);

    /// <summary>What is left free to the left, below, to the right and above, in units of a canvas of 720 × 1280. Above, there is the header.</summary>
    public Vector4 Margins = FreeRoom.Margins;

    internal void Fit()
    {
        var lens = Get<ILens>();
        var eye = lens.Eye;
        if (eye == null)
            return;

        var seen = Box.Empty;
        for (var corner = 0; corner < 8; corner++)
        {
            var side = new Vector3(corner & 1, (corner >> 1) & 1, corner >> 2) - new Vector3(0.5f);
            var point = Vector3.Transform(Center + (side * Size) - Transform.Position, Quaternion.Conjugate(Transform.Rotation));
            seen = seen.With(eye.Orthographic ? point : point / Math.Max(point.Z, eye.NearPlane));
        }

        var free = FreeRoom.In(eye.Area.Size, Margins);
        var (middle, size) = (new Vector2(seen.Center.X, seen.Center.Y), new Vector2(seen.Size.X, seen.Size.Y));
        var height = Math.Max(size.Y / free.Height, size.X / free.Width / eye.Aspect);
        if (height > 0)
            lens.Lens = eye.LensFor(height, free.Center - new Vector2(0.5f) - (middle / new Vector2(height * eye.Aspect, height)));
    }

    private protected override void Register()
    {
        Fit(); // so that all that wakes along with it finds the right places
        Views.Kept.Add(this);
    }
}

/// <summary>The part of the picture that the game has for itself.</summary>
internal static class FreeRoom
{
    private static readonly Vector2 usualCanvas = new(720, 1280);

    /// <summary>Left, below, right and above, in units of a canvas of the usual size. Above, there is the client's header.</summary>
    public static Vector4 Margins => new(0, 0, 0, 128);

    /// <returns>In fractions of the picture.</returns>
    public static Rect In(Vector2 picture, Vector4 margins)
    {
        var factor = Math.Min(picture.X / usualCanvas.X, picture.Y / usualCanvas.Y);
        return new Rect(0, 0, 1, 1).Shrink(margins * factor / new Vector4(picture, picture.X, picture.Y));
    }
}
