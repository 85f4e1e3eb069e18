using System.Numerics;
using Engine;

namespace CrowdRope;

/// <summary>What can be seen of somebody.</summary>
public enum ENPCAnimState
{
    Idle = 0,

    /// <summary>Hangs from the rope.</summary>
    Swing = 1,

    Run = 6,
    Win = 7,
}

/// <summary>Somebody of either crowd, who runs at the other one.</summary>
public abstract class NPCBase : Component
{
    /// <summary>Stands on the ground.</summary>
    public Animation m_anim = null!;

    /// <summary>Units a second, in the fight.</summary>
    public float m_moveSpeed = 3;

    /// <summary>How quickly it turns in the fight: the share of the turn that it makes in a second, more or less.</summary>
    public float m_rotateSpeed = 12;

    private const float Near = 0.01f;

    protected bool IsFighting { get; private set; }

    /// <summary>What it plays when it has won.</summary>
    protected abstract string Dance { get; }

    public virtual void ChangeAnim(ENPCAnimState state) =>
        m_anim.Play(state switch { ENPCAnimState.Run => "run", ENPCAnimState.Win => Dance, _ => "idle" });

    public void SetFighting(bool isFighting)
    {
        IsFighting = isFighting;
        if (isFighting)
            ChangeAnim(ENPCAnimState.Run);
    }

    /// <summary>Celebrates, seen by the player.</summary>
    public void MoveStandDance(Vector3 place)
    {
        IsFighting = false;
        Transform.Rotation = Facing(-Vector3.UnitZ);
        ChangeAnim(ENPCAnimState.Win);
        Transform.MoveTo(place, 0.4f);
    }

    /// <summary>Where somebody stands in a crowd, seen from the first one. Each row looks through the gaps of the one before it.</summary>
    /// <param name="offset">To the next one in a row, and to the next row.</param>
    internal static Vector3 PlaceInCrowd(int index, int inRow, Vector2 offset)
    {
        var row = index / inRow;
        return new Vector3(offset.X * ((index % inRow) + (row % 2 / 2f)), 0, offset.Y * row);
    }

    /// <summary>The rotation that looks in a direction, and stays upright.</summary>
    internal static Quaternion Facing(Vector3 direction) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(direction.X, direction.Z));

    /// <returns>The one it runs at, or null if nobody is left.</returns>
    protected abstract Transform? CheckHasNPC();

    /// <summary>A step of the fight.</summary>
    protected void Fight()
    {
        if (!IsFighting)
            return;

        var goal = NPCMgr.Instance.m_isMoveToPoint ? NPCMgr.Instance.m_oneMoveTarget : CheckHasNPC();
        if (goal == null)
            return;

        var way = (goal.Position - Transform.Position) with { Y = 0 };
        if (way.Length() < Near)
            return;

        AxisLook(way);
        Transform.Position += Vector3.Normalize(way) * MathF.Min(m_moveSpeed * Time.Step, way.Length());
    }

    private void AxisLook(Vector3 direction) =>
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Facing(direction), MathF.Min(m_rotateSpeed * Time.Step, 1));
}
