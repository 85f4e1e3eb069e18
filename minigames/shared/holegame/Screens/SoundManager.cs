using Engine;
using Vesk.MiniGameBase;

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
public sealed class SoundManager : NumberedSounds<SoundManager>
{
    public SoundSource audioSource_1 = null!;

    /// <summary>So that growing doesn't cut off what is swallowed.</summary>
    public SoundSource audioSource_2 = null!;

    /// <summary>A new sound takes the place of the last one.</summary>
    public void PlaySoundByType(int type, bool loop = false, SceneObject? target = null) => Play(type, loop, target != null ? SourceOf(target, 0) : audioSource_1);

    /// <inheritdoc cref="PlaySoundByType"/>
    public void PlaySoundByLevelUp(int type, bool loop = false, SceneObject? target = null) => Play(type, loop, target != null ? SourceOf(target, 1) : audioSource_2);

    public void StopSound(SceneObject? target = null, int num = 0) =>
        Stop(target != null ? target.FindAll<SoundSource>().ElementAtOrDefault(num) : audioSource_1);

    private SoundSource SourceOf(SceneObject target, int number)
    {
        var sources = target.FindAll<SoundSource>();
        if (number < sources.Count)
            return sources[number];

        var added = target.Add<SoundSource>();
        added.Group = audioSource_1.Group;
        return added;
    }
}
