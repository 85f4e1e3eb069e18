using Engine;
using War.Base;

namespace War.Script;

public enum eMixerType
{
    UI = 0,
    SFX = 1,
    CV = 2,
}

/// <summary>The sound of a button or toggle, when it is let go; or of anything, when it is switched on.</summary>
public sealed class UISound : Component, IPointerUp
{
    /// <summary>Plays from its own object, not through the <see cref="MusicController"/>.</summary>
    public bool createAudioSource;

    /// <summary>0 becomes the usual one.</summary>
    public int soundID = UsualSound;

    /// <summary>Plays whenever it is switched on.</summary>
    public bool autoPlay;
    public bool isLoop;

    /// <summary>The bundle that it has loaded itself.</summary>
    [NotStored]
    public string? loadABName;
    public SoundSource? source;
    public eMixerType MixerType;

    private const int UsualSound = 300001;

    private readonly SoundRequest request = new();

    public void Play()
    {
        if (soundID == 0)
            return;

        if (createAudioSource)
            PlayFxAudio();
        else if (MixerType == eMixerType.UI)
            MusicController.SetUISound(soundID);
        else if (MixerType == eMixerType.SFX)
            MusicController.PlayFxAudio(soundID, autoPlay, isLoop);
        else
            MusicController.PlayHeroAudio(soundID);
    }

    public void PlayFxAudio()
    {
        if (soundID == 0)
            return;

        var bundle = MusicController.NameOf(MusicController.uiPath, soundID, ".mp3");
        request.LoadLatest(bundle, clip =>
        {
            Release();
            loadABName = bundle;
            if (source == null)
                return;

            source.Clip = clip;
            source.Play();
        });
    }

    /// <summary>A toggle makes a sound when it goes on, and is still off when it is let go.</summary>
    public void OnPointerUp(PointerEvent? pointer)
    {
        var toggle = Find<Toggle>();
        if (IsLetGoHere(pointer) && (toggle == null || !toggle.IsOn))
            Play();
    }

    protected override void OnCreate()
    {
        if (soundID == 0)
            soundID = UsualSound;
        if (!createAudioSource)
            return;

        source = GetOrAdd<SoundSource>();
        source.Group = MusicController.FindGroup(MusicController.mixer, MixerType switch
        {
            eMixerType.UI => "Master/UI",
            eMixerType.SFX => "Master/SFX",
            _ => "Master/SFX/CV",
        });
        (source.Loop, source.PlaysOnEnable) = (isLoop, autoPlay);
    }

    protected override void OnEnable()
    {
        if (autoPlay)
            Play();
    }

    protected override void OnDestroy()
    {
        request.Cancel();
        Release();
    }

    private bool IsLetGoHere(PointerEvent? pointer)
    {
        if (pointer == null || pointer.PressHit.Object == null)
            return true; // code has sent it
        if (pointer.IsDragging && pointer.Dragged != Object)
            return false; // a list takes the press to be scrolled

        var under = pointer.Hit.Object;
        return under != null && under.Find<UISound>(In.Parents) == this;
    }

    private void Release()
    {
        if (loadABName != null)
            AssetLoader.UnloadAssetBundle(loadABName);
        loadABName = null;
    }
}
