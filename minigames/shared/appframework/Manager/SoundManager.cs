using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;

/// <summary>Plays effects, each with a number by which it can be stopped, and music. The player's volumes hold for both.</summary>
public sealed class SoundManager : BaseManager<SoundManager>
{
    private const string Mixer = "common/game.mixer";

    private readonly Dictionary<int, SoundSource> playing = [];
    private readonly List<SoundSource> sources = [];
    private SoundSource? background;
    private string music = "";
    private int nextId;

    public bool Is2dEffectMute
    {
        get;
        set
        {
            field = value;
            sources.ForEach(source => source.Mute = value);
        }
    }

    public bool IsBackgroundMute
    {
        get;
        set
        {
            field = value;
            if (background != null)
                background.Mute = value;
        }
    }

    /// <returns>The number of the effect.</returns>
    public int Play2DEffect(string resName, bool isLoop = false, float delay = 0, float volume = 1, string ext = ".wav")
    {
        ForgetFinished();
        var source = sources.Find(source => !playing.ContainsValue(source));
        if (source == null)
            sources.Add(source = Add("Master/SFX"));
        (source.Clip, source.Loop, source.Volume, source.Mute) = (ResourceLoad.LoadAudioClip(resName, ext), isLoop, volume, Is2dEffectMute);
        playing[nextId] = source;
        if (delay > 0)
            Tweens.CallLater(delay, source.Play).For(source);
        else
            source.Play();
        return nextId++;
    }

    public int Play2DEffect(string resName, float delay) => Play2DEffect(resName, isLoop: false, delay);

    public void Stop2DEffect(int id)
    {
        if (!playing.Remove(id, out var source))
            return;

        Tweens.Kill(source);
        source.Stop();
    }

    public void StopAll2DEffect() => playing.Keys.ToList().ForEach(Stop2DEffect);

    public bool Is2DEffectPlaying(int id) => playing.TryGetValue(id, out var source) && source.IsPlaying;

    public SoundSource? GetAudioSource(int id) => playing.GetValueOrDefault(id);

    /// <summary>Music that plays already goes on.</summary>
    public void PlayBackground(string resName, float volume = 1, string ext = ".wav")
    {
        if (background == null)
            background = Add("Master/BGM");
        if (background.IsPlaying && resName == music)
            return;

        music = resName;
        (background.Clip, background.Loop, background.Volume, background.Mute) = (ResourceLoad.LoadAudioClip(resName, ext), true, volume, IsBackgroundMute);
        background.Play();
    }

    public void StopBackground()
    {
        if (background != null)
            background.Stop();
        music = "";
    }

    protected override void OnUpdate() => ForgetFinished();

    private void ForgetFinished()
    {
        foreach (var (id, source) in playing)
            if (!source.IsPlaying && !Tweens.IsRunning(source))
                playing.Remove(id);
    }

    private SoundSource Add(string group)
    {
        var source = Scene.Create("Sound", Object).Add<SoundSource>();
        (source.PlaysOnEnable, source.Group) = (false, Assets.Get<SoundMixer>(Mixer).FindGroups(group)[0]);
        return source;
    }
}
