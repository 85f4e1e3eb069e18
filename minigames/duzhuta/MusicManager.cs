using Engine;

namespace DuZhuTa;

/// <summary>Plays each sound on a source of its own, so that they overlap.</summary>
public sealed class MusicManager : ThiefBoard.MusicManager
{
    private const float Longest = 1.5f;

    public override void PlayMusic(int index)
    {
        var source = AddSource();
        source.Clip = clips[index];
        source.Play();
        Tweens.CallLater(Longest, () => source.Destroy()).For(this);
    }
}
