using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Plays the clips of a list, by number or name, on one source.</summary>
public sealed class AudioPlayer : Component
{
    public SoundSource? audoiSource;
    public List<SoundClip> clipList = [];

    /// <summary>Makes sure that there is a source.</summary>
    public void Check()
    {
        if (audoiSource == null)
            audoiSource = Object.Find<SoundSource>();
        if (audoiSource == null)
            (audoiSource = Add<SoundSource>()).Group = MixerGroups.Effects;
    }

    public SoundClip? GetClipByIndex(int index)
    {
        Check();
        return Choice.ByIndex(clipList, index);
    }

    public SoundClip? GetClipByName(string name)
    {
        Check();
        return Choice.ByName(clipList, name, "Audio");
    }

    public void SwitchByIndex(int index) => Switch(GetClipByIndex(index), plays: false);

    public void SwitchByName(string name) => Switch(GetClipByName(name), plays: false);

    public void PlayOneShotByIndex(int index) => PlayOneShot(GetClipByIndex(index));

    public void PlayOneShotByName(string name) => PlayOneShot(GetClipByName(name));

    public void PlayByIndex(int index) => Switch(GetClipByIndex(index), plays: true);

    public void PlayByName(string name) => Switch(GetClipByName(name), plays: true);

    public void Stop()
    {
        if (audoiSource != null)
            audoiSource.Stop();
    }

    private void Switch(SoundClip? clip, bool plays)
    {
        if (clip == null)
            return;

        audoiSource!.Clip = clip;
        if (plays)
            audoiSource.Play();
    }

    private void PlayOneShot(SoundClip? clip) => audoiSource!.PlayOneShot(clip);
}
