using Engine;
using PlateScrews;

namespace MiniGames.Tests.PlateScrews;

public sealed class PlateScrewsTests : GameTest
{
    /// <summary>For each level, which screw goes into which hole, by their places in the level's file.</summary>
    public static TheoryData<int, int[]> Solutions => new()
    {
        { 1, [0, 2, 1, 0] },
        { 2, [3, 6, 0, 3, 1, 5, 4, 0] },
        { 3, [0, 5, 1, 0, 2, 1, 3, 6] },
        { 4, [0, 7, 1, 0, 2, 1, 3, 8, 5, 2, 4, 3] },
        { 5, [0, 10, 1, 11, 3, 0, 5, 1, 7, 2, 8, 7, 4, 5] },
        { 6, [3, 10, 2, 11, 0, 2, 1, 0, 4, 1, 5, 3, 6, 4, 7, 5] },
        { 7, [0, 10, 1, 0, 2, 1, 3, 2, 4, 3, 5, 4, 6, 11, 8, 5, 9, 6] },
        { 8, [0, 11, 1, 0, 2, 1, 3, 12, 5, 2, 6, 3, 7, 4, 8, 5, 9, 6, 10, 7] },
        { 9, [1, 12, 0, 13, 10, 2, 11, 0, 3, 1, 5, 3, 6, 11, 8, 5, 9, 6, 4, 7] },
        { 10, [8, 12, 11, 8, 0, 11, 1, 0, 10, 13, 2, 1, 4, 10, 3, 5, 9, 2, 6, 3, 7, 4, 2, 9] },
    };

    [Theory]
    [MemberData(nameof(Solutions))]
    public void Every_level_can_be_won(int level, int[] moves)
    {
        using var game = Play<PlateScrewsEnter>(level);
        for (var i = 0; i < moves.Length; i += 2)
            Move(game, moves[i], moves[i + 1]);
        game.RunToEnd(8);
        game.Run(1.5f);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    /// <summary>Waits until the plates hang still and the screw is free, then moves it.</summary>
    private static void Move(PlayedLevel game, int screw, int hole)
    {
        var board = Scene.Get<ScrewManager>();
        for (int frame = 0, calm = 0; frame < 480 && calm < 30; frame++)
        {
            game.RunFrames();
            calm = Hole(screw).LockObj!.Object.Active || board.Plates.Any(IsMoving) ? 0 : calm + 1;
        }

        Tap(game, screw);
        Assert.Same(Hole(screw), board.Current);
        Tap(game, hole);
        Assert.Null(board.Current);
    }

    private static bool IsMoving(Plate plate) => plate.Body.Velocity.Length() > 0.05f || MathF.Abs(plate.Body.AngularVelocity) > 4;

    private static void Tap(PlayedLevel game, int hole)
    {
        game.Tap(PlayedLevel.PointOf(Hole(hole).Transform.Position));
        game.RunFrames(3);
    }

    /// <summary>The holes have their numbers in the order of the file.</summary>
    private static Slot Hole(int place) => Scene.Get<ScrewManager>().Slots.OrderBy(static slot => slot.ID).ElementAt(place);
}
