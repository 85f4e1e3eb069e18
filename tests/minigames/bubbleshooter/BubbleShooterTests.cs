using System.Numerics;
using BubbleShooterEnter;
using Engine;
using Entry = BubbleShooterEnter.BubbleShooterEnter;

namespace MiniGames.Tests.BubbleShooter;

public sealed class BubbleShooterTests : GameTest
{
    public static IEnumerable<TheoryDataRow<int>> Levels => Enumerable.Range(1, 105).Select(level => new TheoryDataRow<int>(level));

    private static Vector2 Mouth
    {
        get
        {
            var place = Scene.Get<BubbleGame>().Mouth.LocalPosition;
            return new Vector2(place.X, place.Y);
        }
    }

    [Theory]
    [MemberData(nameof(Levels))]
    public void Every_level_can_be_won(int level)
    {
        using var game = Play<Entry>(level);
        var shots = Solver.Solve(new LevelMap(Entry.Instance.GetLevelMapText(level)), Mouth);
        Assert.NotNull(shots);
        foreach (var angle in shots)
        {
            Assert.Null(game.Won);
            Shoot(game, angle);
        }

        game.RunToEnd(5);
        Assert.Equal([0, true, 0], game.Results.Single());
        Assert.Empty(game.Errors);
    }

    /// <summary>Every gap in the dots, each corner and the end lie on the way that the bubble then takes.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-38)]
    [InlineData(71)]
    public void A_bubble_flies_as_it_was_shown_and_sticks_where_it_was_shown(float angle)
    {
        using var game = Play<Entry>(48);
        game.Press(PointAt(angle));
        game.RunFrames(2);
        var line = Scene.Get<AimLine>();
        var ghost = line.Ghost.Transform.LocalPosition;
        var dots = line.Object.Children.Where(dot => dot.Active && dot != line.Ghost.Object).Select(dot => dot.Transform.LocalPosition).ToList();
        Assert.True(dots.Count > 4);
        var before = Bubbles();
        game.Release();

        var bubble = Bubbles().Except(before).Single();
        var way = new List<Vector3>();
        for (var frame = 0; frame < 120 && (way.Count == 0 || way[^1] != ghost); frame++)
        {
            game.RunFrames();
            way.Add(bubble.Transform.LocalPosition);
        }

        Assert.Equal(ghost, way[^1]);
        Assert.All(dots, dot => Assert.Contains(way, place => Vector3.Distance(place, dot) < 0.2f));
    }

    [Fact]
    public void A_level_is_lost_with_the_last_bubble_and_can_be_tried_again()
    {
        using var game = Play<Entry>(22);
        for (var shot = 0; shot < 8; shot++)
            Shoot(game, 70);
        game.RunToEnd(5);
        Assert.Equal([0, false, 0], game.Results.Single());

        game.Game.Reset();
        game.RunFrames(2);
        var bubbles = Bubbles().Count;
        game.Press(PointAt(20));
        game.MoveTo(PlayedLevel.PointOf(Scene.Get<Puffer>().Transform.Position)); // changes his mind
        game.Release();
        game.Run(1);
        Assert.Equal((bubbles, "8"), (Bubbles().Count, Scene.Get<BubbleGame>().Shots.Content));
        Assert.Empty(game.Errors);
    }

    /// <summary>A bubble sticks in the cell with the question mark.</summary>
    [Theory]
    [InlineData('a', "a a ? b/ b . . b", ". . . b/ . . . b")] // three burst, and what hung on them falls
    [InlineData('a', "a b ? a/ . . . .", "a b a a/ . . . .")] // two stay
    [InlineData('a', "a A ? #/ c . # .", ". . . #/ . . # .")] // stones only fall
    [InlineData('a', "a a ? 1/ . . . b", ". . . a/ . . . b")] // ice melts
    [InlineData('a', "1 a ? b/ . . . .", "1 a a b/ . . . .")] // and doesn't count before
    [InlineData('a', "a a ? */ . . b *", ". . . ./ . . . .")] // an urchin takes what is around it, and the next urchin
    [InlineData('a', "b ? c */ . . . .", "b a c */ . . . .")] // it has to be touched by a burst
    public void A_bubble_does_what_it_should(char color, string board, string after)
    {
        var goal = board.Replace("/", "", StringComparison.Ordinal).Split(' ').ToList().IndexOf("?");
        var map = new LevelMap($"1 a\n{board.Replace('?', '.').Replace('/', '\n')}");
        map.Board.Land(goal, color, new Outcome());
        var rows = Enumerable.Range(0, 2).Select(row => string.Join(' ', Enumerable.Range(0, 4).Select(column => map.Board[Board.CellAt(row, column)])));
        Assert.Equal(after, string.Join("/ ", rows));
        Assert.Equal(after.Count(char.IsAsciiLetterUpper), map.Board.Guests);
    }

    [Fact]
    public void A_quiet_board_allocates_nothing()
    {
        using var game = Play<Entry>(48);
        game.Run(2);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    private static List<Bubble> Bubbles() => Scene.FindAll<Bubble>().FindAll(bubble => bubble.Object.Name.StartsWith("Bubble", StringComparison.Ordinal));

    private static Vector2 PointAt(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return PlayedLevel.PointOf(Scene.Get<BubbleGame>().Transform.PointToWorld(new Vector3(Mouth + (new Vector2(sin, cos) * 3), 0)));
    }

    /// <summary>Aims with the finger, lets go, and waits until the bubble has landed.</summary>
    private static void Shoot(PlayedLevel game, float angle)
    {
        game.Press(PointAt(angle));
        game.RunFrames(2);
        game.Release();
        for (var frame = 0; frame < 120 && !Scene.Get<BubbleGame>().Loaded.Object.Active; frame++)
            game.RunFrames();
    }
}
