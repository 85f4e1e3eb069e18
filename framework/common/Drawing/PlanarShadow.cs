using System.Numerics;
using Engine;

/// <summary>
/// Tells all shaders how a light throws shadows onto a plane, as it stands when this is switched on. What has the shader
/// "PlanarShadow" is drawn flat there: a second renderer of a thing, with the same mesh, is its shadow.
/// </summary>
public class PlanarShadow : Component
{
    public enum LightType
    {
        Spot = 0,
        Directional = 1,
        Point = 2,
    }

    public Light? sun;
    public SceneObject? projectPlane;
    public LightType lightType = LightType.Point;
    public Vector3 lightDir;
    public Vector3 lightPos;

    protected override void OnEnable()
    {
        if (sun == null || projectPlane == null)
            return;

        lightDir = sun.Transform.Forward;
        lightPos = sun.Transform.Position;
        var plane = projectPlane.Transform;
        Shader.Globals.Set("PlanarProjectMT", Project(lightPos, plane.Up, Vector3.Dot(plane.Up, plane.Position)));
        Shader.Globals.Set("_ShadowPlaneY", plane.Position.Y);
    }

    /// <summary>Takes points, written as columns, along the rays of a lamp onto the plane of all points p with n · p = d.</summary>
    internal static Matrix4x4 Project(Vector3 lamp, Vector3 n, float d)
    {
        var e = Vector3.Dot(n, lamp);
        var (a, b, c) = (-lamp.X * n, -lamp.Y * n, -lamp.Z * n);
        return new Matrix4x4(
            e - d + a.X, a.Y, a.Z, d * lamp.X,
            b.X, e - d + b.Y, b.Z, d * lamp.Y,
            c.X, c.Y, e - d + c.Z, d * lamp.Z,
            -n.X, -n.Y, -n.Z, e);
    }
}
