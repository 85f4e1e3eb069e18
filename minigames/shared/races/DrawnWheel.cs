using System.Numerics;
using Engine;

namespace Races;

/// <summary>A straight piece of a drawn line.</summary>
public readonly record struct Bar(Vector2 From, Vector2 To);

/// <summary>
/// Two equal wheels of drawn bars, on both ends of an axle. They can't lean, so they roll on one set of boxes as wide as the
/// axle. Lines are seen from the right: x runs ahead, and the axle is at zero.
/// </summary>
public sealed class DrawnWheel : Component
{
    private readonly List<Bar> bars = [];
    private readonly List<(SceneObject Box, int Bar)> boxes = [];
    private Mesh? mesh;
    private SceneObject? solid;

    public MeshRenderer Right = null!;
    public MeshRenderer Left = null!;
    public Color Color;
    public Color Edge;

    /// <summary>Half as thick as a bar.</summary>
    public float Radius = 0.09f;

    /// <summary>Of the boxes, along the axle.</summary>
    public float Width = 0.8f;

    public ListView<Bar> Bars => new(bars);

    /// <summary>How far it reaches from the axle.</summary>
    public float Reach { get; private set; }

    /// <param name="outline">The bars that can touch the ground; all, if it isn't given.</param>
    public void Bend(IReadOnlyList<Bar> shape, IReadOnlyList<int>? outline = null)
    {
        if (!ReferenceEquals(shape, bars))
        {
            bars.Clear();
            bars.AddRange(shape);
        }

        ShowBars();
        boxes.Clear();
        if (solid != null)
            solid.DestroyNow();
        solid = Scene.Create("Solid", Object);
        Reach = 0;
        for (var i = 0; i < (outline?.Count ?? bars.Count); i++)
            AddBox(outline?[i] ?? i);
    }

    /// <summary>Takes some bars away.</summary>
    public void Remove(Predicate<Bar> which)
    {
        bars.RemoveAll(which);
        Bend(bars);
    }

    /// <summary>
    /// Tells how well it rolls. Narrowest is how far it reaches where it is narrowest, measured across: a dash hardly rolls, however
    /// long it is. Roundness is how far it reaches on its nearest side, as a part of the farthest, wherever its axle is: 1 for a ring,
    /// half as much for a triangle.
    /// </summary>
    public (float Narrowest, float Roundness) Measure()
    {
        const int directions = 16; // all around, so that each has its opposite
        Vector2[] points = [default, .. bars.SelectMany(static bar => new[] { bar.From, bar.To })]; // from the axle on
        var ways = Enumerable.Range(0, directions).Select(static number => MathF.SinCos(MathF.Tau * number / directions)).Select(static turn => new Vector2(turn.Cos, turn.Sin)).ToArray();
        var reaches = Array.ConvertAll(ways, way => points.Max(point => Vector2.Dot(point, way)) + (Radius * 0.7f));
        var narrowest = Enumerable.Range(0, directions / 2).Min(number => (reaches[number] + reaches[number + (directions / 2)]) / 2);

        var middle = ways.Zip(reaches, static (way, reach) => way * reach).Aggregate(Vector2.Add) * 2 / directions;
        var fromMiddle = ways.Zip(reaches, (way, reach) => reach - Vector2.Dot(way, middle)).ToArray();
        return (narrowest, fromMiddle.Min() / fromMiddle.Max());
    }

    /// <summary>The bar that a collider belongs to, or null.</summary>
    public Bar? Find(Collider3D collider)
    {
        foreach (var (box, bar) in boxes)
        {
            if (box == collider.Object)
                return bars[bar];
        }

        return null;
    }

    private void ShowBars()
    {
        if (mesh == null)
            mesh = new Mesh();
        mesh.Clear();
        foreach (var bar in bars)
            DrawnBar.Add(mesh, bar, Radius, Color, Edge);
        mesh.Apply();
        (Right.Mesh, Left.Mesh) = (mesh, mesh);
    }

    private void AddBox(int number)
    {
        var (from, to) = (bars[number].From, bars[number].To);
        var middle = (from + to) / 2;
        var box = Scene.Create("Bar", solid);
        box.Layer = Object.Layer;
        box.Transform.LocalPosition = new Vector3(0, middle.Y, middle.X);
        box.Transform.LocalRotation = Euler.Look(new Vector3(0, to.Y - from.Y, to.X - from.X), Vector3.UnitX);
        box.Add<BoxCollider3D>().Size = new Vector3(Radius * 1.4f, Width, Vector2.Distance(from, to) + (Radius * 0.8f));
        boxes.Add((box, number));
        Reach = Math.Max(Reach, Math.Max(from.Length(), to.Length()) + (Radius * 0.7f));
    }
}
