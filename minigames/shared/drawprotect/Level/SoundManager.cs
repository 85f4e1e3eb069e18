using Engine;
using Vesk.MiniGameBase;

namespace DrawProtect;

/// <summary>The game's sounds, in the order of the list.</summary>
public enum SoundType
{
    Btn,
    Dead,
    DrawLine,
    Success,

    /// <summary>Something is in the way.</summary>
    Blocked,

    /// <summary>A wall is done.</summary>
    Placed,
}

/// <summary>Plays the game's sounds.</summary>
public sealed class SoundManager : NumberedSounds<SoundManager>
{
    /// <summary>Plays what goes on until it is stopped; all else is heard beside it.</summary>
    public SoundSource playAudioSouce = null!;

    /// <param name="target">Who is heard; if nobody is named, the manager.</param>
    public void PlaySoundByType(SoundType type, bool loop = false, SceneObject? target = null)
    {
        var source = target != null ? target.GetOrAdd<SoundSource>() : playAudioSouce;
        source.Group = playAudioSouce.Group;
        if (loop)
            Play((int)type, loop, source);
        else
            source.PlayOneShot(clipCommonList[(int)type]);
    }

    public void StopSound(SceneObject? target = null) => Stop(target != null ? target.Find<SoundSource>() : playAudioSouce);
}
