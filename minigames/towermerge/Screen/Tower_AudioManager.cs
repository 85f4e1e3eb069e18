using Engine;
using Vesk.MiniGameBase;

namespace TowerMerge;

/// <summary>Plays sounds by the names of their objects.</summary>
public sealed class Tower_AudioManager : OneInLevel<Tower_AudioManager>
{
    public List<SoundSource> AudioList = [];

    public void Play(string key)
    {
        var sound = AudioList.Find(source => source.Object.Name == key);
        if (sound != null)
            sound.Play();
    }
}
