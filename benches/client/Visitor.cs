using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Engine;
using War.Script;

namespace Client.Bench;

/// <summary>Plays inside the client, as a finger would, and prints how long it waits.</summary>
public sealed class Visitor : Component
{
    private const float DoubleClick = 0.35f; // so long, the levels take a tap for the second one on the game's card
    private const float Moment = 0.1f;

    private static readonly PointerEvent finger = new();
    private static readonly List<RaycastHit> hits = [];

    protected override void OnStart() => StartRoutine(Visit());

    private static IEnumerator<Wait> Visit()
    {
        while (!Hears("Lobby"))
            yield return Wait.EndOfFrame;
        Tell("start", long.Parse(Environment.GetEnvironmentVariable("BEGUN")!));

        foreach (var game in Environment.GetEnvironmentVariable("VISITED")!.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            foreach (var time in (string[])["first", "again"])
            {
                LuaEnvironment.LuaState!.Run($"require('screens').open('levels', require('games').find('{game}'))");
                yield return Wait.RealSeconds(DoubleClick);
                while (Pointers.Selected == null) // the next level
                    yield return Wait.Frame;

                var begun = Tap(Pointers.Selected);
                while (!HearsGame())
                    yield return Wait.EndOfFrame;
                Tell($"{time} {game}", begun);
                yield return Wait.RealSeconds(Moment);

                Input.Post(new InputEvent(InputKind.KeyDown, default, Key: Key.Escape));
                Input.Post(new InputEvent(InputKind.KeyUp, default, Key: Key.Escape));
                while (!Hears("Menu"))
                    yield return Wait.EndOfFrame;

                begun = Tap(Scene.Find("/Menu/Dialog/Buttons/Home")!);
                while (!Hears("Lobby"))
                    yield return Wait.EndOfFrame;
                Tell($"back {game}", begun);
                yield return Wait.RealSeconds(Moment);
            }
        Game.Quit();
    }

    /// <returns>When.</returns>
    private static long Tap(SceneObject target)
    {
        var place = (UiRect)target.Transform;
        var center = place.PointToWorld(new Vector3(place.Rect.Center, 0));
        Input.Post(new InputEvent(InputKind.Down, new Vector2(center.X, center.Y)));
        Input.Post(new InputEvent(InputKind.Up, new Vector2(center.X, center.Y)));
        return Stopwatch.GetTimestamp();
    }

    /// <summary>Whether a press in the middle would reach that screen.</summary>
    private static bool Hears(string screen) => FindTouched() == screen;

    /// <summary>Until the level is there, its cover takes all presses.</summary>
    private static bool HearsGame() => Scene.Find("/Playing") != null && FindTouched() is not ("Playing" or "Levels" or "Lobby");

    /// <summary>The name of the screen in whose middle a press would arrive; null if it would go to the world.</summary>
    private static string? FindTouched()
    {
        finger.Position = new Vector2(Screen.Width, Screen.Height) / 2;
        Pointers.RaycastAll(finger, hits);
        return hits.Count > 0 ? hits[0].Object!.Path.Split('/')[1] : null;
    }

    private static void Tell(string what, long begun) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{what} {Stopwatch.GetElapsedTime(begun).TotalSeconds:F3}"));
}
