using System.Globalization;
using Engine;
using War.Base;

namespace War.Script;

/// <summary>
/// Plays music and sounds, which scripts ask for by their numbers. Each is a bundle; it is released when another one takes
/// its place.
/// </summary>
public sealed partial class MusicController : Component
{
    public static int uiSoundID { get => Now.UiSoundId; set => Now.UiSoundId = value; }
    public static SoundMixer? mixer { get => Now.Mixer; set => Now.Mixer = value; }
    public static SoundSource? uiFxAudio { get => Now.UiFxAudio; set => Now.UiFxAudio = value; }
    public static SoundSource? BGS { get => Now.BGS; set => Now.BGS = value; }
    public static SoundSource? uiAudio { get => Now.UiAudio; set => Now.UiAudio = value; }
    public static SoundSource? heroAudio { get => Now.HeroAudio; set => Now.HeroAudio = value; }
    public static string basePath { get => Now.BasePath; set => Now.BasePath = value; }
    public static string uiPath { get => Now.UiPath; set => Now.UiPath = value; }
    public static string heroPath { get => Now.HeroPath; set => Now.HeroPath = value; }

    /// <summary>The numbers of the sounds that the sources hold; 0 for none.</summary>
    public static int recordeUIID { get => Now.UiId; set => Now.UiId = value; }
    public static int recordeBGMID { get => Now.BgmId; set => Now.BgmId = value; }
    public static int recordeFxID { get => Now.FxId; set => Now.FxId = value; }
    public static int recordeHEROID { get => Now.HeroId; set => Now.HeroId = value; }
    public static int recordeBGSID { get => Now.BgsId; set => Now.BgsId = value; }

    private const string Sound = ".mp3";
    private const string Ambience = ".ogg";

    public static string BasePath
    {
        get => basePath;
        set => basePath = value;
    }

    public static string UiPath
    {
        get => uiPath;
        set => uiPath = value;
    }

    public static string HeroPath
    {
        get => heroPath;
        set => heroPath = value;
    }

    /// <summary>A button's sound. One that is there already starts over.</summary>
    public static void SetUISound(int id)
    {
        if (id == recordeUIID)
        {
            Now.UiRequest.Cancel();
            if (uiAudio != null)
                uiAudio.Play();
            return;
        }

        Now.UiRequest.LoadLatest(NameOf(uiPath, id, Sound), clip => Play(uiAudio, clip, ref Now.UiId, id, uiPath, Sound));
    }

    public static void PlayFxAudio(int id, bool auto, bool loop) => Now.FxRequest.LoadLatest(NameOf(uiPath, id, Sound), clip =>
    {
        if (uiFxAudio != null)
            (uiFxAudio.PlaysOnEnable, uiFxAudio.Loop) = (auto, loop);
        Play(uiFxAudio, clip, ref Now.FxId, id, uiPath, Sound);
    });

    public static void PlayHeroAudio(int id) =>
        Now.HeroRequest.LoadLatest(NameOf(heroPath, id, Sound), clip => Play(heroAudio, clip, ref Now.HeroId, id, heroPath, Sound));

    public static void StopHeroAudio()
    {
        Stop(heroAudio, Now.HeroRequest);
        Release(ref Now.HeroId, heroPath, Sound);
    }

    /// <summary>What goes on and on, as wind and rain.</summary>
    public static void PlayBGSAudio(int id)
    {
        if (id == 0)
            return;

        if (id == recordeBGSID)
        {
            Now.BgsRequest.Cancel();
            return;
        }

        Now.BgsRequest.LoadLatest(NameOf(basePath, id, Ambience), clip => Play(BGS, clip, ref Now.BgsId, id, basePath, Ambience));
    }

    public static void StopBGSAudio()
    {
        Stop(BGS, Now.BgsRequest);
        Release(ref Now.BgsId, basePath, Ambience);
    }

    public static void UnloadAudioAssetByDetail(int id, string path, string postFix) => AssetLoader.UnloadAssetBundle(NameOf(path, id, postFix));

    /// <summary>The first group of a mixer with that path, if any.</summary>
    internal static MixerGroup? FindGroup(SoundMixer? mixer, string path) => mixer != null ? mixer.FindGroups(path).FirstOrDefault() : null;

    internal static string NameOf(string path, int id, string postFix) => path + id.ToString(CultureInfo.InvariantCulture) + postFix;

    protected override void OnStart()
    {
        mixer = SoundEngine.Instance != null ? SoundEngine.Instance.mixer : null;
        uiAudio = AddSource("Master/UI");
        AS = AddSource("Master/BGM");
        BGS = AddSource("Master/SFX/BGS");
        uiFxAudio = AddSource("Master/SFX");
        heroAudio = AddSource("Master/SFX/CV");
        BGS.Loop = true;
        Scene.Keep(Object);
    }

    protected override void OnDestroy()
    {
        EndMusic();
        StopHeroAudio();
        StopBGSAudio();
        Stop(uiAudio, Now.UiRequest);
        Stop(uiFxAudio, Now.FxRequest);
        Release(ref Now.UiId, uiPath, Sound);
        Release(ref Now.FxId, uiPath, Sound);
        Release(ref Now.UiSoundId, uiPath, Sound);
    }

    /// <summary>Plays a sound in place of the one that its source has held.</summary>
    private static void Play(SoundSource? source, SoundClip clip, ref int held, int id, string path, string postFix)
    {
        Release(ref held, path, postFix);
        if (source == null)
        {
            UnloadAudioAssetByDetail(id, path, postFix); // there is no controller now
            return;
        }

        held = id;
        source.Clip = clip;
        source.Play();
    }

    private static void Stop(SoundSource? source, SoundRequest request)
    {
        request.Cancel();
        if (source != null)
            source.Stop();
    }

    private static void Release(ref int id, string path, string postFix)
    {
        if (id != 0)
            UnloadAudioAssetByDetail(id, path, postFix);
        id = 0;
    }

    private SoundSource AddSource(string group)
    {
        var source = Object.Add<SoundSource>();
        source.Group = FindGroup(mixer, group);
        return source;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public int UiSoundId;
        public SoundMixer? Mixer;
        public SoundSource? UiFxAudio;
        public SoundSource? BGS;
        public SoundSource? UiAudio;
        public SoundSource? HeroAudio;
        public string BasePath = "art/sound/bgm/";
        public string UiPath = "art/sound/ui/";
        public string HeroPath = "art/sound/hero/";
        public int UiId;
        public int BgmId;
        public int FxId;
        public int HeroId;
        public int BgsId;
        public readonly SoundRequest UiRequest = new();
        public readonly SoundRequest FxRequest = new();
        public readonly SoundRequest HeroRequest = new();
        public readonly SoundRequest BgsRequest = new();

        public int PlayingID;
        public bool AutoPlay = true;
        public bool LoopPlay = true;
        public SoundSource? AS;
        public eMusicState MusicState;
        public int NextMusicID;
        public SoundClip? NextMusic;
        public int WantedMusic;
        public Action<float>? MusicCallback;
        public Dictionary<int, StuClipAsset> Clips = [];
    }
}
