using Engine;
using Vesk.MiniGameBase;

namespace BraskG;

/// <summary>Plays a game's sounds by their names.</summary>
public abstract class BraskSfxMgr<TGame> : BraskSceneSingleton<TGame, BraskSfxMgr<TGame>> where TGame : BraskGame<TGame>
{
    private const string PoolName = "SpanSoundVfx";
    private const int Players = 5;

    /// <summary>What each sound is played by; without it, the game is silent, unless it <see cref="SharesPlayers"/>.</summary>
    public SoundSource? template;

    public StoredDictionary<string, SoundClip> dict = [];

    /// <summary>Whether it can play.</summary>
    public bool isInited { get; private set; }

    /// <summary>How loud the host wants the game's effects, from 0 to 1.</summary>
    public static float effectVolume { get => Statics<State>.Now.Volume; set => Statics<State>.Now.Volume = value; }

    /// <summary>For scripts that set it for all games. These leave the music to the host.</summary>
    public static float bgmVolume { get => Statics<State>.Now.MusicVolume; set => Statics<State>.Now.MusicVolume = value; }

    /// <summary>Whether it plays by the players of another manager of the game, if it has no template.</summary>
    protected virtual bool SharesPlayers => false;

    /// <param name="duration">Seconds of game time after which the player is used for something else.</param>
    /// <param name="v">The pitch.</param>
    public SoundSource? PlaySfxForAWhile(string soundName, float duration, float v = 1)
    {
        var player = Play(soundName, loop: false);
        if (player == null)
            return null;

        player.Pitch = v;
        BraskGame<TGame>.GetMgr<BraskPoolMgr<TGame>>()!.ReleaseLater(player.Object, duration, player.Stop);
        return player;
    }

    /// <summary>Plays a sound again and again, until the player is handed to <see cref="BackSfx"/>.</summary>
    public SoundSource? PlaySfx(string soundName) => Play(soundName, loop: true);

    public void BackSfx(SoundSource? audio)
    {
        if (audio == null)
            return;

        audio.Stop();
        BraskGame<TGame>.ReturnObject(audio);
    }

    protected override void OnStart() => BraskGame<TGame>.RegisterOnAsyncInited(() =>
    {
        BraskGame<TGame>.WarmPool(PoolName, template, Players);
        isInited = template != null || SharesPlayers;
    });

    private SoundSource? Play(string soundName, bool loop)
    {
        if (string.IsNullOrEmpty(soundName) || !isInited)
            return null;
        if (!dict.TryGetValue(soundName, out var clip))
        {
            Log.Error($"Sound not found: {soundName}");
            return null;
        }

        var player = BraskGame<TGame>.PoolObject<SoundSource>(PoolName, Object.ActiveInScene ? Object : null);
        if (player == null)
            return null;

        player.Object.Name = $"as:{soundName}";
        player.Clip = clip;
        player.Loop = loop;
        if (template != null)
            player.Volume = template.Volume;
        player.Play();
        return player;
    }

    [OutlivesGame]
    private sealed class State
    {
        public float Volume = 1;
        public float MusicVolume = 1;
    }
}
