using System.Numerics;
using Engine;

namespace BubbleShooterEnter;

/// <summary>Shows the way that the next bubble will take, and where it will stick.</summary>
public sealed class AimLine : Component
{
    private const float Gap = 0.42f;
    private const float Speed = 1.2f;
    private const float Start = 0.5f; // clear of the bubble in the mouth

    public SceneObject Dot = null!;
    public Bubble Ghost = null!;

    private readonly List<SceneObject> dots = [];
    private float shift;

    public void Show(Flight flight, char color)
    {
        shift = (shift + (Speed * Time.Step)) % Gap;
        var used = 0;
        var next = Start + shift;
        for (var i = 1; i < flight.Corners.Count; i++)
        {
            var (from, to) = (flight.Corners[i - 1], flight.Corners[i]);
            var length = Vector2.Distance(from, to);
            for (; next < length; next += Gap)
                DotAt(used++).Transform.LocalPosition = new Vector3(Vector2.Lerp(from, to, next / length), 0);
            next -= length;
        }

        for (var i = 0; i < dots.Count; i++)
            dots[i].Active = i < used;
        Ghost.Object.Active = true;
        Ghost.Show(color, alpha: 0.4f);
        Ghost.Transform.LocalPosition = new Vector3(Board.PlaceOf(flight.Goal), 0);
    }

    public void Hide()
    {
        Ghost.Object.Active = false;
        foreach (var dot in dots)
            dot.Active = false;
    }

    private SceneObject DotAt(int number)
    {
        if (number == dots.Count)
            dots.Add(Scene.Create(Dot, Object));
        return dots[number];
    }
}
