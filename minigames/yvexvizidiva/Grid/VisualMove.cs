using System.Numerics;
using Engine;

namespace YvexViziDiva;

/// <summary>Lets what is seen of an object follow, when the object itself has changed its place at once.</summary>
internal sealed class VisualMove(Component owner, Transform seen)
{
    private Routine? waiting;
    private Tween? moving;

    /// <param name="delay">Then it goes where the object is by that time.</param>
    public void Start(Vector3 point, float delay, float duration, Ease ease = Ease.OutQuad)
    {
        var before = seen.Position;
        owner.Transform.Position = point with { Z = 0 };
        if (!owner.Object.ActiveInScene)
            return;

        seen.Position = before;
        waiting = owner.StartRoutine(Follow(delay, duration, ease));
    }

    public void Stop()
    {
        waiting?.Stop();
        moving?.Kill();
    }

    private IEnumerator<Wait> Follow(float delay, float duration, Ease ease)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        moving = seen.MoveTo(owner.Transform.Position, duration).Ease(ease);
    }
}
