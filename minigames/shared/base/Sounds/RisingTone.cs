using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Plays a sound a little higher with each time in a row, up to the highest pitch.</summary>
/// <param name="seriesPause">After so many seconds it begins anew.</param>
/// <param name="shortestPause">From one to the next, since many at once would be a noise.</param>
public sealed class RisingTone(float step, float highest, float seriesPause, float shortestPause = 0.1f)
{
    private readonly Cooldown cooldown = new();

    public void Play(SoundSource source, SoundClip? clip)
    {
        var pause = cooldown.Passed;
        if (!cooldown.TryStart(shortestPause))
            return;

        source.Pitch = pause > seriesPause ? 1 : Math.Min(source.Pitch + step, highest);
        source.PlayOneShot(clip);
    }
}
