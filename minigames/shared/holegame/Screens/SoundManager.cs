using Engine;

namespace HoleGame;

public enum SoundType
{
    timeUP,
    sizeUP,
    powerUP,
    Win,
    Lose,
    colbullet,
    colgernade,
    colbomb,
    colcommon,
    Attack,
}

/// <summary>Plays the game's sounds, which are listed in the order of <see cref="SoundType"/>.</summary>
public sealed class SoundManager : Component
{
    public SoundClip[] clipCommonList = [];

    public SoundSource audioSource_1 = null!;

    /// <summary>So that growing doesn't cut off what is swallowed.</summary>
    public SoundSource audioSource_2 = null!;

    public static SoundManager Ins => Statics<State>.Now.Ins!;

    /// <summary>A new sound takes the place of the last one.</summary>
    public void PlaySoundByType(int type, bool loop = false, SceneObject? target = null) => Play(type, loop, target != null ? SourceOf(target, 0) : audioSource_1);

    /// <inheritdoc cref="PlaySoundByType"/>
    public void PlaySoundByLevelUp(int type, bool loop = false, SceneObject? target = null) => Play(type, loop, target != null ? SourceOf(target, 1) : audioSource_2);

    public void StopSound(SceneObject? target = null, int num = 0)
    {
        var sources = target != null ? target.FindAll<SoundSource>() : [audioSource_1];
        if (num < sources.Count)
            sources[num].Stop();
        else
            Log.Info("没有指定的组件");
    }

    protected override void OnCreate() => Statics<State>.Now.Ins = this;

    private static SoundSource SourceOf(SceneObject target, int number)
    {
        var sources = target.FindAll<SoundSource>();
        return number < sources.Count ? sources[number] : target.Add<SoundSource>();
    }

    private void Play(int type, bool loop, SoundSource source)
    {
        source.Clip = clipCommonList[type];
        source.Loop = loop;
        source.Play();
    }

    private sealed class State
    {
        public SoundManager? Ins;
    }
}
