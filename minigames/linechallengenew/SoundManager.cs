using Engine;
using Vesk.MiniGameBase;

namespace LineChallengeNew;

/// <summary>The game's sounds, in the order of the list.</summary>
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
public sealed class SoundManager : NumberedSounds<SoundManager>
{
    private static SoundSource Source => MusicController.Instance!.UI_AS;

    public void PlaySoundByType(SoundType type, bool loop = false) => Play((int)type, loop, Source);

    /// <summary>Stops what another object plays or, without one, the sound of the game.</summary>
    public void StopSound(Transform? trans = null) => Stop(trans != null ? trans.Find<SoundSource>() : Source);

    protected override void OnCreate()
    {
        base.OnCreate();
        clipCommonList = [.. MusicController.Instance!.UI.Select(item => item.audioClip!)];
        foreach (var clip in clipCommonList)
            Log.Info(clip.Name + ":nmm");
    }
}
