using Engine;

namespace PlateScrews;

/// <summary>Keeps a hole shut.</summary>
public sealed class Lock : Component
{
    private const float Opening = 1;

    public Animator Animator = null!;

    /// <summary>Opens, and calls when it has.</summary>
    public void Play(Action? action)
    {
        Animator.Play("Unlock");
        Tweens.CallLater(Opening, () => action?.Invoke()).For(this);
    }
}
