using System.Numerics;
using Engine;

namespace Showcase.Movement;

/// <summary>Walks, runs and jumps to and fro, and rejoices in between. The animator follows its pace.</summary>
public sealed class Stroller : Component
{
    public float Reach = 2;
    public float Pause = 0.5f;

    private Animator animator = null!;

    protected override void OnStart()
    {
        animator = Get<Animator>();
        StartRoutine(Stroll());
    }

    private IEnumerator<Wait> Stroll()
    {
        while (true)
        {
            yield return Wait.Seconds(Pause);
            yield return Wait.For(Go(1.44f));
            animator.SetTrigger("Wave");
            yield return Wait.Seconds(1.6f);
            animator.SetTrigger("Jump");
            yield return Wait.For(Go(3.4f));
        }
    }

    /// <summary>Goes to the other side, as fast as the feet pass over the ground.</summary>
    private Tween Go(float pace)
    {
        var goal = Transform.LocalPosition.X > 0 ? -Reach : Reach;
        Transform.LocalScale = new Vector3(MathF.Sign(goal), 1, 1) * Transform.LocalScale.Y;
        animator.SetFloat("Pace", pace);
        return Transform.MoveLocalXTo(goal, pace).BySpeed().Ease(Ease.Linear).OnComplete(() => animator.SetFloat("Pace", 0));
    }
}
