using System.Numerics;
using System.Runtime.InteropServices;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

/// <summary>Makes the library's shapes, which know no scale, of those of a collider.</summary>
internal sealed class ShapeBuilder3D
{
    private const float Thinnest = 0.001f;
    private const int MostCorners = 120; // with more, every test of a hull gets slow

    private readonly List<RigidBodyShape> made = [];
    private Matrix4x4 fit;
    private Vector3 scale;
    private Quaternion turn;

    public ListView<RigidBodyShape> Made => new(made);

    /// <param name="toBody">Leads from the collider's own points to those of the body.</param>
    public void Begin(in Matrix4x4 toBody)
    {
        made.Clear();
        fit = toBody;
        var (x, y, z) = (new Vector3(fit.M11, fit.M12, fit.M13), new Vector3(fit.M21, fit.M22, fit.M23), new Vector3(fit.M31, fit.M32, fit.M33));
        scale = new Vector3(x.Length(), y.Length(), z.Length());
        turn = RotationOf(x, y);
    }

    public void AddBox(Vector3 center, Vector3 size) =>
        Add(new BoxShape(Vector3.Max(Vector3.Abs(size) * scale, new Vector3(Thinnest))), center, turn);

    public void AddSphere(Vector3 center, float radius) =>
        Add(new SphereShape(MathF.Max(MathF.Abs(radius) * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)), Thinnest)), center, Quaternion.Identity);

    public void AddCapsule(Vector3 center, float radius, float height, Axis3D axis)
    {
        var (along, across) = axis switch
        {
            Axis3D.X => (scale.X, MathF.Max(scale.Y, scale.Z)),
            Axis3D.Y => (scale.Y, MathF.Max(scale.X, scale.Z)),
            _ => (scale.Z, MathF.Max(scale.X, scale.Y)),
        };
        var round = MathF.Max(MathF.Abs(radius) * across, Thinnest);
        var straight = (MathF.Abs(height) * along) - (2 * round);
        var upright = axis switch
        {
            Axis3D.X => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI / 2),
            Axis3D.Y => Quaternion.Identity,
            _ => Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI / 2),
        };
        Add(straight > Thinnest ? new CapsuleShape(round, straight) : new SphereShape(round), center, turn * upright);
    }

    /// <summary>The smallest solid without dents around some points.</summary>
    public void AddHull(List<Vector3> points, Vector3 offset)
    {
        var corners = new HashSet<JVector>();
        foreach (var point in points)
            corners.Add(Vector3.Transform(point + offset, fit));
        if (corners.Count == 0)
            return;

        var box = Box.Of(CollectionsMarshal.AsSpan(corners.Select(static corner => (Vector3)corner).ToList()));
        if (corners.Count < 4 || MathF.Min(box.Size.X, MathF.Min(box.Size.Y, box.Size.Z)) < Thinnest)
        {
            // Flat ones have no inside, which the library needs.
            Add(new BoxShape(Vector3.Max(box.Size, new Vector3(Thinnest))), box.Center);
            return;
        }

        var hull = new PointCloudShape(corners.Count > MostCorners ? ShapeHelper.SampleHull(corners, 3) : corners);
        hull.CalculateMassInertia(out _, out var center, out _);
        hull.Shift = -center;
        Add(hull, center);
    }

    /// <summary>The triangles of a mesh, as the body sees them, without those that have no face.</summary>
    public void GetTriangles(Mesh mesh, Vector3 offset, List<JTriangle> triangles)
    {
        triangles.Clear();
        var isMirrored = fit.GetDeterminant() < 0;
        foreach (var corners in mesh.SubMeshes)
        {
            for (var i = 0; i + 2 < corners.Count; i += 3)
            {
                var a = Vector3.Transform(mesh.Vertices[corners[i]] + offset, fit);
                var b = Vector3.Transform(mesh.Vertices[corners[i + 1]] + offset, fit);
                var c = Vector3.Transform(mesh.Vertices[corners[i + 2]] + offset, fit);
                if (Vector3.Cross(b - a, c - a).LengthSquared() > 1e-12f)
                    triangles.Add(isMirrored ? new JTriangle(a, c, b) : new JTriangle(a, b, c));
            }
        }
    }

    public void Add(RigidBodyShape shape) => made.Add(shape);

    private void Add(RigidBodyShape shape, Vector3 center, Quaternion rotation) =>
        made.Add(new TransformedShape(shape, Vector3.Transform(center, fit), JMatrix.CreateFromQuaternion(rotation)));

    private void Add(RigidBodyShape shape, Vector3 center) => made.Add(new TransformedShape(shape, center));

    private static Quaternion RotationOf(Vector3 x, Vector3 y)
    {
        var right = Normalize(x, Vector3.UnitX);
        var forward = Normalize(Vector3.Cross(right, y), Vector3.UnitZ);
        var up = Vector3.Cross(forward, right);
        return Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0,
            up.X, up.Y, up.Z, 0,
            forward.X, forward.Y, forward.Z, 0,
            0, 0, 0, 1)));
    }

    private static Vector3 Normalize(Vector3 vector, Vector3 otherwise) =>
        vector.LengthSquared() < 1e-12f ? otherwise : Vector3.Normalize(vector);
}
