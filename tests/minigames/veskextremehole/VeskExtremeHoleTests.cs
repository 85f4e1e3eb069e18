using System.Numerics;
using Engine;
using HoleGame;
using MiniGames.Tests.HoleGame;
using VeskExtremeHole;

namespace MiniGames.Tests.VeskExtremeHole;

public sealed class VeskExtremeHoleTests : HoleTest
{
    [Theory]
    [InlineData(1, 0.1f)]
    [InlineData(2, 0.1f)]
    [InlineData(3, 0.1f)]
    [InlineData(4, 0.1f)]
    [InlineData(5, 0.15f)]
    [InlineData(6, 0.1f)]
    [InlineData(7, 0.1f)]
    [InlineData(8, 0.1f)]
    [InlineData(9, 0.15f)]
    [InlineData(10, 0.1f)]
    public void A_level_is_won_by_hunger_and_lost_by_haste(int level, float plan)
    {
        Assert.True(PlayWell<VeskExtremeHoleEnter>(level, plan));
        Assert.False(PlayBadly<VeskExtremeHoleEnter>(level));
    }

    [Theory]
    [Levels(11, 64, Every = 18)]
    public void So_is_a_later_level(int level) => A_level_is_won_by_hunger_and_lost_by_haste(level, 0.1f);

    [Fact]
    public void A_bomb_bangs_in_the_hole()
    {
        using var game = Play<VeskExtremeHoleEnter>(level: 5);
        while (GameManager.Getinstance.playerMove.fSizeLevel < 8)
            GameManager.Getinstance.playerMove.PlayerSizeUp();
        var bang = Scene.Get<Bang>();
        var bomb = Scene.FindAll<Body3D>().First(static body => body.Object.Tag == "tag5");
        bomb.Transform.Position = GameManager.Getinstance.playerMove.Transform.Position;
        for (var wait = 0f; !bang.Fire.IsAlive && wait < 3; wait += 0.1f)
            game.Run(0.1f);
        Assert.True(bang.Fire.IsAlive);
        Assert.Equal(1, GameManager.Getinstance.getScore.CountOf((int)weaponlevel.Grenade));
        game.Run(2);
        Assert.Equal(0, bang.Rim.LocalPosition.Y, 1e-6f);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void No_sword_gets_stuck_in_the_smallest_hole()
    {
        using var game = Play<VeskExtremeHoleEnter>(level: 1);
        var swords = Scene.FindAll<Body3D>().Where(static body => body.Object.Tag == "tag1").Take(8).ToList();
        foreach (var other in Scene.FindAll<Body3D>().Where(static body => Weapons.KindOf(body.Object.Tag) >= 0).Except(swords).ToList())
            other.Object.Active = false;
        foreach (var (i, sword) in swords.Index())
            sword.Transform.Position = new Vector3(0.02f, 0, 0.1f + (0.1f * i));
        game.Press(new Vector2(360, 400));
        game.MoveTo(new Vector2(360, 460));
        game.Run(7);
        Assert.All(swords, static sword => Assert.False(sword.Object.Active));
    }

    [Fact]
    public void Steel_that_glints_allocates_nothing()
    {
        using var game = Play<VeskExtremeHoleEnter>(level: 1);
        game.Run(2);
        Assert.Equal(0, game.BytesOfFrames(60));
        Assert.True(Scene.Get<NearRim>().Glint!.IsAlive);
    }

    [Fact]
    public void The_hole_stops_in_front_of_the_wall()
    {
        using var game = Play<VeskExtremeHoleEnter>(level: 1);
        game.Press(new Vector2(360, 400));
        game.MoveTo(new Vector2(360, 340));
        game.Run(12);

        var hole = GameManager.Getinstance.blackHole;
        var opening = Box.Around(hole.Transform.Position, new Vector3(2 * hole.Radius, 0.01f, 2 * hole.Radius));
        var wall = GameManager.Getinstance.levelManager.Object.Children[2];
        Assert.True(hole.Transform.Position.Z < -0.9f);
        Assert.DoesNotContain(wall.FindAll<MeshRenderer>(In.AllChildren).ToArray(), stone => stone.Bounds.Meets(opening));
    }
}
