using BraskG;
using Engine;

namespace RezaVuRorYVEX;

/// <summary>The root of a level.</summary>
public sealed class SaveBraskLevel : BraskLevel<BraskGame>
{
    private const float Blink = 0.3f;

    /// <summary>Where a line could be. It blinks.</summary>
    public SceneObject? guide;

    /// <summary>Shows how to draw it.</summary>
    public SceneObject? Hand;

    private Routine? blinking;

    public void StartGuide()
    {
        if (guide == null)
            return;

        if (Hand != null)
            Hand.Active = true;
        blinking = StartRoutine(BlinkOn(guide));
    }

    public void EndGuide()
    {
        if (guide == null)
            return;

        blinking?.Stop();
        guide.Active = false;
        if (Hand != null)
            Hand.Active = false;
    }

    private static IEnumerator<Wait> BlinkOn(SceneObject guide)
    {
        while (true)
        {
            guide.Active = !guide.Active;
            yield return Wait.Seconds(Blink);
        }
    }
}
