using Engine;
using MiniGames.Tests.ThiefBoard;
using ThiefBoard;
using WexoUrgentPursuit;

namespace MiniGames.Tests.WexoUrgentPursuit;

public sealed class WexoUrgentPursuitTests : BoardTest
{
    [Theory]
    [InlineData(1, 3)]
    [InlineData(2, 4)]
    [InlineData(3, 4)]
    [InlineData(4, 4)]
    [InlineData(5, 6)]
    [InlineData(6, 4)]
    [InlineData(7, 5)]
    [InlineData(8, 6)]
    [InlineData(9, 7)]
    [InlineData(10, 7)]
    public void Every_level_can_be_won(int level, int turns) => Assert.Equal(turns, TurnsToWin<WexoUrgentPursuitEnter>(level));

    [Fact]
    public void The_thief_escapes_the_careless()
    {
        using var game = Play<WexoUrgentPursuitEnter>(level: 7);
        PlayOn(game, new Search(), well: false);
        game.Save("lost");
        Assert.Equal([[false, 51]], game.Results);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData("3", 7)]
    [InlineData("5", 8)]
    [InlineData("1", 9)]
    [InlineData("2", 10)]
    public void Scenery_answers_to_a_tap_but_not_to_two_at_once(string name, int sound)
    {
        var prop = $"WexoUrgentPursuit(Clone)/Canvas/Board/{name}";
        using var game = Play<WexoUrgentPursuitEnter>();
        game.Run(0.5f);
        var (animator, sounds) = (Scene.Find(prop)!.Get<Animator>(), MusicManager.Instance);
        game.Tap(prop);
        game.RunFrames(3);
        Assert.True(animator.IsIn("Pressed"));
        Assert.Same(sounds.clips[sound], sounds.FindAll<SoundSource>()[^1].Clip);

        game.Tap(prop);
        game.Run(0.6f);
        Assert.True(animator.IsIn("Still"));
    }
}
