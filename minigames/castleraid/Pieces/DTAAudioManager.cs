using Engine;
using Vesk.MiniGameBase;

namespace CastleRaid;

/// <summary>The game's sounds, of which a crowd makes only a few at a time.</summary>
[OutlivesGame]
public sealed class DTAAudioManager
{
    private const string Folder = "casualgame/castleraid/sounds/";

    /// <summary>Each soldier that joins in quick succession sounds higher.</summary>
    public readonly string[] AddMusic = ["add1.mp3", "add2.mp3", "add3.mp3", "add4.mp3", "add5.mp3", "add6.mp3", "add7.mp3"];

    public int DieLimit = 3;
    public int maxAddMusicCnt = 7;

    // Seconds: in which that many cries are heard, after which the row of sounds begins anew, and between clashes.
    public float dieMusicTime = 0.6f;
    public float addRestTime = 2;
    public float fightMusicTime = 1.15f;

    private readonly Cooldown crying = new();
    private readonly Cooldown digging = new();
    private readonly Cooldown clashing = new();
    private int cries;
    private int added;
    private float lastAdd = float.NegativeInfinity;

    private DTAAudioManager()
    {
    }

    public bool openMusic { get; private set; } = true;

    public static DTAAudioManager GetSingleton() => Statics<DTAAudioManager>.Now;

    public void SetAudioState(bool isOn) => openMusic = isOn;

    public void PlayAudio(string path, bool loop)
    {
        if (!openMusic)
            return;

        LoadMgr.Instance.LoadAsset(Folder + path, asset =>
        {
            var level = DrawThenArmyMain.instance;
            if (asset is not SoundClip clip || level == null)
                return;

            var source = level.Object.GetOrAdd<SoundSource>();
            if (!loop)
            {
                source.PlayOneShot(clip);
                return;
            }

            (source.Clip, source.Loop) = (clip, true);
            source.Play();
        });
    }

    public void PlayDTADie()
    {
        if (crying.TryStart(dieMusicTime))
            cries = 0;
        if (cries++ < DieLimit)
            PlayAudio("die.mp3", loop: false);
    }

    public void PlayDTAAdd()
    {
        if (Time.Now - lastAdd > addRestTime)
            added = 0;
        lastAdd = Time.Now;
        PlayAudio(AddMusic[added], loop: false);
        added = (added + 1) % Math.Min(maxAddMusicCnt, AddMusic.Length);
    }

    public void PlayDTAFight()
    {
        if (clashing.TryStart(fightMusicTime))
            PlayAudio("fight.mp3", loop: false);
    }

    public void PlayDTAWin() => PlayAudio("win.mp3", loop: false);

    public void PlayDTAFaile() => PlayAudio("lose.mp3", loop: false);

    /// <summary>The finger digs.</summary>
    public void PlayDTAMove()
    {
        if (digging.TryStart(0.3f))
            PlayAudio("move.mp3", loop: false);
    }

    public void PlayDTAIdle() => PlayAudio("idle.mp3", loop: false);

    /// <summary>For levels that bring a tune of their own, "bgm.mp3"; to all others, the client plays that of the game.</summary>
    public void PlayDTABgMusic() => PlayAudio("bgm.mp3", loop: true);

    public void StopDTABgMusic()
    {
        var level = DrawThenArmyMain.instance;
        if (level != null && level.Find<SoundSource>() is var source && source != null)
            source.Stop();
    }
}
