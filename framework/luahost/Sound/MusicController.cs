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
    public static int uiSoundID;
    public static SoundMixer? mixer;
    public static SoundSource? uiFxAudio;
    public static SoundSource? BGS;
    public static SoundSource? uiAudio;
    public static SoundSource? heroAudio;
    public static string basePath = "art/sound/bgm/";
    public static string uiPath = "art/sound/ui/";
    public static string heroPath = "art/sound/hero/";

    /// <summary>The numbers of the sounds that the sources hold; 0 for none.</summary>
    public static int recordeUIID;
    public static int recordeBGMID;
    public static int recordeFxID;
    public static int recordeHEROID;
    public static int recordeBGSID;

    private const string Sound = ".mp3";
    private const string Ambience = ".ogg";

    private static readonly SoundRequest uiRequest = new();
    private static readonly SoundRequest fxRequest = new();
    private static readonly SoundRequest heroRequest = new();
    private static readonly SoundRequest bgsRequest = new();

    static MusicController() => Game.Ended += static () =>
    {
        Forget();
        (mixer, AS, uiAudio, uiFxAudio, heroAudio, BGS) = (null, null, null, null, null, null);
        (autoPlay, loopPlay) = (true, true);
        (BasePath, UiPath, HeroPath) = ("art/sound/bgm/", "art/sound/ui/", "art/sound/hero/");
    };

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
            uiRequest.Cancel();
            if (uiAudio != null)
                uiAudio.Play();
            return;
        }

        uiRequest.LoadLatest(NameOf(uiPath, id, Sound), clip => Play(uiAudio, clip, ref recordeUIID, id, uiPath, Sound));
    }

    public static void PlayFxAudio(int id, bool auto, bool loop) => fxRequest.LoadLatest(NameOf(uiPath, id, Sound), clip =>
    {
        if (uiFxAudio != null)
            (uiFxAudio.PlaysOnEnable, uiFxAudio.Loop) = (auto, loop);
        Play(uiFxAudio, clip, ref recordeFxID, id, uiPath, Sound);
    });

    public static void PlayHeroAudio(int id) =>
        heroRequest.LoadLatest(NameOf(heroPath, id, Sound), clip => Play(heroAudio, clip, ref recordeHEROID, id, heroPath, Sound));

    public static void StopHeroAudio()
    {
        Stop(heroAudio, heroRequest);
        Release(ref recordeHEROID, heroPath, Sound);
    }

    /// <summary>What goes on and on, as wind and rain.</summary>
    public static void PlayBGSAudio(int id)
    {
        if (id == 0)
            return;

        if (id == recordeBGSID)
        {
            bgsRequest.Cancel();
            return;
        }

        bgsRequest.LoadLatest(NameOf(basePath, id, Ambience), clip => Play(BGS, clip, ref recordeBGSID, id, basePath, Ambience));
    }

    public static void StopBGSAudio()
    {
        Stop(BGS, bgsRequest);
        Release(ref recordeBGSID, basePath, Ambience);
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
        Stop(uiAudio, uiRequest);
        Stop(uiFxAudio, fxRequest);
        Release(ref recordeUIID, uiPath, Sound);
        Release(ref recordeFxID, uiPath, Sound);
        Release(ref uiSoundID, uiPath, Sound);
    }

    private static void Forget()
    {
        ForgetMusic();
        recordeUIID = recordeBGMID = recordeFxID = recordeHEROID = recordeBGSID = uiSoundID = 0;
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
}
