using System.Numerics;
using RubberClimber;

namespace MiniGames.Tests.RubberClimber;

public sealed class RubberClimberTests : GameTest
{
    /// <summary>Each way: which limb goes to which hold. 1 and 2 are the hands, 3 and 4 the feet; 0 is the open air.</summary>
    [Theory]
    [InlineData(1, "1>3 2>4 1>5 2>6")]
    [InlineData(2, "1>3 2>4 1>6 2>5 1>7 2>8")]
    [InlineData(3, "1>4 2>5 1>6 2>7")]
    [InlineData(4, "1>3 2>1 1>4 2>3 1>5 2>4 2>6")]
    [InlineData(5, "3>0 4>0 1>7 2>5 1>6")]
    [InlineData(6, "1>3 2>4 1>5 2>7 1>6")]
    [InlineData(7, "1>5 2>4 1>7 2>8")]
    [InlineData(8, "2>3 1>2 2>4 1>3 1>5 2>5 1>6")]
    public void The_frog_climbs_to_the_biscuits(int level, string way)
    {
        using var game = Play<RubberClimberEnter>(level);
        game.Run(seconds: 1.5f);
        foreach (var step in way.Split(' '))
        {
            if (game.Won == null)
                Climb(game, step);
        }

        game.RunToEnd(seconds: 3);
        Assert.True(game.Won);
        game.Run(seconds: 1.5f);
    }

    private static void Climb(PlayedLevel game, string step)
    {
        var limb = PlayerCtrl.Instance.limbs[step[0] - '1'];
        var hold = step[2..] == "0" ? PlayerCtrl.Instance.head.Transform.Position : RubberClimberEnter.Instance.gameObj!.GetChild("Hold" + step[2..]).Transform.Position;
        var (from, to) = (PlayedLevel.PointOf(limb.Transform.Position), PlayedLevel.PointOf(hold with { Z = 0 }));
        game.Press(from);
        for (var frame = 1; frame <= 70; frame++)
            game.MoveTo(Vector2.Lerp(from, to, MathF.Min(frame / 30f, 1)));
        game.Release();
        game.Run(seconds: 0.8f);
    }
}
