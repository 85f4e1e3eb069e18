using Engine;
using Vesk.MiniGameBase;

namespace BallMaze;

/// <summary>Plays sounds by number, each not too often.</summary>
public sealed class SoundMgr : OneInLevel<SoundMgr>
{
    // Places in the lists.
    public const int Door = 0;
    public const int Won = 1;
    public const int Lost = 2;
    public const int Taken = 3;
    public const int Unlocked = 4;
    public const int Nearly = 5;

    /// <summary>Has a source.</summary>
    public SceneObject soundEffectTemplate = null!;

    public List<SoundClip> audioClipList = [];

    /// <summary>The least seconds from one time to the next.</summary>
    public List<float> audioTimeList = [];

    private readonly Dictionary<int, Cooldown> cooldowns = [];
    private CopyPool sources = null!;

    /// <returns>What plays it; null if it was played just before.</returns>
    public SceneObject? PlayAudio(int index, bool isLoop = false)
    {
        if (!cooldowns.TryGetValue(index, out var cooldown))
            cooldowns.Add(index, cooldown = new Cooldown());
        if (!cooldown.TryStart(audioTimeList[index]))
            return null;

        var player = sources.Take();
        var source = player.Get<SoundSource>();
        (source.Clip, source.Loop) = (audioClipList[index], isLoop);
        source.Play();
        if (!isLoop)
            Tweens.CallLater(source.Clip!.Length, () => sources.Return(player)).InRealTime().For(this);
        return player;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        sources = new CopyPool(soundEffectTemplate, Object);
    }
}
