using Engine;

namespace Vesk.MiniGameBase;

/// <summary>How long the player has touched nothing, for help that comes to those who are stuck.</summary>
public sealed class Rest
{
    public float Seconds { get; private set; }

    /// <summary>Goes on by a frame.</summary>
    public float Count() => Seconds = Input.AllTouches.Count > 0 ? 0 : Seconds + Time.Step;

    public void Restart() => Seconds = 0;
}
