using System.Numerics;
using Engine;

namespace Vesk.MiniGameBase;

/// <summary>From which side the kit's hand points, so that all of it is seen, and it hides no word or number.</summary>
public static class HandHold
{
    private const float Reluctance = 0.05f; // to turn further than it must
    private const float LeastAlpha = 0.3f; // of what can be read

    /// <summary>In degrees. As it is drawn, it comes from the lower right; then from the lower left, the right, the left, and from above.</summary>
    private static readonly float[] turns = [0, -60, 50, -110, 120, 180];

    /// <summary>Circles that cover its picture: fingertip, finger, thumb, knuckles, palm, cuff. In fractions of it, the radii of its width.</summary>
    private static readonly (Vector2 Center, float Radius)[] parts =
    [
        (new(0.3f, 0.8f), 0.14f),
        (new(0.36f, 0.6f), 0.14f),
        (new(0.19f, 0.4f), 0.12f),
        (new(0.67f, 0.59f), 0.19f),
        (new(0.64f, 0.35f), 0.28f),
        (new(0.7f, 0.18f), 0.25f),
    ];

    /// <summary>Turns a hand about its pivot; it stays as it is as long as it hides nothing.</summary>
    /// <param name="places">Where its pivot will be on the screen.</param>
    public static void Turn(UiRect hand, params ReadOnlySpan<Vector2> places)
    {
        var camera = hand.Object.Get<Canvas>(In.Parents).EventCamera;
        var unit = Vector2.Distance(See(hand.Position, camera), See(hand.PointToWorld(Vector3.UnitY), camera));
        var side = hand.LocalScale.X < 0 ? -1 : 1; // the left hand is all the other way round
        var texts = FindTexts();

        var best = Euler.FromRotation(hand.LocalRotation).Z * side;
        var least = CountHidden(best, places);
        for (var i = 0; i < turns.Length && least > 0; i++)
            if (CountHidden(turns[i], places) + (i * Reluctance) is var hidden && hidden < least)
                (best, least) = (turns[i], hidden);
        hand.LocalRotation = Euler.ToRotation(new Vector3(0, 0, best * side));

        // How many parts of the hand lie on a text or beyond the screen's edge.
        float CountHidden(float turn, ReadOnlySpan<Vector2> places)
        {
            var hidden = 0f;
            var pose = Matrix3x2.CreateRotation(turn * MathF.PI / 180) * Matrix3x2.CreateScale(unit * side, unit);
            foreach (var place in places)
                foreach (var part in parts)
                {
                    var center = place + Vector2.Transform((part.Center - hand.Pivot) * hand.Rect.Size, pose);
                    var radius = part.Radius * hand.Rect.Width * unit;
                    var inside = Vector2.Min(center, new Vector2(Screen.Width, Screen.Height) - center);
                    hidden += Math.Clamp((1 - (Math.Min(inside.X, inside.Y) / radius)) / 2, 0, 1);
                    foreach (var (min, max) in texts)
                        hidden += Math.Max(1 - (Vector2.Distance(center, Vector2.Clamp(center, min, max)) / radius), 0);
                }

            return hidden;
        }
    }

    /// <summary>Where a place in the world, or the center of one on a canvas, is on the screen.</summary>
    public static Vector2 See(Transform place) =>
        place is UiRect rect
            ? See(rect.PointToWorld(new Vector3(rect.Rect.Center, 0)), place.Object.Get<Canvas>(In.Parents).EventCamera)
            : See(place.Position, Camera.Main);

    /// <summary>Where there is something to read on the screen, with room around it.</summary>
    private static List<(Vector2 Min, Vector2 Max)> FindTexts()
    {
        var found = new List<(Vector2, Vector2)>();
        foreach (var text in Scene.FindAll<Text>())
        {
            var canvas = text.Object.Find<Canvas>(In.Parents);
            var box = Box.Empty;
            foreach (var corner in text.Shape.Corners)
                box = box.With(corner.Position);
            if (text.Enabled && text.Color.A > LeastAlpha && canvas != null)
                Add(box.Moved(text.Transform.ToWorld), canvas.EventCamera);
        }

        foreach (var text in Scene.FindAll<TextMesh>())
            if (text.Enabled && text.Color.A > LeastAlpha)
                Add(text.Bounds, Camera.Main);
        return found;

        void Add(in Box box, Camera? camera)
        {
            if (box.IsEmpty)
                return;

            var (one, other) = (See(box.Min, camera), See(box.Max, camera));
            var room = new Vector2(Math.Abs(one.Y - other.Y) / 2);
            found.Add((Vector2.Min(one, other) - room, Vector2.Max(one, other) + room));
        }
    }

    private static Vector2 See(Vector3 point, Camera? camera)
    {
        var seen = camera != null ? camera.WorldToScreen(point) : point;
        return new Vector2(seen.X, seen.Y);
    }
}
