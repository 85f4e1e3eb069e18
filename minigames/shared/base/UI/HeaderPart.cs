using System.Numerics;
using Engine;

namespace Vesk.MiniGameBase;

/// <summary>
/// Marks what the client's header shows in place of its own: a text that a game's class writes about the level, or the button
/// by which its class starts over. They are seen in the header only.
/// </summary>
public sealed class HeaderPart : Component
{
    /// <summary>The one language that its text knows, such as "en". Who speaks another reads the header's own words.</summary>
    public string Language = "";

    internal bool IsUnderstood => Device.LanguageTag.StartsWith(Language, StringComparison.OrdinalIgnoreCase);

    protected override void OnCreate()
    {
        foreach (var graphic in Object.FindAll<Graphic>(In.AllChildren))
            graphic.Enabled = false;
    }
}

/// <summary>The client's header over a game: the level in the middle, "again" at the right.</summary>
public sealed class GameHeader : Component
{
    private const float Pause = 0.5f; // from one look for the game's own text to the next

    public Text Level = null!;

    private Text? own;
    private HeaderPart? part; // to which it belongs
    private float nextLook;

    /// <summary>What it says unless the game has words of its own.</summary>
    public string Usual { get; set; } = "";

    /// <summary>Presses the game's own button for a new start.</summary>
    /// <returns>False if it has none.</returns>
    public static bool PressAgain()
    {
        var (_, button) = FindPart<Button>();
        if (button == null)
            return false;

        Input.CancelTouches();
        button.Clicked.Raise();
        return true;
    }

    /// <summary>Swells "again", for a player who is stuck.</summary>
    public static void SwellAgain()
    {
        foreach (var header in Scene.FindAll<GameHeader>())
            header.Object.GetChild("Again").Transform.PunchScale(new Vector3(0.3f, 0.3f, 0), 1, swings: 3);
    }

    protected override void OnUpdate()
    {
        if (own == null && Time.RealNow >= nextLook)
        {
            (part, own) = FindPart<Text>();
            nextLook = Time.RealNow + Pause;
        }

        var words = own != null && own.Content.Length > 0 && part!.IsUnderstood ? own.Content : Usual;
        if (Level.Content != words)
            Level.Content = words;
    }

    private static (HeaderPart? Part, T? Found) FindPart<T>() where T : Component
    {
        foreach (var part in Scene.FindAll<HeaderPart>())
            if (part.Object.Find<T>(In.AllChildren) is var found && found != null)
                return (part, found);
        return default;
    }
}
