using System.Numerics;
using Engine;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Glides to a place, or back to where it began, as long as it is enabled.</summary>
public sealed class MoveToTarget : Component
{
    public Transform? Target;

    /// <summary>Units a second.</summary>
    public float Speed = 1;

    private Vector2 initPos;
    private bool isReturn;

    /// <summary>Called at the target, not back home.</summary>
    public Action? CallBack { get; set; }

    public void StartMove() => (isReturn, Enabled) = (false, true);

    public void StopMove() => Enabled = false;

    public void Return() => (isReturn, Enabled) = (true, true);

    protected override void OnCreate() => initPos = Touch.Flat(Transform.Position);

    protected override void OnUpdate()
    {
        if ((!isReturn && Target == null) || !Transform.StepTo(isReturn ? initPos : Touch.Flat(Target!.Position), Speed))
            return;

        Enabled = false;
        if (isReturn)
        {
            isReturn = false;
            return;
        }

        var mark = Target!.Object.FindChild("done");
        CallBack?.Invoke();
        if (mark != null)
            mark.Active = true;
    }
}
