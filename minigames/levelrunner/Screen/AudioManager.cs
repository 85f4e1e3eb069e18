using Engine;
using Vesk.MiniGameBase;

namespace LevelRunner;

public sealed class AudioManager : OneInLevel<AudioManager>
{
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

    private readonly RisingTone hitTone = new(step: 0.03f, highest: 2, seriesPause: 1.5f);

    public void PlayHit() => hitTone.Play(hitNormal, hitNormal.Clip);

    public void Play(SoundClip clip, float volume = 1) => Others.PlayOneShot(clip, volume);
}
