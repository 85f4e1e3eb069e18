using System.Numerics;
using Engine;

namespace CrowdRope;

/// <summary>A saw. Whoever touches it is gone.</summary>
public sealed class Gear_New : Component
{
    /// <summary>Degrees a second.</summary>
    public float m_RotSelfSpeed = 50;

    public SceneObject Poof = null!;

    protected override void OnUpdate() => Transform.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ, m_RotSelfSpeed * Time.Step * MathF.PI / 180);

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var npc = other.Find<NPCOwn>(In.Parents);
        if (npc != null)
            npc.ResetOnPath(Poof);
    }
}

/// <summary>A lamp that shines while the rope touches it.</summary>
public sealed class LightProp : Component, ITouchedByRope
{
    public Color Bright = Color.White;
    public Dyed Glass = null!;

    public bool IsOpen { get; private set; }

    public void OnRope(bool isTouched)
    {
        if (IsOpen == isTouched)
            return;

        IsOpen = isTouched;
        Glass.Set("shine", isTouched ? Bright : Color.White);
        if (isTouched)
            Get<SoundSource>().Play();
        Scene.Get<LightPropCtrl>().Check();
    }
}

/// <summary>Lets the end pole come up when all lamps shine.</summary>
public sealed class LightPropCtrl : Component
{
    private readonly List<LightProp> lights = [];

    public void Check() => GameMgr.Instance.m_PoleEnd.MoveY(!lights.Exists(static light => !light.IsOpen));

    protected override void OnCreate() => lights.AddRange(FindAll<LightProp>(In.AllChildren));
}

/// <summary>A log that is there only when it has been tapped.</summary>
public sealed class BeClickFixedObj : Component
{
    public SceneObject m_NormalObj = null!;
    public SceneObject m_FixedObj = null!;

    public void ChangeState()
    {
        var isFixed = m_NormalObj.Active;
        (m_NormalObj.Active, m_FixedObj.Active) = (!isFixed, isFixed);
        Get<Collider3D>().IsTrigger = !isFixed;
        Get<SoundSource>().Play();
        Transform.PunchScale(new Vector3(0.2f), 0.4f, 2);
    }
}
