using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Plays a game's sounds by their places in a list. The game's own class names these, and knows who is heard.</summary>
public abstract class NumberedSounds<T> : OneInLevel<T> where T : NumberedSounds<T>
{
    public SoundClip[] clipCommonList = [];

    public static T Ins => Instance;

    /// <summary>A new sound takes the place of the source's last one.</summary>
    protected void Play(int sound, bool loop, SoundSource source)
    {
        (source.Clip, source.Loop) = (clipCommonList[sound], loop);
        source.Play();
    }

    protected static void Stop(SoundSource? source)
    {
        if (source != null)
            source.Stop();
        else
            Log.Info("没有指定的组件");
    }
}
