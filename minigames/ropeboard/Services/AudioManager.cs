using Engine;

namespace RopeBoard;

/// <summary>The game's sounds and music, and whether they are heard.</summary>
public sealed class AudioManager : QuarnSingleton<AudioManager>
{
    public SfxSubscriber sfxSubscriber { get; private set; } = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        sfxSubscriber = Scene.Create(nameof(SfxSubscriber), Object).Add<SfxSubscriber>();
    }
}

public sealed class SfxSubscriber : Component
{
    public void SFXPlayOneShot(SoundClip clip) => Get<SoundSource>().PlayOneShot(clip);

    protected override void OnCreate() => Add<SoundSource>();
}
