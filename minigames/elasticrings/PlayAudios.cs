using Engine;

namespace ElasticRings;

/// <summary>The places of the game's sounds in <see cref="PlayAudios.allClips"/>.</summary>
public static class SoundKind
{
    public const int Stretch = 0;
    public const int Cheer = 2;
    public const int Snap = 3;
    public const int Bounce = 4;
}

/// <summary>Plays the game's sounds, as many at once as it needs.</summary>
public sealed class PlayAudios : BaseManager<PlayAudios>
{
    private const int MostIdle = 2;

    public List<SoundClip?> allClips = [];

    /// <summary>The first source; the others play like it.</summary>
    public SoundSource myAudioSource = null!;

    private readonly List<SoundSource> allAudioSource = [];

    public void PlaySound(int subScript, bool isLoop)
    {
        var idle = allAudioSource.FindAll(static source => !source.IsPlaying);
        if (idle.Count > MostIdle)
        {
            foreach (var source in idle.Skip(1))
            {
                allAudioSource.Remove(source);
                source.Destroy();
            }
        }

        var player = idle.Count > 0 ? idle[0] : AddSource();
        player.Clip = allClips[subScript];
        player.Loop = isLoop;
        player.Play();
    }

    protected override void OnStart() => allAudioSource.Add(myAudioSource);

    private SoundSource AddSource()
    {
        var source = Add<SoundSource>();
        source.Group = myAudioSource.Group;
        allAudioSource.Add(source);
        return source;
    }
}
