using System.Numerics;
using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Behaviour;

/// <summary>Keeps its place and angles beside another object.</summary>
public sealed class FollowBehaviour : Component
{
    public Transform? _followTrans;
    public bool _isFollow;

    private Vector3 place;
    private Vector3 angles;

    public void SetFollowTrans(Transform target) =>
        (_followTrans, place, angles) = (target, Transform.Position - target.Position, Transform.Angles - target.Angles);

    public void SetIsFollow(bool follow) => _isFollow = follow;

    protected override void OnCreate()
    {
        if (_followTrans != null)
            SetFollowTrans(_followTrans);
    }

    protected override void OnLateUpdate()
    {
        if (_isFollow && _followTrans != null)
            (Transform.Position, Transform.Angles) = (_followTrans.Position + place, _followTrans.Angles + angles);
    }
}

public sealed class LookAtBehaviour : Component
{
    public Transform? m_target;

    public void SetLookTarget(Transform target) => m_target = target;

    public void SetLookTarget(SceneObject target) => m_target = target.Transform;

    protected override void OnUpdate()
    {
        if (m_target != null)
            Transform.LookAt(m_target.Position);
    }
}

/// <summary>Switches gravity and the colliders of meshes, also below.</summary>
public sealed class PhysicController : Component
{
    public void EnablePhysics() => Switch(true);

    public void DisablePhysics() => Switch(false);

    private void Switch(bool on)
    {
        FindAll<Body3D>(In.AllChildren).ForEach(body => body.GravityScale = on ? 1 : 0);
        FindAll<MeshCollider3D>(In.AllChildren).ForEach(collider => collider.Enabled = on);
    }
}

/// <summary>Outlives the loading of scenes.</summary>
public sealed class DontDestroy : Component
{
    protected override void OnStart() => Scene.Keep(Object);
}

/// <summary>Remembers how its object stood when it woke.</summary>
public sealed class TransformHelper : Component
{
    public Vector3 GetInitScale { get; private set; }

    public Vector3 GetInitPos { get; private set; }

    public Quaternion GetInitQua { get; private set; }

    public void RestoreInit() => (Transform.LocalScale, Transform.LocalPosition, Transform.LocalRotation) = (GetInitScale, GetInitPos, GetInitQua);

    protected override void OnCreate() => (GetInitScale, GetInitPos, GetInitQua) = (Transform.LocalScale, Transform.LocalPosition, Transform.LocalRotation);
}
