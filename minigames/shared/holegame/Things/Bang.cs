using Engine;

namespace HoleGame;

/// <summary>A bomb that has fallen into the hole goes off far below: fire comes up, and the rim jumps.</summary>
public sealed class Bang : HolePart
{
    private const float Fall = 0.25f;
    private const float JumpTime = 0.35f;
    private const float Jump = 0.008f;

    public ParticleSystem Fire = null!;
    public SoundSource Sound = null!;
    public Transform Rim = null!;

    public void GoOff() => Tweens.CallLater(Fall, Burst).For(this);

    private void Burst()
    {
        Fire.Play();
        Sound.PlayOneShot(Sound.Clip);
        Manager.cameraChange.Get<Camera>().Shake(0.006f, JumpTime);
        if (!Tweens.IsRunning(Rim))
            Rim.PunchPosition(new(0, Jump, 0), JumpTime, swings: 3, elasticity: 0).Id(Rim);
    }
}
