using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Sees the whole ring at first; in the fight it comes closer, and follows when the boxer has gone some way.</summary>
public sealed class CameraMgr : Component
{
    private const float MoveStartTime = 0.85f;
    private const float Slack = 2.5f;
    private const float Damping = 0.35f;
    private const float Sideways = 0.35f; // how much of his way it goes along
    private const float Beaten = 0.8f; // so that he is seen in the lake, too
    private static readonly Vector3 PosDefault = new(0, 22.37f, -24.48f);
    private static readonly Vector3 PosStart = new(0, 25.4f, -27.7f);

    public PlayerMgr Players = null!;

    private Vector3 lastPos;
    private Vector3 velocity;
    private float curTime;

    protected override void OnCreate() => Transform.Position = lastPos = PosStart;

    protected override void OnLateUpdate()
    {
        if (BattleMgr.Instance.state == BattleState.Wait)
            return;

        curTime += Time.Step;
        if (curTime < MoveStartTime)
            return;

        var boxer = Players.ItemView;
        var share = boxer.IsAlive ? Sideways : Beaten;
        var goal = PosDefault + (boxer.Body * new Vector3(share, 0, share));
        if (Vector3.Distance(goal, lastPos) > Slack * Sideways)
            lastPos = goal;
        Transform.Position = Smooth.Step(Transform.Position, lastPos, ref velocity, Damping, Time.Step);
    }
}
