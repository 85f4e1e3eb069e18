using System.Numerics;
using Engine;

namespace ThrowPort;

/// <summary>Marks the object whose collider is as large as what the camera may show.</summary>
public sealed class ColliderTag : Component
{
    /// <summary>What lies behind everything. The camera takes it along.</summary>
    public SceneObject Sky = null!;
}

/// <summary>Follows the weapon within the level, and the man when all is over.</summary>
public sealed class CamFollow : Component
{
    private const float Sides = 0.8f; // it may look that far beyond the level
    private const float Ends = 3;
    private const float Near = -9; // when all is over

    public PlayerController playerController = null!;

    private Box limits;
    private Camera mainCam = null!;
    private Transform? target;
    private float smooth = 3;

    public void InitCamFollow()
    {
        mainCam = Get<Camera>();
        var room = Scene.Get<ColliderTag>();
        limits = room.Get<Collider3D>().Bounds;
        room.Sky.SetParent(Object, keepWorldPose: false);
        target = GameManager.Instance.weaponCtrl.Transform;
        Follow(1);
    }

    protected override void OnCreate() => EventCenter.AddListener(MyEventType.GameOver, CamFollowPlayer);

    protected override void OnDestroy() => EventCenter.RemoveListener(MyEventType.GameOver, CamFollowPlayer);

    protected override void OnLateUpdate()
    {
        if (target != null)
            Follow(1 - MathF.Exp(-smooth * Time.Step));
    }

    private void CamFollowPlayer()
    {
        (target, smooth) = (playerController.playerDie ? playerController.rootRig.Transform : playerController.Transform, 8);
        Transform.MoveLocalZTo(Near, 2).For(this);
    }

    private void Follow(float part)
    {
        var place = Transform.Position;
        var goal = Vector3.Lerp(place, target!.Position, part);
        var corner = mainCam.ViewportToWorld(Vector2.One, MathF.Abs(place.Z)) - place; // of what is seen of the level
        Transform.Position = new Vector3(
            Between(goal.X, limits.Min.X, limits.Max.X, corner.X - Sides),
            Between(goal.Y, limits.Min.Y, limits.Max.Y, corner.Y - Ends),
            place.Z);
    }

    /// <summary>In the middle if there is too little to show.</summary>
    private static float Between(float value, float from, float to, float margin) =>
        from + margin < to - margin ? Math.Clamp(value, from + margin, to - margin) : (from + to) / 2;
}
