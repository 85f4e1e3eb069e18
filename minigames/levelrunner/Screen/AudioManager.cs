using Engine;
using Vesk.MiniGameBase;

namespace LevelRunner;

public sealed class AudioManager : OneInLevel<AudioManager>
{
    private const float Step = 0.03f;
    private const float Highest = 2;
    private const float SeriesPause = 1.5f;

    /// <summary>A tone higher with each hit in a row.</summary>
    public SoundSource hitNormal = null!;

    public SoundSource Others = null!;
    public SoundClip hitBoss = null!;
    public SoundClip jump = null!;
    public SoundClip skillStart = null!;
    public SoundClip daJian = null!;
    public SoundClip sucess = null!;
    public SoundClip jianCiXianJing = null!;
    public SoundClip Hurt = null!;
    public SoundClip DeathNormal = null!;
    public SoundClip DeathFailDown = null!;

    private float timer;

    public void PlayHit()
    {
        timer = 0;
        hitNormal.Play();
        if (hitNormal.Pitch <= Highest)
            hitNormal.Pitch += Step;
    }

    public void Play(SoundClip clip) => Others.PlayOneShot(clip);

    protected override void OnUpdate()
    {
        timer += Time.Step;
        if (timer > SeriesPause)
            hitNormal.Pitch = 1;
    }
}
