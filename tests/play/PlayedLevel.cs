using System.Numerics;
using Engine;
using Vesk;
using Vesk.MiniGameBase;
using War.Script;

namespace MiniGames.Tests;

/// <summary>A level played by finger. Paths are those of scene objects, points are pixels of the screen, 720 × 1280 from the lower left.</summary>
public sealed class PlayedLevel : IDisposable
{
    private static readonly HashSet<string> playedAgain = [];

    private readonly PlayedGame play = new();
    private readonly GameCard card;
    private readonly GameHost host;
    private readonly string folder;
    private readonly string name;
    private readonly int level;
    private readonly Film? film;
    private Window? window;

    /// <param name="game">The name of its folder in "casualgame".</param>
    /// <param name="opens">Else the test calls <see cref="Open"/>.</param>
    public PlayedLevel(string game, int level, bool opens = true, bool isFilmed = true)
    {
        Assets.Folder = Content.Packed;
        name = $"{game}-{level}";
        (folder, this.level) = (game, level);
        card = GameCard.Get(game);
        if (card.Script.Length > 0)
            LuaEnvironment.LuaState!.Loaders.Add(Content.FindScript);
        Game = card.FindEntry();
        host = new GameHost(Game);
        film = isFilmed && opens ? Film.Begin(play, game, level) : null;
        if (opens)
            Open();
    }

    public IFGame Game { get; }

    /// <summary>Null until the level is decided.</summary>
    public bool? Won => host.Results.Count == 0 ? null : card.IsWin(host.Results[^1]);

    /// <summary>The values of each "Finish"; one for each level played.</summary>
    public List<object[]> Results => host.Results;

    public int Closes => host.Closes;

    /// <summary>The errors logged since the start.</summary>
    public List<string> Errors => play.Errors;

    public void Dispose()
    {
        try
        {
            if (Won == true && Game.State() == GAME_STATE.FINISH && film == null && playedAgain.Add(folder))
                PlayAgain();
        }
        finally
        {
            film?.Dispose();
            play.Dispose();
            window?.Dispose();
        }
    }

    public void Open() => host.Open(level);

    /// <summary>Runs until the level can be played.</summary>
    public PlayedLevel Load()
    {
        for (var frame = 0; Game.State() == GAME_STATE.LOADING; frame++)
        {
            if (frame > 600)
                throw new TimeoutException($"{name} is still loading after ten seconds.");
            play.RunFrames();
        }

        play.RunFrames(2); // so that everything has started, and has been laid out
        return this;
    }

    public void Run(float seconds) => play.Run(seconds);

    public void RunFrames(int count = 1) => play.RunFrames(count);

    public long BytesOfFrames(int count) => play.BytesOfFrames(count);

    /// <summary>Runs until the level is decided, or for so many seconds.</summary>
    public void RunToEnd(float seconds)
    {
        for (var frame = 0; frame < seconds * 60 && Won == null; frame++)
            play.RunFrames();
    }

    public void Tap(string path) => play.Tap(path);

    public void Tap(Vector2 point)
    {
        play.Press(point);
        play.Release();
    }

    /// <summary>Taps with a second finger.</summary>
    public void TapBeside(Vector2 point)
    {
        Input.Post(new InputEvent(InputKind.Down, point, Finger: 1));
        Input.Post(new InputEvent(InputKind.Up, point, Finger: 1));
        play.RunFrames(2);
    }

    public void Drag(string from, string to) => play.Drag(from, to);

    /// <summary>Draws a line through points, at the speed of a calm finger.</summary>
    public void Draw(params ReadOnlySpan<Vector2> points)
    {
        const float step = 20;
        play.Press(points[0]);
        for (var i = 1; i < points.Length; i++)
        {
            var steps = MathF.Max(1, MathF.Ceiling(Vector2.Distance(points[i - 1], points[i]) / step));
            for (var part = 1; part <= steps; part++)
                play.MoveTo(Vector2.Lerp(points[i - 1], points[i], part / steps));
        }

        play.Release();
    }

    public void Press(Vector2 point) => play.Press(point);

    public void MoveTo(Vector2 point) => play.MoveTo(point);

    public void Release() => play.Release();

    /// <summary>Where an object is seen.</summary>
    public Vector2 PointOf(string path) => play.PointOf(path);

    /// <summary>Where a point of the world is seen.</summary>
    public static Vector2 PointOf(Vector3 world)
    {
        var seen = Camera.Main!.WorldToScreen(world);
        return new Vector2(seen.X, seen.Y);
    }

    /// <summary>Saves the moment as out/pictures/GAME-LEVEL-NAME.png, to be looked at. A film shows it anyway, and has the only window.</summary>
    public void Save(string moment)
    {
        if (film != null)
            return;

        play.Drawing = window ??= new Window(name);
        Engine.Game.RunFrame(0);
        Content.SavePicture($"{name}-{moment}.png", window.Capture());
        play.Drawing = null; // the frames until the next picture take no time
    }

    /// <summary>The first level that the tests of a game win can be played again: then it is like one that has just been opened, and ends again.</summary>
    private void PlayAgain()
    {
        Run(2); // the result is shown
        Begin(Game.Reset);
        Results.Clear();
        Game.Fail();
        Assert.False(Won);
        var again = Begin(Game.Reset);
        Game.Close();
        var opened = Begin(Open);
        if (folder != "blobarena") // there chance decides how many there are
            Assert.Empty(Traces.Compare(opened, again));

        List<string> Begin(Action begin)
        {
            Chance.State = 0;
            begin();
            Load().Run(1);
            Assert.Equal(GAME_STATE.PLAYING, Game.State());
            return Traces.Read();
        }
    }
}
