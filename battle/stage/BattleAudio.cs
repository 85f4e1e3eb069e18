using Engine;
using War.Script;

namespace War.Battle;

/// <summary>The mixer's groups for battles; none before there is a mixer.</summary>
public static class BattleAudio
{
    public static MixerGroup? master => Find("Master");

    public static MixerGroup? bgm => Find("Master/BGM");

    public static MixerGroup? sfx => Find("Master/SFX");

    public static MixerGroup? ui => Find("Master/UI");

    public static MixerGroup? battle => Find("Master/SFX/Battle");

    /// <summary>Lets an actor be heard through the battle's group.</summary>
    internal static void Route(BattleActorNode? node)
    {
        var source = node != null ? node.Find<SoundSource>() : null;
        if (source != null)
            source.Group = battle;
    }

    private static MixerGroup? Find(string path) => SoundEngine.Instance != null ? MusicController.FindGroup(SoundEngine.Instance.mixer, path) : null;
}
