using System.Numerics;
using Engine;
using War.Script;

namespace Vesk.MiniGameBase;

public sealed class SoundItem
{
    public string Name = "";
    public SoundClip? audioClip;
}

/// <summary>The sound of a mini-game. If it has music, the host's is silent meanwhile, and goes on later where it was.</summary>
public sealed class MusicController : Component
{
    private const string MusicGroup = "Master/BGM";

    public bool AutoPlayFirstOne = true;
    public List<SoundItem> BGM = [];
    public List<SoundItem> UI = [];
    public List<SoundItem> FX = [];

    private SoundSource? hostMusic;
    private SoundListener? hostListener;
    private bool wasMuted;
    private MixerGroup? bgm_AM;
    private MixerGroup? ui_AM;
    private MixerGroup? fx_AM;

    /// <summary>The one that was created last.</summary>
    public static MusicController? Instance
    {
        get => Statics<State>.Now.Instance;
        private set => Statics<State>.Now.Instance = value;
    }

    public SoundSource BGM_AS { get; private set; } = null!;

    /// <summary>For sounds of buttons and the like.</summary>
    public SoundSource UI_AS { get; private set; } = null!;

    /// <summary>One source for each of <see cref="FX"/>.</summary>
    [NotStored]
    public List<SoundSource> FX_AS = [];

    public MixerGroup? GetBGMAudioMixer() => bgm_AM;

    public MixerGroup? GetUIAudioMixer() => ui_AM;

    public MixerGroup? GetFXAudioMixer() => fx_AM;

    /// <summary>Silences the host's music if the game has its own, and lets its volumes hold for the game's sounds.</summary>
    public void InitVolume()
    {
        SilenceHost();
        var mixer = SoundEngine.Instance is var engine && engine != null ? engine.mixer : null;
        if (mixer == null && hostMusic != null)
            mixer = hostMusic.Group?.Mixer;
        if (mixer == null)
            return;

        BGM_AS.Group = bgm_AM = mixer.FindGroups(MusicGroup).FirstOrDefault();
        UI_AS.Group = ui_AM = mixer.FindGroups("Master/UI").FirstOrDefault();
        fx_AM = mixer.FindGroups("Master/SFX").FirstOrDefault();
        foreach (var source in FX_AS)
            source.Group = fx_AM;
    }

    public void SetBackgroundMusic(string key, bool auto, bool loop)
    {
        var clip = Find(BGM, key);
        if (clip == null)
        {
            Log.Error($"bgm -- {key} == null");
            return;
        }

        BGM_AS.Clip = clip;
        if (auto)
            BGM_AS.Play();
        BGM_AS.Loop = loop;
    }

    public void PlayUI(string key)
    {
        var clip = Find(FX, key) is var effect && effect != null ? effect : Find(UI, key);
        if (clip != null)
            UI_AS.PlayOneShot(clip);
        else
            Log.Error($"FX -- {key} == null");
    }

    /// <summary>Plays an effect; if it is sounding already, it starts over.</summary>
    public void PlayFX(string key)
    {
        var clip = Find(FX, key);
        var source = clip != null ? FX_AS.Find(source => source.Clip == clip) : null;
        if (source == null)
            return;

        source.Stop();
        source.Play();
    }

    /// <summary>Plays an effect at a place of the world.</summary>
    /// <param name="callback">Gets the seconds that it takes.</param>
    public void PlayFX(string key, Vector3 position, Action<float>? callback = null)
    {
        var clip = Find(FX, key);
        if (clip == null)
            return;

        SoundSource.PlayAt(clip, position).Group = fx_AM;
        callback?.Invoke(clip.Length);
    }

    /// <summary>Finds the first item with that name and a clip.</summary>
    public bool Contains(List<SoundItem> items, string key, out int index)
    {
        index = items.FindIndex(item => item.Name == key && item.audioClip != null);
        return index >= 0;
    }

    protected override void OnCreate() => Instance = this;

    protected override void OnStart()
    {
        Object.Add<SoundListener>();
        BGM_AS = Object.Add<SoundSource>();
        UI_AS = Object.Add<SoundSource>();
        foreach (var item in FX)
        {
            var source = Object.Add<SoundSource>();
            source.Clip = item.audioClip;
            FX_AS.Add(source);
        }

        InitVolume();
        if (!AutoPlayFirstOne || BGM.Count == 0)
            return;

        (BGM_AS.Clip, BGM_AS.Loop, BGM_AS.PlaysOnEnable) = (BGM[0].audioClip, true, true); // and so again when the game was hidden
        BGM_AS.Play();
    }

    protected override void OnDestroy()
    {
        if (hostMusic != null)
            hostMusic.Mute = wasMuted;
        if (hostListener != null)
            hostListener.Enabled = true;
        if (Instance == this)
            Instance = null;
    }

    private SoundClip? Find(List<SoundItem> items, string key) => Contains(items, key, out var index) ? items[index].audioClip : null;

    /// <summary>The listener is on the same object as the music.</summary>
    private void SilenceHost()
    {
        if (hostMusic != null)
            return;

        hostMusic = War.Script.MusicController.AS;
        if (hostMusic == null)
            hostMusic = Scene.FindAll<SoundSource>(hidden: true).Find(source => source.Group?.Path == MusicGroup && source.Object != Object);
        if (hostMusic == null)
            return;

        wasMuted = hostMusic.Mute;
        hostMusic.Mute |= BGM.Count > 0; // a game without music keeps the host's
        hostListener = hostMusic.Object.Find<SoundListener>();
        if (hostListener != null)
            hostListener.Enabled = false;
    }

    private sealed class State
    {
        public MusicController? Instance;
    }
}
