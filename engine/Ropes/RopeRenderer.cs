using System.Numerics;

namespace Engine;

/// <summary>Shows the rope of its object as three strands, twisted together.</summary>
[Needs(typeof(ParticleRope))]
public sealed class RopeRenderer : Renderer
{
    public Color Color = Color.FromBytes(0xff2cc7ff);

    /// <summary>Between the strands.</summary>
    public Color SeamColor = Color.FromBytes(0xff0a59a8);

    private const int Sides = 12; // four for each strand
    private const float TurnLength = 16; // in radii, for the strands to go round once
    private const int MostRingsOfPiece = 6;

    private readonly Mesh mesh = new();
    private ParticleRope rope = null!;

    public override Box Bounds => mesh.Bounds;

    internal override bool ThrowsShadow => true;

    private protected override Material UsualMaterial => Material.Lit;

    protected internal override void OnEnable() => rope = Get<ParticleRope>();

    protected internal override void OnLateUpdate()
    {
        var points = rope.FindDrawn();
        mesh.Vertices.Clear();
        mesh.Normals.Clear();
        mesh.Colors.Clear();
        mesh.Triangles.Clear();
        var walked = 0f;
        for (var i = 0; i < rope.Count - 1; i++)
        {
            if (!rope.IsWholeAfter(i))
                continue;

            var isFirst = i == 0 || !rope.IsWholeAfter(i - 1);
            AddPiece(points, i, isFirst, ref walked);
            if (isFirst)
                Close(mesh.Vertices.Count - ((RingsOf(points, i) + 1) * Sides), isStart: true);
            if (!rope.IsWholeAfter(i + 1))
                Close(mesh.Vertices.Count - Sides, isStart: false);
        }

        mesh.Apply();
    }

    protected internal override void Draw(DrawList list)
    {
        if (mesh.Triangles.Count == 0)
            return;

        list.Shadows = Shadows.Cast | Shadows.Receive;
        list.Add(mesh, 0, Material != null ? Material : UsualMaterial, Matrix4x4.Identity);
        list.Shadows = default;
    }

    private int RingsOf(ReadOnlySpan<Vector3> points, int piece) =>
        Math.Clamp((int)MathF.Ceiling(Vector3.Distance(points[piece], points[piece + 1]) / (rope.Radius * 1.2f)), 1, MostRingsOfPiece);

    private void AddPiece(ReadOnlySpan<Vector3> points, int piece, bool isFirst, ref float walked)
    {
        var (from, to) = (points[piece], points[piece + 1]);
        var before = isFirst ? from : points[piece - 1];
        var after = rope.IsWholeAfter(piece + 1) ? points[piece + 2] : to;
        var rings = RingsOf(points, piece);
        var length = Vector3.Distance(from, to);
        for (var i = isFirst ? 0 : 1; i <= rings; i++)
        {
            var t = i / (float)rings;
            var turn = Quaternion.Slerp(rope.Orientations[piece], rope.Orientations[piece + 1], t);
            AddRing(SmoothLine.Between(before, from, to, after, t), turn, (walked + (length * t)) / (rope.Radius * TurnLength) * 2 * MathF.PI);
            if (i > 0)
                JoinRings();
        }

        walked += length;
    }

    private void AddRing(Vector3 center, Quaternion turn, float twist)
    {
        for (var side = 0; side < Sides; side++)
        {
            var angle = twist + (side * 2 * MathF.PI / Sides);
            var height = (side % 4) switch
            {
                0 => 0f, // the seam
                2 => 1,
                _ => 0.75f,
            };
            var direction = Vector3.Transform(new Vector3(MathF.Cos(angle), MathF.Sin(angle), 0), turn);
            mesh.Vertices.Add(center + (direction * (rope.Radius * (0.72f + (0.33f * height)))));
            mesh.Normals.Add(direction);
            mesh.Colors.Add(height == 0 ? SeamColor : Color);
        }
    }

    private void JoinRings()
    {
        var last = mesh.Vertices.Count - Sides;
        for (var side = 0; side < Sides; side++)
        {
            var (a, b) = (last - Sides + side, last - Sides + ((side + 1) % Sides));
            AddTriangle(a, b, b + Sides);
            AddTriangle(a, b + Sides, a + Sides);
        }
    }

    private void Close(int ring, bool isStart)
    {
        for (var side = 1; side < Sides - 1; side++)
            AddTriangle(ring, isStart ? ring + side + 1 : ring + side, isStart ? ring + side : ring + side + 1);
    }

    private void AddTriangle(int a, int b, int c)
    {
        mesh.Triangles.Add(a);
        mesh.Triangles.Add(b);
        mesh.Triangles.Add(c);
    }
}
