using System.Globalization;
using System.Numerics;
using Engine;
using YvexViziDiva;

namespace MiniGames.Tests.YvexViziDiva;

public sealed class DemonstrationTests : WormTest
{
    /// <summary>When a level has changed, its file in "demos" gets the frames that this test tells.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void The_shadow_shows_the_shortest_way(int level)
    {
        using var game = Play<YvexViziDivaEnter>(level);
        var shown = Scene.Get<ViziDivaBraskLevel>().copyDataSo!;
        var way = new Puzzle(Scene.Get<LevelMap>().Rows).Solve()!;

        var frames = new List<string> { Describe(Worm.partList.ConvertAll(Record)) };
        foreach (var letter in way)
        {
            Worm.canInput = true;
            Worm.Move(Puzzle.Directions.Single(direction => direction.Letter == letter).Direction);
            game.Run(seconds: frames.Count < way.Length ? 0.7f : 0.2f);
            frames.Add(Describe(Worm.partList.ConvertAll(Record)));
        }

        Assert.True(frames.SequenceEqual(shown.copyDataListList.Select(frame => Describe(frame.list))), $"The level's frames are:\n{string.Join('\n', frames)}");
        if (shown.keyList.Count > 0)
            Assert.Equal(way, string.Concat(shown.keyList.Select(step => $"{step.key}"[0])));
    }

    [Fact]
    public void The_shadow_disappears_for_two_steps_and_begins_again()
    {
        using var game = Play<YvexViziDivaEnter>(level: 2);
        var shadow = Scene.Get<WormCopy>();
        shadow.StopAnim();
        shadow.dataListList = [shadow.dataListList[0], shadow.dataListList[^1]];

        var seen = new List<int>();
        for (var step = 0; step < 5; step++)
        {
            shadow.SyncNextData();
            seen.Add(shadow.partList.Count);
        }

        Assert.Equal([3, 4, 0, 0, 3], seen);
    }

    private static WormPartCopyData Record(WormPart part) => new()
    {
        position = part.Transform.Position,
        faceLocalPostion = part.render.Transform.LocalPosition,
        rotation = part.rotator.Rotation,
        Sprite = part.skin!.sprite,
    };

    private static string Describe(List<WormPartCopyData> segments) =>
        $$"""        { "list": [{{string.Join(", ", segments.Select(Describe))}}] },""";

    private static string Describe(WormPartCopyData segment)
    {
        var angle = MathF.Round(Euler.FromRotation(segment.rotation).Z);
        var face = segment.faceLocalPostion == Vector3.Zero ? "" : $", \"faceLocalPostion\": [{segment.faceLocalPostion.X}, {segment.faceLocalPostion.Y}, 0]";
        return string.Create(CultureInfo.InvariantCulture, $"{{ \"position\": [{segment.position.X}, {segment.position.Y}, 0], \"rotation\": [0, 0, {angle}], \"Sprite\": \"{Assets.PathOf(segment.Sprite!)}\"{face} }}");
    }
}
