using System.Numerics;
using Engine;
using Vesk.HandRunner;

namespace MiniGames.Tests.SlapRunner;

public sealed class SlapRunnerTests
{
    private const float Ahead = 9; // how far he looks
    private const float Arm = 2; // as far as he reaches for a hand

    [Theory]
    [Levels(1, 10)]
    public void Who_looks_ahead_is_strong_enough(int level)
    {
        using var game = new PlayedLevel("slaprunner", level).Load();
        var begun = Time.Now;
        game.Save("start");
        var runner = Scene.Get<PlayerAniCtrl>().Transform;
        var finger = new Vector2(360, 300);
        game.Press(finger);
        for (var frame = 0; frame < 60 * 40 && game.Won == null; frame++)
        {
            var way = (FindBestPlace(runner.Position, begun) - runner.Position.X) * 40;
            finger.X = Math.Clamp(finger.X + Math.Clamp(way, -25, 25), 0, 720);
            if (finger.X is 0 or 720)
            {
                game.Release();
                finger.X = 360;
                game.Press(finger);
            }

            game.MoveTo(finger);
            if (frame == 60 * 6)
                game.Save("middle");
        }

        game.Run(0.6f);
        game.Save("end");
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    /// <param name="aside">How far he is drawn at first, in pixels.</param>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, -200)]
    [InlineData(3, 0)]
    [InlineData(4, -200)]
    [InlineData(5, 0)]
    public void Who_runs_straight_ahead_loses(int level, int aside)
    {
        using var game = new PlayedLevel("slaprunner", level).Load();
        game.Draw(new(360, 300), new(360 + aside, 300));
        game.RunToEnd(40);
        game.Run(0.8f);
        game.Save("lost");
        Assert.False(game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_count_of_claps_goes_before_it_hides_anybody()
    {
        using var game = new PlayedLevel("slaprunner", 1).Load();
        var count = Scene.Find("Screen")!.FindChild("Count")!;
        game.Press(new(300, 300));
        game.MoveTo(new(500, 300));
        for (var frame = 0; frame < 300 && !count.Active; frame++)
            game.RunFrames();
        Assert.True(count.Active);
        game.Run(0.9f);
        Assert.False(count.Active);
    }

    /// <summary>Of a few places across the road, the one with most hands and without a policeman or a roller; the nearest of these.</summary>
    private static float FindBestPlace(Vector3 runner, float begun)
    {
        var people = Scene.FindAll<PersonTypeData>().FindAll(person => person.personType is PersonType.Man or PersonType.PoliceMan && IsAhead(person, 0.3f));
        var rollers = Scene.FindAll<BladeRoadMove>().FindAll(roller => IsAhead(roller, -0.8f));
        var next = people.Select(static person => person.Transform.Position.Z).Concat(rollers.Select(static roller => roller.Transform.Position.Z)).DefaultIfEmpty().Min();
        return Enumerable.Range(-9, 19).Select(static step => step * 0.2f).MaxBy(Judge);

        bool IsAhead(Component thing, float from) => thing.Transform.Position.Z - runner.Z is var way && way > from && way < Ahead;

        float Judge(float x)
        {
            var worth = -0.05f * Math.Abs(x - runner.X);
            foreach (var person in people)
            {
                if (person.Transform.Position.Z > next + 0.5f)
                    continue;
                var way = Math.Abs(person.Transform.Position.X - x);
                worth += person.personType == PersonType.Man ? (way < Arm ? 1 : 0) : way < 1.05f ? -5 : 0;
            }

            foreach (var roller in rollers)
                if (roller.Transform.Position.Z <= next + 0.5f && Math.Abs(PlaceOf(roller, Time.Now - begun + ((roller.Transform.Position.Z - runner.Z) / 5)) - x) is var way && way < 1.5f)
                    worth -= 10 - way;
            return worth;
        }
    }

    /// <summary>Where a roller is at a time of the level: it goes back and forth, as fast each way.</summary>
    private static float PlaceOf(BladeRoadMove roller, float time)
    {
        var end = roller.EndPosiotn;
        var phase = time / roller.frequency;
        if (phase < 1)
            return end * phase;

        var part = (phase - 1) % 2;
        return part < 1 ? end - (2 * end * part) : (2 * end * (part - 1)) - end;
    }
}
