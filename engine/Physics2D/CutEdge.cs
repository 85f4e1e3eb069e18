using System.Numerics;

namespace Engine;

/// <summary>Draws lines along all edges of a <see cref="CutCollider2D"/>. If they lie below its picture, the half that is in the cuts is seen.</summary>
[Needs(typeof(CutCollider2D))]
public sealed class CutEdge : Component
{
    /// <summary>Hidden objects with a line; each outline gets a copy of each.</summary>
    public List<SceneObject> Lines = [];

    private readonly List<List<LineRenderer>> drawn = [];
    private CutCollider2D? ground;
    private (int Changes, Matrix4x4 ToWorld, Vector2 Offset) shown;

    protected internal override void OnCreate() => ground = Find<CutCollider2D>();

    protected internal override void OnLateUpdate()
    {
        if (ground == null) // it was destroyed alone
        {
            Enabled = false;
            return;
        }

        var outlines = ground.Outlines;
        var now = (ground.Changes, Transform.ToWorld, ground.Offset);
        if (shown == now)
            return;

        shown = now;
        var lines = Lines.ConvertAll(static line => line.Get<LineRenderer>());
        while (drawn.Count < outlines.Count)
            drawn.Add(lines.ConvertAll(static line => Scene.Create(line, line.Object.Parent)));
        for (var i = 0; i < drawn.Count; i++)
            foreach (var line in drawn[i])
            {
                line.Object.Active = i < outlines.Count;
                line.Points.Clear();
                if (i < outlines.Count)
                    foreach (var point in outlines[i])
                        line.Points.Add(Transform.PointToWorld(new Vector3(point + ground.Offset, 0)));
            }
    }

    protected internal override void OnDisable()
    {
        shown = default;
        foreach (var line in drawn.SelectMany(static lines => lines))
            line.Object.Active = false;
    }

    private protected override void DestroyOwn()
    {
        foreach (var line in drawn.SelectMany(static lines => lines))
            line.Object.Destroy();
    }
}
