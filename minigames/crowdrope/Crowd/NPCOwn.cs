using System.Numerics;
using Engine;

namespace CrowdRope;

/// <summary>One of the player's crowd: on the stack, on the rope, in the snow.</summary>
public sealed class NPCOwn : Component
{
    public const string Layer = "L13";

    /// <summary>Hangs from the rope; the other one stands.</summary>
    public SceneObject m_showObj = null!;

    public Animation Standing = null!;

    /// <summary>The seconds for the whole rope.</summary>
    public float m_moveTime = 4;

    public float m_moveToEndTime = 0.5f;
    public float m_moveSpeed = 3;

    private const float GroundReach = 0.25f; // of the collider, when it walks
    private const float RopeReach = 0.06f;

    private SphereCollider3D ring = null!;
    private MulProp? gate; // the one that it has passed last
    private NPCEnemy? m_targetNPC;
    private float part;
    private bool isMove;
    private bool isFighting;

    public NPCOwnMoveQueue Queue { get; set; } = null!;

    /// <summary>Goes down the rope.</summary>
    /// <param name="from">How far down it is already, from 0 to 1.</param>
    public void Move(float from)
    {
        (part, isMove, isFighting, gate, m_targetNPC) = (from, true, false, null, null);
        ring.Radius = RopeReach;
        Show(isHanging: true);
        Transform.Position = GameMgr.Instance.m_pathMgr.PointAt(part);
        Transform.Rotation = Quaternion.Identity;
        Transform.LocalScale = new Vector3(0.4f);
        Transform.ScaleTo(1, 0.25f).Ease(Ease.OutBack);
        NPCMgr.Own.AddMoveCount(this);
    }

    public void Stand(string clip)
    {
        Show(isHanging: false);
        Standing.Play(clip);
    }

    /// <returns>False if it is still in that gate.</returns>
    public bool Enter(MulProp entered)
    {
        if (gate == entered || !isMove)
            return false;

        gate = entered;
        return true;
    }

    public void Leave(MulProp left)
    {
        if (gate == left)
            gate = null;
    }

    /// <summary>Something takes it off the rope.</summary>
    public void ResetOnPath(SceneObject poof)
    {
        if (!isMove)
            return;

        isMove = false;
        AudioMgr.Instance.PlayAudioClip(AudioClipType.NumChange);
        NPCMgr.Instance.CreateColliderFx(poof, Transform.Position - new Vector3(0, 0.4f, 0.5f));
        Queue.RemoveShowNPC(this);
        NPCMgr.Own.RemoveMoving(this);
        NPCMgr.Own.Return(this);
    }

    /// <summary>Walks to its place in the snow.</summary>
    public void MoveToEnd(Vector3 position)
    {
        isMove = false;
        ring.Radius = GroundReach;
        Stand("run");
        Transform.Position = Transform.Position with { Y = position.Y };
        Turn(position - Transform.Position);
        Transform.MoveTo(position, m_moveToEndTime).OnComplete(() =>
        {
            Standing.Play("idle");
            Turn(-Vector3.UnitZ);
            NPCMgr.Own.RemoveMoving(this);
        });
    }

    public void SetFighting()
    {
        isFighting = true;
        Standing.Play("run");
    }

    public void MoveStandDance(Vector3 place)
    {
        isFighting = false;
        Turn(-Vector3.UnitZ);
        Standing.Play("dance");
        Transform.MoveTo(place, 0.4f);
    }

    /// <summary>Turns to a direction, and stays upright.</summary>
    internal static void Face(Transform who, Vector3 direction) => who.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(direction.X, direction.Z));

    protected override void OnCreate() => ring = Get<SphereCollider3D>();

    protected override void OnFixedUpdate()
    {
        if (isMove)
            Slide();
        else if (isFighting)
            Fight();
    }

    private void Slide()
    {
        part += Time.Step / m_moveTime;
        Transform.Position = GameMgr.Instance.m_pathMgr.PointAt(part);
        if (part < 1)
            return;

        NPCMgr.Own.MoveToEnd(this);
    }

    private void Fight()
    {
        if (m_targetNPC == null)
            m_targetNPC = NPCMgr.Instance.GetNearEnemyNPC(this);
        if (m_targetNPC == null)
            return;

        var way = (m_targetNPC.Transform.Position - Transform.Position) with { Y = 0 };
        if (way.Length() < 0.01f)
            return;

        Turn(way);
        Transform.Position += Vector3.Normalize(way) * (m_moveSpeed * Time.Step);
    }

    private void Turn(Vector3 direction) => Face(Transform, direction);

    private void Show(bool isHanging) => (m_showObj.Active, Standing.Object.Active) = (isHanging, !isHanging);
}
