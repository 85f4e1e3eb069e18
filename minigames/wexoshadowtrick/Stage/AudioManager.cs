using Engine;
using Vesk.MiniGameBase;

namespace WexoShadowTrick;

public sealed class AudioManager : TollinSceneSingleton<AudioManager>
{
    public SoundSource effectAS = null!;
    public List<SoundItem> effectAudioClipList = [];

    public void PlayFX(string key)
    {
        foreach (var item in effectAudioClipList)
        {
            if (item.Name != key)
                continue;

            effectAS.PlayOneShot(item.audioClip);
            return;
        }
    }
}
