using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Plays a sound a little higher with each time in a row, up to the highest pitch.</summary>
/// <param name="seriesPause">After so many seconds it begins anew.</param>
public sealed class RisingTone(float step, float highest, float seriesPause)
{
    private const float ShortestPause = 0.1f; // many at once would be a noise

    private float last;

    public void Play(SoundSource source, SoundClip? clip)
    {
        var pause = Time.Now - last;
        if (pause < ShortestPause)
            return;

        last = Time.Now;
        source.Pitch = pause > seriesPause ? 1 : Math.Min(source.Pitch + step, highest);
        source.PlayOneShot(clip);
    }
}
