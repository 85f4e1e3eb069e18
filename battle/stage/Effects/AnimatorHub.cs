using Engine;

namespace War.Battle;

/// <summary>The animators of an effect, which run at one speed.</summary>
public sealed class AnimatorHub : Component
{
    public Animator?[] animators = [];

    public void SetSpeed(float speed)
    {
        foreach (var animator in animators)
            if (animator != null)
                animator.Speed = speed;
    }
}
