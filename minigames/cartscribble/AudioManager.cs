using Engine;

namespace CartScribble;

/// <summary>Plays sounds by the names of its children, each once at a time, until the race is decided.</summary>
public sealed class AudioManager : Component
{
    private readonly Dictionary<string, SoundSource> acDict = [];

    public static AudioManager instance => GameManager.instance.Sounds;

    public SceneObject AudioSources = null!;

    public void PlayEffectAC(string name)
    {
        if (!GameManager.instance.gameOver && !acDict[name].IsPlaying)
            acDict[name].Play();
    }

    public void StopEffectAC(string name) => acDict[name].Stop();

    protected override void OnCreate()
    {
        foreach (var source in AudioSources.Children)
            acDict.Add(source.Name, source.Get<SoundSource>());
    }
}
