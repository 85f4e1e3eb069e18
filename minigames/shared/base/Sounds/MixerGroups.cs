using Engine;

namespace Vesk.MiniGameBase;

/// <summary>For sources that no template has made: without a group, the player's switches don't count for them.</summary>
public static class MixerGroups
{
    public static MixerGroup? Effects
    {
        get
        {
            var mixer = Assets.Find<SoundMixer>("common/game.mixer");
            return mixer != null ? mixer.FindGroups("Master/SFX")[0] : null;
        }
    }
}
