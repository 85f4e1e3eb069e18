/*
 * Links buttons and sliders to the music and shows how far the piece has come. Begin starts piece
 * 1 once the assets are ready; from then on OnUpdate reads what plays from MusicController, so the
 * display is right whoever changed the music.
 */
using Engine;
using War.Base;
using War.Script;

namespace Showcase.Sound;

/// <summary>Tells what music plays, and changes it.</summary>
public sealed class MusicBox : Component
{
    public List<string> Names = [];
    public Text Title = null!;

    /// <summary>How much of the piece has been heard.</summary>
    public UiRect Heard = null!;

    public Text Clock = null!;

    public void PlayMusic(int id) => MusicController.SetBackgroundMusic(id, auto: true, loop: true, null);

    public void PlayVoice(int id) => MusicController.PlayHeroAudio(id);

    /// <summary>Wind or fire, or neither if it is on already.</summary>
    public void SwitchAmbience(int id)
    {
        if (MusicController.recordeBGSID == id)
            MusicController.StopBGSAudio();
        else
            MusicController.PlayBGSAudio(id);
    }

    public void SetButtons(float volume) => SoundEngine.SetVolume(1, ToDecibels(volume));

    public void SetEffects(float volume) => SoundEngine.SetVolume(2, ToDecibels(volume));

    public void SetMusic(float volume) => SoundEngine.SetVolume(3, ToDecibels(volume));

    protected override void OnStart() => StartRoutine(Begin());

    protected override void OnUpdate()
    {
        var source = MusicController.AS;
        // Without a clip, the last title and time stay.
        if (source == null || source.Clip == null)
            return;

        // Pieces are numbered from 1, so Names needs an entry for each that may play.
        Title.Content = Names[MusicController.PlayingID - 1];
        Heard.AnchorMax = Heard.AnchorMax with { X = source.Time / source.Clip.Length };
        // At 75.4 s it shows 1:15.
        Clock.Content = $"{(int)source.Time / 60}:{(int)source.Time % 60:00}";
    }

    /// <summary>
    /// 1 gives 0 dB, a half about -6. The lower limit turns 0 into -80, as its logarithm would be
    /// minus infinity.
    /// </summary>
    private static float ToDecibels(float volume) => 20 * MathF.Log10(Math.Max(volume, 0.0001f));

    private IEnumerator<Wait> Begin()
    {
        yield return Wait.Until(static () => AssetLoader.IsReady);
        PlayMusic(1);
    }
}
