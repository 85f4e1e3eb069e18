using Engine;
using Vesk.MiniGameBase;

namespace DrawProtect;

/// <summary>The places of the sounds in <see cref="SoundManager.clipCommonList"/>.</summary>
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
public sealed class SoundManager : Component
{
    public SoundClip[] clipCommonList = [];

    /// <summary>Plays what goes on until it is stopped; all else is heard beside it.</summary>
    public SoundSource playAudioSouce = null!;

    public static SoundManager Ins => Scene.Get<SoundManager>();

    /// <summary>How loud all sounds are.</summary>
    public static float effectVolume { get => Statics<State>.Now.Volume; set => Statics<State>.Now.Volume = value; }

    /// <param name="target">Who is heard; if nobody is named, the manager.</param>
    public void PlaySoundByType(SoundType type, bool loop = false, SceneObject? target = null)
    {
        var clip = clipCommonList[(int)type];
        var source = target != null ? target.GetOrAdd<SoundSource>() : playAudioSouce;
        if (!loop)
        {
            source.PlayOneShot(clip, effectVolume);
            return;
        }

        (source.Clip, source.Loop, source.Volume) = (clip, true, effectVolume);
        source.Play();
    }

    public void StopSound(SceneObject? target = null)
    {
        var source = target != null ? target.Find<SoundSource>() : playAudioSouce;
        if (source != null)
            source.Stop();
        else
            Log.Info("没有指定的组件");
    }

    [OutlivesGame]
    private sealed class State
    {
        public float Volume = 1;
    }
}
