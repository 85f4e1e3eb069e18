using Engine;

namespace War.Battle;

/// <summary>Sets the speed of several animators at once.</summary>
public sealed class AnimatorHub : Component
{
    public List<Animator?> animators = [];

    public void SetSpeed(float speed)
    {
        foreach (var animator in animators)
            if (animator != null)
                animator.Speed = speed;
    }
}
