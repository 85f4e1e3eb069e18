using System.Numerics;
using Engine;

namespace CrowdRope;

/// <summary>One of the player's crowd: on the stack, on the rope, in the snow.</summary>
public sealed class NPCOwn : NPCBase
{
    public const string Layer = "L13";

    /// <summary>Hangs from the rope.</summary>
    public SceneObject m_showObj = null!;

    public Dyed m_mat = null!;

    /// <summary>The seconds for the whole rope.</summary>
    public float m_moveTime = 4;

    public float m_moveToEndTime = 0.5f;

    /// <summary>As which somebody comes out of a gate, before it is like the others.</summary>
    public Color m_createColor = Color.White;

    public float m_createColorTime = 0.5f;
    public Vector3 m_createScale = new(0.4f);
    public float m_createScaleTime = 0.25f;

    private const float GroundReach = 0.25f; // of the collider, when it walks
    private const float RopeReach = 0.06f;
    private const int Shades = 5; // from one colour to the other: all share them
    private const string Paint = "paint";

    private SphereCollider3D ring = null!;
    private MulProp? m_blockLogo; // the gate that it has passed last
    private NPCEnemy? m_targetNPC;
    private Color color;
    private float part;
    private bool m_isMove;

    public NPCOwnMoveQueue Queue { get; set; } = null!;

    public bool IsDead => !Object.Active;

    protected override string Dance => "dance";

    /// <summary>Goes down the rope.</summary>
    /// <param name="from">How far down it is already, from 0 to 1.</param>
    public void Move(float from = 0)
    {
        (part, m_isMove, m_blockLogo, m_targetNPC) = (from, true, null, null);
        SetFighting(false);
        ring.Radius = RopeReach;
        ChangeAnim(ENPCAnimState.Swing);
        Transform.Position = GameMgr.Instance.m_pathMgr.PointAt(part);
        Transform.Rotation = Quaternion.Identity;
        Transform.LocalScale = m_createScale;
        Transform.ScaleTo(1, m_createScaleTime).Ease(Ease.OutBack);
        NPCMgr.Own.AddMoveCount(this);
    }

    /// <summary>Joins those on the rope.</summary>
    /// <inheritdoc cref="Move"/>
    public void SetPathActive(float from)
    {
        Move(from);
        var last = -1;
        Tweens.Number(0, Shades, m_createColorTime, passed =>
        {
            if ((int)passed != last)
                m_mat.Set(Paint, Color.Lerp(m_createColor, color, (last = (int)passed) / (float)Shades));
        }).Ease(Ease.Linear).Id(m_mat);
    }

    public override void ChangeAnim(ENPCAnimState state)
    {
        var isHanging = state == ENPCAnimState.Swing;
        (m_showObj.Active, m_anim.Object.Active) = (isHanging, !isHanging);
        if (!isHanging)
            base.ChangeAnim(state);
    }

    /// <summary>A gate makes its queue so many times as long, if it leads.</summary>
    public void Clone(int number) => Queue.AddMul(this, number);

    /// <summary>So many join its queue, if it leads.</summary>
    public void AddNPC(int num) => Queue.Add(this, num);

    /// <returns>False if it is still in that gate.</returns>
    public bool Enter(MulProp entered)
    {
        if (m_blockLogo == entered || !m_isMove)
            return false;

        m_blockLogo = entered;
        return true;
    }

    public void Leave(MulProp left)
    {
        if (m_blockLogo == left)
            m_blockLogo = null;
    }

    /// <summary>Something takes it off the rope.</summary>
    public void ResetOnPath(SceneObject poof)
    {
        if (!m_isMove)
            return;

        m_isMove = false;
        AudioMgr.Instance.PlayAudioClip(AudioClipType.NumChange);
        NPCMgr.Instance.CreateColliderFx(poof, Transform.Position - new Vector3(0, 0.4f, 0.5f));
        NPCMgr.Own.RedecuNPCNumber(this);
    }

    /// <summary>Walks to its place in the snow.</summary>
    /// <param name="angles">How it stands there.</param>
    public void MoveToEnd(Vector3 position, Vector3 angles)
    {
        m_isMove = false;
        ring.Radius = GroundReach;
        ChangeAnim(ENPCAnimState.Run);
        Transform.Position = Transform.Position with { Y = position.Y };
        Transform.Rotation = Facing(position - Transform.Position);
        Transform.MoveTo(position, m_moveToEndTime).OnComplete(() =>
        {
            ChangeAnim(ENPCAnimState.Idle);
            Transform.TurnTo(angles, 0.3f);
            NPCMgr.Own.RemoveMoving(this);
        });
    }

    /// <summary>It has met a rival.</summary>
    public void Dead()
    {
        if (!NPCMgr.Instance.IsWin || NPCMgr.Own.GetOwnList().Count > 1) // somebody has to celebrate
            NPCMgr.Own.ReduceFightNumber(this);
    }

    protected override Transform? CheckHasNPC()
    {
        if (m_targetNPC == null)
            m_targetNPC = NPCMgr.Instance.GetNearEnemyNPC(this);
        return m_targetNPC != null ? m_targetNPC.Transform : null;
    }

    protected override void OnCreate()
    {
        ring = Get<SphereCollider3D>();
        color = m_mat.Colors[Paint];
    }

    protected override void OnFixedUpdate()
    {
        if (m_isMove)
            Slide();
        else
            Fight();
    }

    private void Slide()
    {
        part += Time.Step / m_moveTime;
        Transform.Position = GameMgr.Instance.m_pathMgr.PointAt(part);
        if (part >= 1)
            NPCMgr.Own.MoveToEnd(this);
    }
}
