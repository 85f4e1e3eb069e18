using System.Numerics;
using Engine;
using Vesk;

namespace DogAndDog;

/// <summary>Cuts the ice away along which the finger is dragged.</summary>
public sealed class DragToStamp : Component
{
    private const int Corners = 128;
    private const int Sides = 32;
    private const float SceneScale = 0.7741935f;
    private const float NearHole = 0.7f;
    private const float Crumb = 0.4f; // square units
    private const float Rim = 0.05f; // of a crumb, which would still be seen

    public Key Requires = Key.MouseLeft;

    /// <summary>How deep in the world the finger meets the ice.</summary>
    public float Intercept;

    /// <summary>What is cut.</summary>
    public LayerSet Layers = LayerSet.All;

    /// <summary>Shows the shape that is cut, without dents.</summary>
    public Texture StampTex = null!;

    public Vector2 Size = Vector2.One;

    /// <summary>With less than 1, only what is strong enough in the picture cuts.</summary>
    public float Hardness = 1;

    /// <summary>Whether all the way from the last place to the next is cut; else only the places.</summary>
    public bool Stretch = true;

    /// <summary>The seconds between two cuts.</summary>
    public float Delay = 0.02f;

    private readonly Vector2[] shape = new Vector2[Corners]; // the farthest point of the stamp in each direction
    private readonly List<Vector2> holes = [];
    private bool isDragging;
    private float waited;

    /// <summary>Where it was cut last.</summary>
    public Vector2 Place { get; private set; }

    public void StampHole(Vector2 target, float radius)
    {
        if (Find<Camera>() == null)
            return;

        Stamp(target, target, new Vector2(radius * SceneScale));
        holes.Add(target);
    }

    /// <summary>The ice is whole again.</summary>
    internal void ForgetHoles() => holes.Clear();

    protected override void OnCreate()
    {
        for (var y = 0; y < StampTex.Height; y++)
            for (var x = 0; x < StampTex.Width; x++)
                if (StampTex[x, y].A * Hardness >= 0.5f)
                    Widen(new Vector2((x + 0.5f) / StampTex.Width, 1 - ((y + 0.5f) / StampTex.Height)) - new Vector2(0.5f));
    }

    protected override void OnUpdate()
    {
        if (!Input.IsHeld(Requires) || UxelDogAndDogEnter.Instance.State() != GAME_STATE.PLAYING)
        {
            if (isDragging && Finger != Place)
                Dig();
            isDragging = false;
            return;
        }

        waited += Time.Step;
        if (!isDragging)
            Place = Finger;
        else if (waited < Delay || Finger == Place)
            return;

        isDragging = true;
        Dig();
    }

    protected override void OnTouchCancel() => isDragging = false;

    private Vector2 Finger
    {
        get
        {
            var place = Get<Camera>().ScreenToWorld(Input.Pointer, Intercept - Transform.Position.Z);
            return new Vector2(place.X, place.Y);
        }
    }

    private void Widen(Vector2 point)
    {
        for (var i = 0; i < Corners; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
            if (Vector2.Dot(point - shape[i], new Vector2(cos, sin)) > 0)
                shape[i] = point;
        }
    }

    private void Dig()
    {
        waited = 0;
        Stamp(Stretch ? Place : Finger, Finger, Size);
        Place = Finger;

        // A way that only grazes a hole would leave a lip on which the one in it gets stuck.
        foreach (var hole in holes)
            if (Vector2.Distance(hole, Place) < NearHole)
                Stamp(hole, Place, Size);

        foreach (var ice in Scene.FindAll<CutCollider2D>())
            if (Layers.Contains(ice.Object.Layer))
                Crumble(ice);
    }

    /// <summary>Bits between two ways would hang in the air, and stop whoever rolls there.</summary>
    private static void Crumble(CutCollider2D ice)
    {
        foreach (var outline in ice.Outlines.ToList())
        {
            var points = outline.Select(point => Vector2.Transform(point + ice.Offset, ice.Transform.ToWorld)).ToArray();
            var area = points.Zip(points.Skip(1), static (a, b) => ((a.X * b.Y) - (a.Y * b.X)) / 2).Sum(); // less than none around a hole
            if (area is <= 0 or > Crumb)
                continue;

            ice.Cut(points);
            for (var i = 1; i < points.Length; i++)
                ice.Cut(points[i - 1], points[i], Rim);
        }
    }

    /// <summary>The half of the stamp that looks ahead is at the end of the way, the other one at its start.</summary>
    private void Stamp(Vector2 from, Vector2 to, Vector2 size)
    {
        Span<Vector2> outline = stackalloc Vector2[Sides];
        var ahead = MathF.Atan2(to.Y - from.Y, to.X - from.X);
        for (var i = 0; i < Sides; i++)
        {
            // Both halves begin and end at right angles to the way, or its sides would be jagged.
            var isAtEnd = i < Sides / 2;
            var turn = ahead - (MathF.PI / 2) + (MathF.PI * (isAtEnd ? i : i - 1) / ((Sides / 2) - 1));
            outline[i] = (isAtEnd ? to : from) + (Farthest(new Vector2(MathF.Cos(turn), MathF.Sin(turn))) * size);
        }

        foreach (var ice in Scene.FindAll<CutCollider2D>())
            if (Layers.Contains(ice.Object.Layer))
                ice.Cut(outline);
    }

    private Vector2 Farthest(Vector2 direction)
    {
        var farthest = shape[0];
        foreach (var point in shape)
            if (Vector2.Dot(point, direction) > Vector2.Dot(farthest, direction))
                farthest = point;
        return farthest;
    }
}
