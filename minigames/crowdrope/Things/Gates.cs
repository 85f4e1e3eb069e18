using System.Globalization;
using System.Numerics;
using Engine;

namespace CrowdRope;

public enum PropType
{
    Add,
    Mul,
}

/// <summary>A gate in which those who slide become more.</summary>
public sealed class MulProp : Component, ITouchedByRope
{
    public PropType propType = PropType.Mul;
    public int m_mulNumber = 5;
    public TextMesh m_NumText = null!;

    /// <summary>Its look, and that with the rope in it.</summary>
    public SceneObject Normal = null!;

    public SceneObject Touched = null!;

    private static readonly Color ink = Color.FromBytes(0xff5e2e26);

    public void OnRope(bool isTouched)
    {
        if (Touched.Active == isTouched)
            return;

        (Normal.Active, Touched.Active) = (!isTouched, isTouched);
        m_NumText.Color = isTouched ? ink : Color.White;
        if (!isTouched)
            return;

        Swell();
        Get<SoundSource>().Play();
    }

    protected override void OnStart()
    {
        m_NumText.Content = m_mulNumber < 1 ? "" : string.Create(CultureInfo.InvariantCulture, $"{(propType == PropType.Mul ? '×' : '+')}{m_mulNumber}");
        OnRope(isTouched: false);
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var npc = other.Object.Tag == "tag2" ? other.Find<NPCOwn>() : null;
        if (npc == null || !npc.Enter(this))
            return;

        if (propType == PropType.Mul)
            npc.Queue.AddMul(npc, m_mulNumber);
        else if (NPCMgr.Own.IsFirstNpcOwn(npc))
            npc.Queue.Add(npc, m_mulNumber);
        Swell();
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (other != null && other.Find<NPCOwn>() is var npc && npc != null)
            npc.Leave(this);
    }

    private void Swell()
    {
        if (!Tweens.IsRunning(Transform))
            Transform.PunchScale(new Vector3(0.15f), 0.3f, 2);
    }
}

/// <summary>A board that takes some of those who slide, until it has had enough.</summary>
public sealed class SubProp : Component
{
    public int subNum = 1;
    public TextMesh showText = null!;
    public SceneObject Poof = null!;

    protected override void OnStart() => Show();

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var npc = other.Object.Tag == "tag2" ? other.Find<NPCOwn>() : null;
        if (npc == null || subNum < 1)
            return;

        subNum--;
        Show();
        npc.ResetOnPath(Poof);
    }

    private void Show()
    {
        showText.Content = string.Create(CultureInfo.InvariantCulture, $"−{subNum}");
        Object.Active = subNum > 0;
    }
}
