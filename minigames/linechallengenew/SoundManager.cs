using Engine;
using Vesk.MiniGameBase;

namespace LineChallengeNew;

/// <summary>The game's sounds, in the order of <see cref="SoundManager.clipCommonList"/>.</summary>
public enum SoundType
{
    /// <summary>The fight.</summary>
    dajia,

    /// <summary>A gate.</summary>
    shua,

    /// <summary>A gate that costs some of the crowd.</summary>
    loss,
}

/// <summary>Plays the game's sounds, one at a time, where all mini-games play theirs.</summary>
public sealed class SoundManager : Component
{
    public static SoundManager Ins { get => Now.Ins; private set => Now.Ins = value; }

    /// <summary>The clips that the <see cref="MusicController"/> has for the interface.</summary>
    public SoundClip[] clipCommonList { get; private set; } = [];

    public void PlaySoundByType(SoundType type, bool loop = false)
    {
        var source = MusicController.Instance!.UI_AS;
        source.Clip = clipCommonList[(int)type];
        source.Loop = loop;
        source.Play();
    }

    /// <summary>Stops what another object plays or, without one, the sound of the game.</summary>
    public void StopSound(Transform? trans = null)
    {
        var source = trans != null ? trans.Find<SoundSource>() : MusicController.Instance!.UI_AS;
        if (source != null)
            source.Stop();
        else
            Log.Info("没有指定的组件");
    }

    protected override void OnCreate()
    {
        if (Ins == null)
            Ins = this;
        clipCommonList = [.. MusicController.Instance!.UI.Select(item => item.audioClip!)];
        foreach (var clip in clipCommonList)
            Log.Info(clip.Name + ":nmm");
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public SoundManager Ins = null!; }
}
