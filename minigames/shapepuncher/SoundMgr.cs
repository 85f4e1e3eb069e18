using Engine;

namespace ShapePuncher;

/// <summary>Plays the game's sounds by the names of their files.</summary>
public sealed class SoundMgr : Component
{
    public List<SoundClip> Clips = [];

    public static SoundMgr Instance => Scene.Get<SoundMgr>();

    public void Play(string name)
    {
        foreach (var clip in Clips)
            if (clip.Name == name)
                Get<SoundSource>().PlayOneShot(clip);
    }
}
