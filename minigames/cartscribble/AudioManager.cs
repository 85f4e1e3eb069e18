using Engine;

namespace CartScribble;

/// <summary>Plays sounds by the names of its children. Each plays once at a time.</summary>
public sealed class AudioManager : Component
{
    private readonly Dictionary<string, SoundSource> acDict = [];

    public static AudioManager instance => GameManager.instance.Sounds;

    public SceneObject AudioSources = null!;

    public void PlayEffectAC(string name)
    {
        if (!acDict[name].IsPlaying)
            acDict[name].Play();
    }

    protected override void OnCreate()
    {
        foreach (var source in AudioSources.Children)
            acDict.Add(source.Name, source.Get<SoundSource>());
    }
}
