using Engine;

namespace TowerMerge;

/// <summary>What is seen of a unit, and moves.</summary>
public sealed class Tower_DisplayObject : Component
{
    private const float Soon = 0.15f;

    public Animator Animator = null!;

    private float lastTime;

    /// <summary>The animation that was asked for last.</summary>
    public string LastAni { get; private set; } = "";

    public void PlayAni(string name, float speed, bool canSame)
    {
        Animator.Speed = speed;
        if (!canSame && name == LastAni)
            return;

        var isSoon = Time.RealNow - lastTime < Soon;
        (LastAni, lastTime) = (name, Time.RealNow);
        if (isSoon || canSame)
            Animator.Play(name, time: 0);
        else
            Animator.Play(name);
    }

    public float LengthOf(string name)
    {
        var clip = Animator.Controller!.FindClip(name);
        return clip != null ? clip.Length : 0;
    }

    protected override void OnDisable() => LastAni = ""; // the animator begins anew too
}
