using System.Numerics;
using Engine;

namespace Vesk.MiniGameBase;

/// <summary>
/// Marks what the client's header has for all games, where a game's class needs its own: the text with the level's number, which
/// nobody sees then, or the button that starts over, which the header presses.
/// </summary>
public sealed class HeaderPart : Component
{
    protected override void OnCreate()
    {
        foreach (var graphic in Object.FindAll<Graphic>(In.AllChildren))
            graphic.Enabled = false;
    }
}

/// <summary>The client's header over a game: the level in the middle, "again" at the right.</summary>
public sealed class GameHeader : Component
{
    /// <summary>Presses the game's own button for a new start.</summary>
    /// <returns>False if it has none.</returns>
    public static bool PressAgain()
    {
        foreach (var part in Scene.FindAll<HeaderPart>())
        {
            var button = part.Find<Button>(In.AllChildren);
            if (button == null)
                continue;

            Input.CancelTouches();
            button.Clicked.Raise();
            return true;
        }

        return false;
    }

    /// <summary>Swells "again", for a player who is stuck.</summary>
    public static void SwellAgain()
    {
        foreach (var header in Scene.FindAll<GameHeader>())
            header.Object.GetChild("Again").Transform.PunchScale(new Vector3(0.3f, 0.3f, 0), 1, swings: 3);
    }
}
