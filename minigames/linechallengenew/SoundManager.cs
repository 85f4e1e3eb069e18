using Engine;

namespace LineChallengeNew;

/// <summary>The game's sounds, in the order of <see cref="SoundManager.clipCommonList"/>.</summary>
public enum SoundType
{
    /// <summary>The fight.</summary>
    dajia,

    /// <summary>A gate.</summary>
    shua,
}

/// <summary>Plays the sounds of the game, one at a time.</summary>
[Needs(typeof(SoundSource))]
public sealed class SoundManager : Component
{
    public SoundClip[] clipCommonList = [];

    public static SoundManager Ins { get; private set; } = null!;

    public void PlaySoundByType(SoundType type, bool loop = false)
    {
        var source = Get<SoundSource>();
        source.Clip = clipCommonList[(int)type];
        source.Loop = loop;
        source.Play();
    }

    /// <summary>Stops what another object plays or, without one, the sound of the game.</summary>
    public void StopSound(SceneObject? trans = null)
    {
        var source = (trans != null ? trans : Object).Find<SoundSource>();
        if (source != null)
            source.Stop();
        else
            Log.Info("没有指定的组件");
    }

    protected override void OnCreate()
    {
        if (Ins == null)
            Ins = this;
    }
}
