using System.Numerics;
using Engine;

namespace RopeBoard;

/// <summary>What a rope ends in.</summary>
public sealed class RopePlugger : Component, IClickable
{
    public Rope rodHost = null!;

    private bool hangs; // on the rope's end, held by nothing else

    public void OnClicked() => RopeTangleGame.instance.OnRodPluggerClicked(this);

    internal void MoveTo(Vector3 point) => Get<Body3D>().MoveTo(point);

    /// <summary>From here on, the plug goes where the rope does.</summary>
    internal void LetGo()
    {
        foreach (var tie in rodHost.body.FindAll<RopeAttachment>())
            tie.Enabled &= tie.Place == 0;
        Get<Collider3D>().Enabled = false;
        Get<Body3D>().Enabled = false;
        hangs = true;
    }

    protected override void OnLateUpdate()
    {
        var rope = rodHost.body;
        if (!hangs || rope.Count < 2)
            return;

        var (end, before) = (rope.Positions[^1], rope.Positions[^2]);
        Transform.Position = end;
        var lean = end - before;
        if (lean.LengthSquared() > 1e-6f)
            Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Euler.Look(Vector3.UnitZ, -lean), MathF.Min(1, 10 * Time.Step));
    }
}
