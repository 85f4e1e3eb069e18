using System.Numerics;
using Engine;

namespace HookDemolition;

/// <summary>Flies behind the hook, and lets it shine through what stands in between.</summary>
public sealed class CameraFollow : Component
{
    internal const float Size = 0.3f; // what is nearer would fill the picture
    private const float Lowest = 0.5f; // or it would look at a rising hook through the ground

    public Transform followTarget = null!;
    public float followSpeed = 6;

    /// <summary>For what hides the hook.</summary>
    public Material TransparentMaterial = null!;

    private readonly List<(MeshRenderer Look, Material? Own)> hidden = [];
    private readonly List<Hit3D> hits = [];
    private readonly List<Collider3D> near = [];
    private Vector3 offset; // from the camera to the hook

    public void SetFollowDistance() => offset = followTarget.Position - Transform.Position;

    protected override void OnUpdate()
    {
        ShowAgain();
        var way = followTarget.Position - Transform.Position;
        Physics3D.CastRay(Transform.Position, way, hits, way.Length() - Size, triggers: false); // what the hook has hit isn't in between
        foreach (var hit in hits)
            Hide(hit.Collider);
        Physics3D.FindIn(Area3D.Sphere(Transform.Position, Size), near, triggers: false);
        foreach (var wall in near)
            Hide(wall);
    }

    protected override void OnLateUpdate()
    {
        var goal = followTarget.Position - Vector3.Transform(offset, followTarget.Rotation);
        goal.Y = MathF.Max(goal.Y, Lowest);
        Transform.Position = Vector3.Lerp(Transform.Position, goal, 1 - MathF.Exp(-followSpeed * Time.Step));
        Transform.LookAt(followTarget.Position);
    }

    protected override void OnDisable() => ShowAgain();

    private void Hide(Collider3D wall)
    {
        var look = wall.Find<MeshRenderer>();
        if (look == null || look.Material == TransparentMaterial)
            return;

        hidden.Add((look, look.Material));
        look.Material = TransparentMaterial;
    }

    private void ShowAgain()
    {
        foreach (var (look, own) in hidden)
            look.Material = own;
        hidden.Clear();
    }
}
