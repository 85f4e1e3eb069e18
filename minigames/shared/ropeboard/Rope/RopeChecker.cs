using System.Numerics;
using Engine;

namespace RopeBoard;

/// <summary>Finds out when a rope crosses no other any more. Ropes cross where boxes around their particles overlap, seen from the front.</summary>
public sealed class RopeChecker : Component
{
    private const float Interval = 0.1f;
    private const float Proof = 0.3f; // how long they must stay apart

    public Rope hostRope = null!;

    /// <summary>The size of a box.</summary>
    public Vector2 shadownSize = new(0.1f, 0.1f);

    private float nextCheck;
    private float clearSince = float.PositiveInfinity;

    /// <summary>Whether it looks at all.</summary>
    public bool isCheckFree { get; set; }

    /// <summary>Whether the rope would come free if it stayed as it is.</summary>
    public bool MayComeFree => !hostRope.isPluggerBusy && hostRope.curRodState == RopeState.plugged && hostRope.IsSameColor && !hostRope.IsLocking && CheckFree();

    /// <summary>Whether the rope crosses no other at this moment. Those that are free already don't count.</summary>
    public bool CheckFree()
    {
        foreach (var other in RopeManager.instance.ropes.Values)
            if (other != hostRope && !other.isFree && Meets(hostRope.body.Positions, other.body.Positions))
                return false;
        return true;
    }

    /// <summary>Looks again when the ropes have come to rest, and tells what it has seen.</summary>
    public void ChecIsFreeForGameOver(Action fail, Action succ) => StartRoutine(CheckAtRest(fail, succ));

    /// <summary>In steps of the physics, so that the same moves always end alike.</summary>
    protected override void OnFixedUpdate()
    {
        if (!isCheckFree || Time.Now < nextCheck)
            return;

        nextCheck = Time.Now + Interval;
        clearSince = MayComeFree ? MathF.Min(clearSince, Time.Now) : float.PositiveInfinity;
        if (Time.Now - clearSince >= Proof)
            hostRope.IsFree();
    }

    private IEnumerator<Wait> CheckAtRest(Action fail, Action succ)
    {
        const float settling = 0.5f;
        yield return Wait.Until(() => !hostRope.isPluggerBusy);
        yield return Wait.Seconds(settling);
        (hostRope.isFree || CheckFree() ? succ : fail)();
    }

    private bool Meets(ReadOnlySpan<Vector3> a, ReadOnlySpan<Vector3> b)
    {
        foreach (var p in a)
            foreach (var q in b)
                if (MathF.Abs(p.X - q.X) < shadownSize.X && MathF.Abs(p.Y - q.Y) < shadownSize.Y)
                    return true;
        return false;
    }
}
