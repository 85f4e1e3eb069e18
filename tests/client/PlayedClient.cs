using System.Diagnostics;
using System.Numerics;
using Engine;
using MiniGames.Tests;

namespace Client.Tests;

/// <summary>The whole client, as a player has it after the first start, used by finger and keys.</summary>
internal sealed class PlayedClient : IDisposable
{
    private readonly PlayedGame play = new();
    private Window? window;

    /// <param name="first">The screen to wait for.</param>
    public PlayedClient(string first = "/Lobby", params string[] options)
    {
        Start.Open(Options.Read(["--content", Content.Packed, .. options])!);
        WaitFor(first);
    }

    public List<string> Errors => play.Errors;

    public void Dispose()
    {
        play.Dispose();
        window?.Dispose();
    }

    /// <summary>Films what is played, where FILM names a folder.</summary>
    public IDisposable? Film(string name) => MiniGames.Tests.Film.Begin(play, name, 0);

    /// <summary>Taps the middle of the screen.</summary>
    public void Tap()
    {
        play.Press(new Vector2(Screen.Width, Screen.Height) / 2);
        play.Release();
    }

    /// <summary>Draws a finger from point to point.</summary>
    public void Drag(Vector2[] points)
    {
        play.Press(points[0]);
        foreach (var point in points)
            play.MoveTo(point);
        play.Release();
    }

    public void Run(float seconds) => play.Run(seconds);

    public void RunFrames(int count = 1) => play.RunFrames(count);

    /// <summary>Switches music and sound off in the settings, or in the menu of what is played.</summary>
    public void Silence()
    {
        if (!Shows("/Menu"))
            play.Press(Key.Escape);
        WaitFor("/Menu");
        Tap("/Menu/Dialog/Rows/Music/Switch");
        Tap("/Menu/Dialog/Rows/Sound/Switch");
        play.Press(Key.Escape);
        Listen(1); // until the last sound has died away
    }

    /// <summary>Runs, and tells how loud the loudest moment was.</summary>
    public float Listen(float seconds) => play.Record(seconds).Max(MathF.Abs);

    /// <summary>Runs until there is an active object of that path, and it has come to rest.</summary>
    public void WaitFor(string path)
    {
        for (var frame = 0; Scene.Find(path) == null; frame++)
        {
            if (frame > 1200)
                throw new TimeoutException($"There is no \"{path}\" after 20 seconds. Errors: {string.Join('\n', Errors)}");
            play.RunFrames();
        }

        play.Run(0.5f);
    }

    /// <summary>Runs until others have done something, as servers.</summary>
    public void RunUntil(Func<bool> condition)
    {
        for (var clock = Stopwatch.StartNew(); !condition(); play.RunFrames())
            Assert.True(clock.Elapsed.TotalSeconds < 20, "It hasn't happened after 20 seconds.");
    }

    public void Tap(string path) => play.Tap(path);

    /// <summary>Where an object is seen.</summary>
    public Vector2 PointOf(string path) => play.PointOf(path);

    /// <summary>Taps what bears that text, and pushes the list up until it is seen.</summary>
    public void TapText(string words)
    {
        var place = (UiRect)Scene.FindAll<Text>().First(text => text.Content == words).Transform;
        while (Seen().Y < 100)
        {
            var (hold, before) = (new Vector2(Screen.Width, Screen.Height) / 2, Seen());
            play.Press(hold);
            play.MoveTo(hold + new Vector2(0, 40));
            play.MoveTo(hold + new Vector2(0, 400));
            play.Run(0.2f);
            play.Release();
            for (var last = before; Seen() != last; play.Run(0.1f)) // a touch would only stop the list
                last = Seen();
            Assert.True(Seen().Y > before.Y, $"\"{words}\" can't be reached.");
        }

        play.Press(Seen());
        play.Release();

        Vector2 Seen()
        {
            var seen = place.PointToWorld(new Vector3(place.Rect.Center, 0));
            return new Vector2(seen.X, seen.Y);
        }
    }

    /// <summary>Whether a finger that wants one button would also find the other.</summary>
    public bool IsUnder(string path, Button other) => Vector2.Distance(play.PointOf(path), play.PointOf(other.Object.Path)) < 80;

    public void Press(Key key) => play.Press(key);

    public static bool Shows(string path) => Scene.Find(path) != null;

    /// <summary>Every 64th pixel of what is seen.</summary>
    public byte[] Glance() => [.. Look().Pixels.Chunk(4).Where(static (_, i) => i % 64 == 0).SelectMany(static pixel => pixel)];

    /// <summary>Saves what is seen as out/pictures/client-NAME.png.</summary>
    public void Save(string name) => Content.SavePicture($"client-{name}.png", Look());

    /// <summary>Draws one frame only, since that takes long.</summary>
    private Texture Look()
    {
        play.Drawing = window ??= new Window("Client");
        Game.RunFrame(0);
        play.Drawing = null;
        return window.Capture();
    }
}
