using System.Numerics;
using Engine;

namespace MiniGames.Tests.Every;

/// <summary>
/// The hand never lies: who does exactly what it shows, and nothing else, gets on. Here it is followed in each game's first level;
/// with LEVELS=all, in all.
/// </summary>
public sealed class HandTests
{
    private const float Patience = 20; // for the hand to come (back)
    private const float Limit = 300;
    private const float LongestGesture = 6;
    private const int Held = 90; // frames at one place: longer than for a tap
    private const float Seen = 0.3f; // of its color
    private const float Jump = 60;
    private const int MostTries = 4; // of the same gesture

    private static readonly Vector2 fingertip = new(0.3f, 0.8f); // in its picture

    /// <summary>Where a tap begins the level, before there is a hand.</summary>
    private static readonly Dictionary<string, Vector2> starts = new() { ["roperescue"] = new(360, 200), ["shapepuncher"] = new(360, 190) };

    /// <summary>There it shows the beginning, and the player does the rest.</summary>
    private static readonly string[] beginners =
    [
        "ballmaze", "blobarena", "bubbleshooter", "diva", "duzhuta", "holeboss", "platescrews", "rubberclimber", "tamvolot",
        "trampolinerace", "veskextremehole", "wexoshadowtrick", "yvexvizidiva",
    ];

    /// <summary>There a raised hand points at a button; the last three are the tests' own games.</summary>
    private static readonly string[] handless = ["yvexvizidiva", "ballkicker", "lanterns", "sample"];

    /// <summary>There it shows how to steer, and who then lets go loses.</summary>
    private static readonly string[] steered = ["blobarena", "fendrjujijuren", "holeboss", "levelrunner", "towermerge", "trampolinerace", "veskextremehole", "wheelscribble"];

    public static IEnumerable<TheoryDataRow<string, int>> Levels =>
        from game in EveryGameTests.Games
        from level in Enumerable.Range(1, LevelsAttribute.AreAllWanted ? Content.CardOf(game).Levels : 1)
        select new TheoryDataRow<string, int>(game, level);

    [Theory]
    [MemberData(nameof(Levels))]
    public void Who_follows_the_hand_gets_on(string game, int level)
    {
        using var played = new PlayedLevel(game, level).Load();
        if (starts.TryGetValue(game, out var place))
        {
            played.Run(3);
            played.Tap(place);
        }

        var start = Time.Now;
        var gestures = new List<List<Vector2>>();
        while (Time.Now - start < Limit && Watch(played) is { Count: > 0 } gesture)
        {
            gestures.Add(gesture);
            Assert.False(gestures.Count > MostTries && gestures.TakeLast(MostTries + 1).All(other => IsSame(other, gesture)), $"It shows what does nothing: {gesture[0]:0} to {gesture[^1]:0}");
            Follow(played, gesture);
        }

        played.RunToEnd(30);
        Assert.Empty(played.Errors);
        if (gestures.Count == 0)
        {
            Assert.True(level > 1 || handless.Contains(game), "Nothing shows how to begin.");
            return;
        }

        if (level == 1 && !beginners.Contains(game))
            Assert.True(played.Won);
        else if (!steered.Contains(game))
            Assert.NotEqual(false, played.Won);
    }

    private static bool IsSame(List<Vector2> one, List<Vector2> other) => Vector2.Distance(one[0], other[0]) < 3 && Vector2.Distance(one[^1], other[^1]) < 3;

    /// <summary>Looks on while the hand does something once, from its beginning.</summary>
    private static List<Vector2> Watch(PlayedLevel played)
    {
        if (FindTip() != null)
            Record(played);
        for (var frame = 0; frame < Patience * 60 && FindTip() == null && played.Won == null; frame++)
            played.RunFrames();
        return Record(played);
    }

    /// <returns>Where the tip is in each frame, until it lifts, begins anew or clearly stays; nothing, if the level ends meanwhile.</returns>
    private static List<Vector2> Record(PlayedLevel played)
    {
        var points = new List<Vector2>();
        for (; points.Count < LongestGesture * 60 && !IsHeld(points) && FindTip() is { } tip && (points.Count == 0 || Vector2.Distance(points[^1], tip) < Jump); played.RunFrames())
            points.Add(tip);
        return played.Won == null ? points : [];
    }

    private static void Follow(PlayedLevel played, List<Vector2> gesture)
    {
        played.Press(gesture[0]);
        foreach (var point in gesture)
            played.MoveTo(point);
        for (var i = 0; i < 60 * 60 && IsHeld(gesture) && played.Won == null; i++)
            played.RunFrames();
        played.Release();
    }

    /// <summary>Whether the hand stays down at its place, for so long that nobody takes it for a tap.</summary>
    private static bool IsHeld(List<Vector2> gesture) => gesture.Count > Held && Vector2.Distance(gesture[^Held], gesture[^1]) < 2;

    /// <summary>Where the tip of its finger is seen, while that is down.</summary>
    private static Vector2? FindTip()
    {
        var pressing = Assets.Get<Sprite>("common/ui/hand-press.sprite");
        foreach (var image in Scene.FindAll<Image>())
            if (image.Enabled && image.Sprite == pressing && image.Color.A > Seen)
            {
                var rect = (UiRect)image.Transform;
                return See(rect.PointToWorld(new Vector3(rect.Rect.Min + (fingertip * rect.Rect.Size), 0)), image.Object.Get<Canvas>(In.Parents).EventCamera);
            }

        foreach (var picture in Scene.FindAll<SpriteRenderer>())
            if (picture.Enabled && picture.Sprite == pressing && picture.Color.A > Seen)
            {
                var bounds = picture.Bounds;
                return See(Vector3.Lerp(bounds.Min, bounds.Max, 0.5f) + (new Vector3(fingertip - new Vector2(0.5f), 0) * (bounds.Max - bounds.Min)), Camera.Main);
            }

        return null;
    }

    private static Vector2 See(Vector3 place, Camera? camera)
    {
        var seen = camera != null ? camera.WorldToScreen(place) : place;
        return new Vector2(seen.X, seen.Y);
    }
}
