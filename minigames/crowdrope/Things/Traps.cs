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

public enum ETrapType
{
    /// <summary>Stays where it is.</summary>
    None,

    /// <summary>Goes to and fro.</summary>
    Line,

    /// <summary>Goes round.</summary>
    Around,
}

/// <summary>Moves a saw, along its rail or round its middle, and shows the way that it takes.</summary>
public sealed class Gear : Component
{
    public ETrapType m_trapType;
    public Transform m_targetObj = null!;

    /// <summary>Both ends of its way.</summary>
    public List<Transform> m_twoObj = [];

    /// <summary>The rail between them.</summary>
    public LineRenderer m_Pole = null!;

    /// <summary>Lies in the middle that it goes round, and draws the ring.</summary>
    public LineRenderer m_Loop = null!;

    public float m_moveSpeed = 10;

    /// <summary>Degrees a second.</summary>
    public float m_RotAroundSpeed = 50;

    private const float Near = 0.1f;

    private bool m_isMoveTwo = true;

    protected override void OnStart() => InitType();

    protected override void OnFixedUpdate()
    {
        if (m_trapType == ETrapType.Line)
            MoveOnLine();
        else if (m_trapType == ETrapType.Around)
            MoveAround();
    }

    private void InitType()
    {
        m_Pole.Enabled = m_trapType == ETrapType.Line;
        m_Pole.Points.AddRange(m_twoObj.ConvertAll(end => m_Pole.Transform.PointToLocal(end.Position)));
        m_Loop.Enabled = m_trapType == ETrapType.Around;
        var start = m_Loop.Transform.PointToLocal(m_targetObj.Position);
        var radius = new Vector2(start.X, start.Z).Length();
        m_Loop.Points.AddRange(Tools.GetGraphPath(Vector3.Zero, radius, radius, density: 15, angle: 361)); // one more closes it
    }

    private void MoveOnLine()
    {
        var way = m_twoObj[m_isMoveTwo ? 1 : 0].Position - m_targetObj.Position;
        var step = m_moveSpeed * Time.Step;
        m_targetObj.Position += way.Length() > step ? Vector3.Normalize(way) * step : way;
        if (way.Length() < Near)
            m_isMoveTwo = !m_isMoveTwo;
    }

    private void MoveAround()
    {
        var middle = m_Loop.Transform.Position;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, m_RotAroundSpeed * Time.Step * MathF.PI / 180);
        m_targetObj.Position = middle + Vector3.Transform(m_targetObj.Position - middle, turn);
    }
}

/// <summary>A lamp that shines while the rope touches it.</summary>
public sealed class LightProp : Component, ITouchedByRope
{
    /// <summary>Its light without the rope, and with it.</summary>
    public Color m_MatNormal = Color.White;

    public Color m_MatBright = Color.White;
    public Dyed Glass = null!;

    private LightPropCtrl m_LightCtrl = null!;

    public bool IsOpen { get; private set; }

    public void RopeEnter()
    {
        if (IsOpen)
            return;

        Switch(isOpen: true);
        Get<SoundSource>().Play();
    }

    public void RopeExit() => Switch(isOpen: false);

    protected override void OnCreate() => m_LightCtrl = Get<LightPropCtrl>(In.Parents);

    private void Switch(bool isOpen)
    {
        IsOpen = isOpen;
        Glass.Set("shine", isOpen ? m_MatBright : m_MatNormal);
        m_LightCtrl.Check();
    }
}

/// <summary>Above some lamps: lets a pole come up when all of them shine.</summary>
public sealed class LightPropCtrl : Component
{
    public Pole m_Pole = null!;

    private readonly List<LightProp> lights = [];

    public void Check() => m_Pole.MoveY(!lights.Exists(static light => !light.IsOpen));

    protected override void OnCreate() => lights.AddRange(FindAll<LightProp>(In.AllChildren));
}

/// <summary>A log that is there only when it has been tapped.</summary>
public sealed class BeClickFixedObj : Component
{
    public SceneObject m_NormalObj = null!;
    public SceneObject m_FixedObj = null!;

    /// <summary>Points at it while it is hollow.</summary>
    public SceneObject? m_TipHand;

    public void ChangeState()
    {
        var isFixed = m_NormalObj.Active;
        (m_NormalObj.Active, m_FixedObj.Active) = (!isFixed, isFixed);
        if (m_TipHand != null)
            m_TipHand.Active = !isFixed;
        Get<Collider3D>().IsTrigger = !isFixed;
        Get<SoundSource>().Play();
        Transform.PunchScale(new Vector3(0.2f), 0.4f, 2);
    }
}
