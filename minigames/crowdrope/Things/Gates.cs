using System.Globalization;
using System.Numerics;
using Engine;

namespace CrowdRope;

public enum PropType
{
    Add,
    Mul,
}

public enum SpriteType
{
    Blue,
    Green,
    Yellow,
}

public sealed class SpriteTypeToSprite
{
    public SpriteType SpriteType;
    public SceneObject Sprite = null!;
}

/// <summary>A gate in which those who slide become more.</summary>
public sealed class MulProp : Component, ITouchedByRope
{
    public PropType propType = PropType.Mul;
    public int m_mulNumber = 5;
    public TextMesh m_NumText = null!;

    /// <summary>The looks that it can have.</summary>
    public List<SpriteTypeToSprite> sprites = [];

    public SpriteType m_SpriteTypeNormal = SpriteType.Blue;

    /// <summary>With the rope in it.</summary>
    public SpriteType m_SpriteTypeColl = SpriteType.Green;

    private static readonly Color ink = Color.FromBytes(0xff5e2e26);

    public void ChangeSprite(SpriteType type)
    {
        foreach (var look in sprites)
            look.Sprite.Active = look.SpriteType == type;
        m_NumText.Color = type == SpriteType.Blue ? Color.White : ink; // the others are light
    }

    public void RopeEnter()
    {
        ChangeSprite(m_SpriteTypeColl);
        Swell();
        Get<SoundSource>().Play();
    }

    public void RopeExit() => ChangeSprite(m_SpriteTypeNormal);

    protected override void OnStart()
    {
        m_NumText.Content = m_mulNumber < 1 ? "" : string.Create(CultureInfo.InvariantCulture, $"{(propType == PropType.Mul ? '×' : '+')}{m_mulNumber}");
        RopeExit();
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var npc = other.Object.Tag == "tag2" ? other.Find<NPCOwn>() : null;
        if (npc == null || !npc.Enter(this))
            return;

        if (propType == PropType.Mul)
            npc.Clone(m_mulNumber);
        else if (NPCMgr.Own.IsFirstNpcOwn(npc))
            npc.AddNPC(m_mulNumber);
        Swell();
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (other != null && other.Find<NPCOwn>() is var npc && npc != null)
            npc.Leave(this);
    }

    /// <summary>Only what is seen of it: were it larger itself for a moment, it would count those again who have just left it.</summary>
    private void Swell()
    {
        foreach (var part in Object.Children)
            if (!Tweens.IsRunning(part.Transform))
                part.Transform.PunchScale(new Vector3(0.15f), 0.3f, 2);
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
        showText.Content = string.Create(CultureInfo.InvariantCulture, $"-{subNum}");
        Object.Active = subNum > 0;
    }
}
