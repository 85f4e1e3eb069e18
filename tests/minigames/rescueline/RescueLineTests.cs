using System.Numerics;
using Engine;
using Vesk.SaveHuman;

namespace MiniGames.Tests.RescueLine;

public sealed class RescueLineTests
{
    /// <summary>Each level with a line that saves him: its points in the world.</summary>
    public static TheoryData<int, string> Lines => new()
    {
        { 1, "-1.3,-2.5 -1.2,-1.4 -0.7,-0.7 0,-0.5 0.7,-0.7 1.2,-1.4 1.3,-2.5" },
        { 2, "-0.7,-1.6 -0.5,-1.1 0,-1 0.5,-1.1 0.7,-1.6" },
        { 3, "-1.4,-0.75 1.4,-0.75" },
        { 4, "-0.8,-2.4 -0.75,-1.5 -0.4,-1 0.4,-1 0.75,-1.5 0.8,-2.4" },
        { 5, "0.95,-2.5 0.95,-1.2" },
        { 6, "-0.8,-2.5 -0.75,-1.5 -0.4,-1 0.4,-1 0.75,-1.5 0.8,-2.5" },
        { 7, "1.25,-0.55 -1.25,-0.8" },
        { 8, "-0.85,-1.05 -0.3,-0.8 0.4,-0.9 0.8,-1.5 0.9,-2.45" },
        { 9, "-1.2,-2.3 -1.2,-0.4 0.8,-0.4" },
        { 10, "-0.8,-2.5 -0.75,-1.5 -0.4,-1 0.4,-1 0.75,-1.5 0.8,-2.5" },
    };

    [Theory]
    [MemberData(nameof(Lines))]
    public void A_good_line_saves_him(int level, string line)
    {
        using var game = Play(level, line);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    /// <summary>A line beside him helps nobody.</summary>
    [Theory]
    [Levels(1, 10)]
    public void A_scribble_does_not(int level)
    {
        using var game = Play(level, "-2,1 -2.4,1.4 -2,1.8");
        Assert.False(game.Won);
        var line = Assert.Single(Scene.FindAll<LineA_SaveHuman>());
        Assert.True(line.lineRenderer.Bounds.Max.Y < 1.8f, "It has fallen, but is seen where it was drawn.");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_quick_finger_has_no_more_ink()
    {
        using var game = new PlayedLevel("rescueline", 2).Load();
        var points = PointsOf("-1.5,0 -0.5,0 2.5,0");
        game.Press(points[0]);
        game.MoveTo(points[1]);
        game.MoveTo(points[2]);
        game.RunFrames();
        game.Release();
        var line = Scene.Get<LineA_SaveHuman>().points;
        Assert.Equal(2.3f, Vector2.Distance(line[0], line[^1]), 0.01f);
    }

    [Fact]
    public void A_pause_gives_mites_no_push()
    {
        using var game = new PlayedLevel("rescueline", 6).Load();
        game.Draw(PointsOf("-2,1 -2.4,1.4 -2,1.8"));
        game.Run(1.2f);
        var mites = Scene.FindAll<Body2D>().FindAll(static body => body.Object.Name.StartsWith("Mite"));
        var before = mites.ConvertAll(static mite => mite.Velocity);
        game.Game.Pause();
        Time.Scale = 0;
        game.Run(1);
        Time.Scale = 1;
        game.Game.Resume();
        game.RunFrames(3);
        Assert.NotEmpty(mites);
        Assert.All(mites.Zip(before), static mite => Assert.True(Vector2.Distance(mite.First.Velocity, mite.Second) < 1));
    }

    /// <summary>Where a hydrant stands, the finger aims its water at the lava: from each time on at another place.</summary>
    [Theory]
    [InlineData(11, "", "0 -1.05,-0.1")]
    [InlineData(12, "0.9,-2.5 0.8,-1.4 0.5,-0.9", "0 -1.05,-0.1")]
    [InlineData(13, "", "0 -1.05,-0.1 3.2 0.9,-1.5")]
    public void Water_turns_lava_into_steam(int level, string line, string aims)
    {
        using var game = new PlayedLevel("rescueline", level).Load();
        game.Run(0.5f);
        game.Save("start");
        if (line.Length > 0)
            game.Draw(PointsOf(line));
        var aim = aims.Split(' ');
        var begun = Time.Now;
        game.Press(PointsOf(aim[1])[0]);
        for (var i = 0; i < aim.Length; i += 2)
        {
            game.Run(Math.Max(0, float.Parse(aim[i]) - Time.Now + begun));
            game.MoveTo(PointsOf(aim[i + 1])[0]);
            game.Run(1.4f);
            game.Save("water-" + i);
        }

        game.RunToEnd(10);
        game.Release();
        game.Run(0.8f);
        game.Save(game.Won == true ? "won" : "lost");
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_storm_does_not_begin_when_a_button_is_pressed()
    {
        using var game = new PlayedLevel("rescueline", 11).Load();
        var header = Scene.Create("Header");
        header.Add<GraphicRaycaster>();
        Scene.Create("Pause", header).Add<Image>();
        game.RunFrames();
        game.Tap("Header/Pause");
        Assert.False(Scene.Find("Space(Clone)")!.FindChild("Rocket")!.Active);
        game.Tap(new Vector2(100, 900));
        Assert.True(Scene.Find("Space(Clone)")!.FindChild("Rocket")!.Active);
    }

    [Theory]
    [InlineData(11, "", "2,2")]
    [InlineData(12, "0.9,-2.5 0.8,-1.4 0.5,-0.9", "2,2")]
    [InlineData(13, "", "-1.05,-0.1")] // where it helps at first
    [InlineData(13, "", "0,-1.8")] // at him
    public void Who_sprays_elsewhere_wakes_him(int level, string line, string aim)
    {
        using var game = new PlayedLevel("rescueline", level).Load();
        if (line.Length > 0)
            game.Draw(PointsOf(line));
        game.Press(PointsOf(aim)[0]);
        game.RunToEnd(10);
        Assert.False(game.Won);
        Assert.Empty(game.Errors);
    }

    private static Vector2[] PointsOf(string line) =>
        [.. line.Split(' ').Select(point => point.Split(',').Select(float.Parse).ToArray()).Select(point => PlayedLevel.PointOf(new Vector3(point[0], point[1], 0)))];

    private static PlayedLevel Play(int level, string line)
    {
        var game = new PlayedLevel("rescueline", level).Load();
        game.Run(0.5f);
        game.Save("start");
        game.Draw(PointsOf(line));
        game.Run(1.5f);
        game.Save("storm");
        game.RunToEnd(10);
        game.Run(0.8f);
        game.Save(game.Won == true ? "won" : "lost");
        return game;
    }
}
