using Engine;
using War.Base;

namespace War.Script;

public enum eMusicState
{
    isStoped = 0,
    isBeginning = 1,
    isPlaying = 2,
    isStopping = 3,
}

// The music: one piece fades out before the next begins.
public sealed partial class MusicController
{
    public static int PlayingID { get => Now.PlayingID; set => Now.PlayingID = value; }
    public static bool autoPlay { get => Now.AutoPlay; set => Now.AutoPlay = value; }
    public static bool loopPlay { get => Now.LoopPlay; set => Now.LoopPlay = value; }

    /// <summary>What plays the music.</summary>
    public static SoundSource? AS { get => Now.AS; set => Now.AS = value; }
    public static eMusicState musicState { get => Now.MusicState; set => Now.MusicState = value; }

    /// <summary>Begins when the present piece has faded out.</summary>
    public static int nextMusicID { get => Now.NextMusicID; set => Now.NextMusicID = value; }
    public static SoundClip? nextMusic { get => Now.NextMusic; set => Now.NextMusic = value; }

    /// <summary>Told how many seconds a piece takes when it begins.</summary>
    public static Action<float>? musicCallback { get => Now.MusicCallback; set => Now.MusicCallback = value; }
    public static Dictionary<int, StuClipAsset> mDict { get => Now.Clips; set => Now.Clips = value; }

    /// <summary>The velocity of the fading.</summary>
    public float curVolume;
    public float smoothTime = 0.2f;
    public float tempVolume;

    private const float AlmostSilent = 0.01f;
    private const float AlmostFull = 0.99f;

    /// <summary>Goes over to another piece of music as soon as it is loaded. The piece that plays now fades in again.</summary>
    public static void SetBackgroundMusic(int id, bool auto, bool loop, Action<float>? callback)
    {
        Now.WantedMusic = id;
        if (id == PlayingID)
        {
            DropNextMusic();
            musicState = eMusicState.isBeginning;
            return;
        }

        (autoPlay, loopPlay, musicCallback) = (auto, loop, callback);
        if (AS != null)
            (AS.PlaysOnEnable, AS.Loop) = (auto, loop);
        LoadAudioAndCallback(basePath, id, clip => TakeMusic(id, clip as SoundClip), Sound);
    }

    public static void PlayMusic(int id, SoundClip? clip)
    {
        if (clip == null || AS == null)
            return;

        if (PlayingID != 0 && PlayingID != id)
            UnloadAudioAsset(PlayingID);
        PlayingID = id;
        AS.Clip = clip;
        Guarded.Call(musicCallback, clip.Length);
        musicState = eMusicState.isBeginning;
        if (autoPlay)
            AS.Play();
    }

    /// <summary>Hands over a clip, which is loaded only once until <see cref="UnloadAudioAsset"/>.</summary>
    /// <param name="callback">Gets null if there is none.</param>
    public static void LoadAudioAndCallback(string basePath, int id, Action<object?> callback, string postFix)
    {
        if (!mDict.TryGetValue(id, out var record))
            mDict[id] = record = new StuClipAsset { abName = NameOf(basePath, id, postFix), id = id };
        record.isDisposed = false;
        if (record.mClipObj != null)
        {
            callback(record.mClipObj);
            return;
        }

        record.callback = callback;
        if (record.isLoading)
            return;

        record.isLoading = true;
        SoundRequest.Load(record.abName, clip => TakeClip(record, clip));
    }

    /// <summary>What is still loading stays.</summary>
    public static void UnloadAudioAsset(int id)
    {
        if (!mDict.TryGetValue(id, out var record) || record.isLoading)
            return;

        AssetLoader.UnloadAssetBundle(record.abName);
        mDict.Remove(id);
    }

    protected override void OnUpdate()
    {
        if (musicState == eMusicState.isStopping && Fade(0) <= AlmostSilent)
        {
            tempVolume = 0;
            musicState = eMusicState.isStoped;
            PlayMusic(nextMusicID, nextMusic);
            nextMusic = null;
        }
        else if (musicState == eMusicState.isBeginning && Fade(1) >= AlmostFull)
        {
            tempVolume = 1;
            musicState = eMusicState.isPlaying;
        }
        else if (musicState is eMusicState.isStoped or eMusicState.isPlaying)
        {
            return;
        }

        if (AS != null)
            AS.Volume = tempVolume;
    }

    private static void TakeClip(StuClipAsset record, SoundClip? clip)
    {
        var callback = record.callback!;
        (record.isLoading, record.mClipObj, record.callback) = (false, clip, null);
        if (clip == null)
            mDict.Remove(record.id);
        if (record.isDisposed)
            UnloadAudioAsset(record.id);
        else
            callback(clip);
    }

    private static void TakeMusic(int id, SoundClip? clip)
    {
        if (clip == null || (id == nextMusicID && nextMusic != null))
            return;

        if (id != Now.WantedMusic || AS == null)
        {
            UnloadAudioAsset(id);
            return;
        }

        DropNextMusic();
        if (AS.IsPlaying)
            (nextMusicID, nextMusic, musicState) = (id, clip, eMusicState.isStopping);
        else
            PlayMusic(id, clip);
    }

    private static void DropNextMusic()
    {
        if (nextMusic == null)
            return;

        nextMusic = null;
        UnloadAudioAsset(nextMusicID);
    }

    private static void EndMusic()
    {
        DropNextMusic();
        UnloadAudioAsset(PlayingID);
        foreach (var record in mDict.Values)
            record.isDisposed |= record.isLoading;
        (PlayingID, Now.WantedMusic, musicCallback, musicState) = (0, 0, null, eMusicState.isStoped);
    }

    private float Fade(float goal) => tempVolume = Smooth.Step(tempVolume, goal, ref curVolume, smoothTime, Time.Step);
}
