using Engine;

namespace Vesk.MiniGameBase;

/// <summary>How long the player has touched nothing, for help that comes to those who are stuck.</summary>
public sealed class Rest
{
    private float before; // the last frame

    public float Seconds { get; private set; }

    /// <summary>Goes on by a frame.</summary>
    public float Count()
    {
        before = Seconds;
        return Seconds = Input.AllTouches.Count > 0 ? 0 : Seconds + Time.Step;
    }

    /// <summary>Whether it has become longer than that in this frame: what happens then happens once in each rest.</summary>
    public bool HasJustPassed(float seconds) => before <= seconds && Seconds > seconds;

    public void Restart() => Seconds = 0;
}
