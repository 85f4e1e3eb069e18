using System.Numerics;
using Engine;
using HoleBoss;
using HoleGame;

namespace MiniGames.Tests.HoleGame;

public sealed class RuleTests : GameTest
{
    private static readonly Vector2 finger = new(360, 260);

    private static GameManager Manager => GameManager.Getinstance;

    [Fact]
    public void A_thing_falls_when_the_hole_is_large_enough()
    {
        using var game = Play<HoleBossEnter>(level: 3);
        var crate = Scene.FindAll<Body3D>().First(static body => body.Object.Tag == "tag3").Object;
        crate.Transform.Position = Manager.playerMove.Transform.Position;
        GrowTo(3);
        game.Run(1);
        Assert.Equal((BodyType.Kinematic, 0f), (crate.Get<Body3D>().Type, Manager.getScore.fprogress));

        GrowTo(4);
        game.Run(1);
        Assert.Equal((false, 7f), (crate.Active, Manager.getScore.fprogress));

        void GrowTo(int size)
        {
            while (Manager.playerMove.fSizeLevel < size)
                Manager.playerMove.PlayerSizeUp();
        }
    }

    [Theory]
    [InlineData("holeboss")]
    [InlineData("veskextremehole")]
    public void The_largest_things_fall_in_and_fly_at_the_boss(string name)
    {
        using var game = new PlayedLevel(name, level: 10).Load();
        var (hole, kinds) = (Manager.playerMove, Manager.weapons.Object.Children);
        while (hole.fSizeLevel < 14)
            hole.PlayerSizeUp();
        foreach (var (i, thing) in new[] { "big-bomb", "blaster", "canister" }.Index())
        {
            Scene.Create(Assets.Get<SceneObject>($"casualgame/holegame/things/{thing}.template"), hole.Transform.Position + new Vector3((i - 1) * 0.08f, 0, 0), Quaternion.Identity, Manager.levelManager.Object.Children[1]);
            (kinds[i].Name, kinds[i].Tag) = (((weaponlevel)(5 + i)).ToString(), $"tag{6 + i}");
        }

        Manager.canvasmanager.AttackButton();
        game.Run(2);
        Assert.Equal([1, 1, 1], new[] { 5, 6, 7 }.Select(Manager.getScore.CountOf));

        game.Press(finger);
        for (var wait = 0; Manager.noBullet && wait < 500; wait++)
            game.Run(0.2f);
        game.Release();
        var buttons = Manager.canvasmanager.Buttons.ToArray();
        var count = buttons.Sum(static button => button.Left);
        foreach (var button in buttons)
            button.OnAtkBtnDown();
        game.Run(0.1f);
        Assert.Equal((false, false, count), (Manager.monster.batk, Manager.monster.bossmove, buttons.Sum(static button => button.Left))); // he hasn't landed

        for (var wait = 0; !Manager.monster.batk && wait < 50; wait++)
            game.Run(0.2f);
        game.Run(1);
        game.Save("largest-things");
        game.Run(1);
        Assert.Equal(0, buttons.Sum(static button => button.Left));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void No_number_covers_the_next_when_much_falls_in_at_once()
    {
        using var game = Play<HoleBossEnter>(level: 1);
        foreach (var points in new[] { 1, 3, 7 })
        {
            Manager.lightPlus.PlusEffect(points);
            game.Run(0.11f);
        }

        var shown = Manager.lightPlus.Object.Children.ToArray().Where(static number => number.Active).Select(static number => number.Get<Text>().Content);
        Assert.Equal(["+ 1", "+ 10"], shown);
    }

    [Fact]
    public void Each_growth_has_its_word_and_none_covers_the_next()
    {
        using var game = Play<HoleBossEnter>(level: 2);
        for (var i = 0; i < 3; i++)
            Manager.playerMove.PlayerLevelUp();
        game.Run(0.8f);
        var heights = Manager.canvasmanager.sizeUp.Children.ToArray().Where(static word => word.Active).Select(static word => word.Transform.LocalPosition.Y).ToArray();
        Assert.Equal(3, heights.Length);
        Assert.True(heights[0] - heights[1] > 60 && heights[1] - heights[2] > 60, string.Join(' ', heights));
    }

    [Fact]
    public void The_boss_is_seen_to_lose_life_while_a_button_is_held()
    {
        using var game = Play<HoleBossEnter>(level: 1);
        HoleTest.Gather(game);
        for (var wait = 0; !Manager.monster.batk && wait < 100; wait++)
            game.Run(0.2f);
        var button = Manager.canvasmanager.Buttons.ToArray()[0];
        game.Press(game.PointOf(button.Object.Path));
        while (((UiRect)Manager.monster._MonsterLife.Transform).AnchorMax.X > 0.98f && button.Left > 0)
            game.Run(0.1f);
        Assert.True(button.Left > 0);
    }

    [Fact]
    public void Who_has_swallowed_too_little_sees_from_the_start_what_will_be_left()
    {
        using var game = Play<HoleBossEnter>(level: 1);
        game.Press(finger);
        game.MoveTo(finger + new Vector2(0, 60));
        for (var wait = 0; !Manager.monster.batk && wait < 200; wait++)
            game.Run(0.2f);
        game.Release();
        var (life, boss) = (LevelData.GetData().nBossLife, Manager.monster);
        var missing = life - Manager.getScore.fprogress;
        Assert.InRange(missing, 1, life - 1);
        Assert.Equal(($"{life}", missing / life), (boss.Points.Content, ((UiRect)boss.Rest.Transform).AnchorMax.X));

        foreach (var button in Manager.canvasmanager.Buttons.ToArray())
            button.AllOut();
        game.Run(2);
        Assert.Equal($"{missing}", boss.Points.Content);
    }

    [Theory]
    [InlineData(5)]
    [InlineData(62)]
    public void The_camera_never_comes_nearer_while_the_hole_grows(int level)
    {
        using var game = Play<HoleBossEnter>(level);
        var (hole, far) = (Manager.playerMove, 0f);
        while (hole.fSizeLevel < 4 * LevelData.GetData().nWeaponMaxlevel)
        {
            Manager.levelUpNum++;
            hole.PlayerSizeUp();
            game.Run(1.1f);
            var now = hole.Object.Children[0].Transform.LocalScale.X;
            Assert.True(now >= far - 0.001f, $"At size {hole.fSizeLevel}, it is at {now} instead of {far}.");
            far = now;
        }
    }

    [Fact]
    public void What_will_fall_next_sways_and_what_is_too_large_doesnt_hide_the_hole()
    {
        using var game = Play<HoleBossEnter>(level: 3);
        var (cone, crate) = (LookOf("tag1"), LookOf("tag3"));
        Assert.False(Scene.Get<NearRim>().CoveredRim.Active);

        Manager.playerMove.Transform.Position = cone.Position + new Vector3(0.06f, 0, 0);
        game.Run(0.5f);
        Assert.NotEqual(Quaternion.Identity, cone.LocalRotation);

        Manager.playerMove.Transform.Position = crate.Position + new Vector3(0.06f, 0, 0); // it is too large
        game.Run(0.5f);
        Assert.Equal((Quaternion.Identity, Quaternion.Identity), (cone.LocalRotation, crate.LocalRotation));
        Assert.True(Scene.Get<NearRim>().CoveredRim.Active);

        static Transform LookOf(string tag) => Scene.FindAll<Body3D>().First(body => body.Object.Tag == tag).Object.Children[0].Transform;
    }

    [Fact]
    public void What_is_loose_lies_on_the_ground_unless_the_hole_is_below_it()
    {
        using var game = Play<HoleBossEnter>(level: 8);
        var things = Scene.FindAll<Body3D>().Where(static body => Weapons.KindOf(body.Object.Tag) >= 0).ToList();
        foreach (var body in things)
            body.Type = BodyType.Dynamic;
        game.Press(finger);
        game.MoveTo(finger + new Vector2(60, 0));
        game.Run(4);
        game.Release();
        game.Run(1); // what still falls is gone
        Assert.True(things.Count > 50);
        Assert.Equal(Manager.getScore.weaponNum, things.Count(static body => !body.Object.Active));
        Assert.All(things.Where(static body => body.Object.Active), static body => Assert.InRange(body.Transform.Position.Y, -0.5f, 0.3f));
        Assert.InRange(Manager.getScore.weaponNum, 0, things.Count / 4);
    }

    [Fact]
    public void What_falls_goes_along_with_the_hole()
    {
        using var game = Play<HoleBossEnter>(level: 5);
        var hole = Manager.blackHole;
        var stuck = 0;
        game.Press(finger);
        foreach (var way in new Vector2[] { new(0, 60), new(60, 0), new(0, -60), new(-60, 0), new(0, 60) })
        {
            game.MoveTo(finger + way);
            game.Run(2);
            stuck += Scene.FindAll<Body3D>().Count(IsHalfInTheGround);
        }

        Assert.True(Manager.getScore.weaponNum > 10);
        Assert.Equal(0, stuck);

        bool IsHalfInTheGround(Body3D body) => Weapons.KindOf(body.Object.Tag) >= 0 && body.Transform.Position.Y is < -0.005f and > -0.05f
            && Vector3.Distance(body.Transform.Position, hole.Transform.Position) > hole.Radius * 1.3f;
    }

    [Theory]
    [InlineData(0, 60, 0, 1)]
    [InlineData(10, 60, 0, 1)] // nearly straight on
    [InlineData(50, 60, 1, 1)]
    [InlineData(-200, 3, -1, 0)] // no faster from further away
    [InlineData(2, -2, 0, 0)]
    public void The_stick_steers_in_eight_directions(float x, float y, int right, int ahead)
    {
        using var game = Play<HoleBossEnter>(level: 2);
        game.Press(finger);
        game.MoveTo(finger + new Vector2(x, y));
        game.Run(1);
        var way = Manager.playerMove.Transform.Position / 0.1728f;
        Assert.Equal((right, ahead), (MathF.Round(way.X, 1), MathF.Round(way.Z, 1)));
    }

    [Fact]
    public void A_button_changes_the_view_and_doesnt_steer()
    {
        using var game = Play<HoleBossEnter>(level: 2);
        var zoom = Manager.canvasmanager.ScalingBtn.Path;
        game.Tap(zoom);
        game.Tap(zoom); // too soon
        game.Run(2);
        Assert.False(Manager.cameraChange.bchangesmall);
        Assert.False(Manager.playerMove.StartMove);
        Assert.Equal(30, Manager.countDown.fcountime); // the time waits for the player
        Assert.Equal(1.4f, Manager.playerMove.Object.Children[0].Transform.LocalScale.X, 0.01f);
    }

    [Fact]
    public void Who_has_given_up_steers_no_more()
    {
        using var game = Play<HoleBossEnter>(level: 2);
        game.Press(finger);
        game.MoveTo(finger + new Vector2(0, 60));
        game.Run(0.5f);
        game.Game.Fail();
        game.RunFrames();
        var place = Manager.playerMove.Transform.Position;
        game.Run(0.5f);
        Assert.Equal(place, Manager.playerMove.Transform.Position);
        Assert.False(Manager.canvasmanager.ScalingBtn.Active);
        Assert.False(Manager.canvasmanager.Progressbar.Active);
    }

    [Fact]
    public void What_would_hide_the_hole_sinks()
    {
        using var game = Play<HoleBossEnter>(level: 1);
        var border = Manager.levelManager.Object.Children[2].Children.ToArray();
        var nearest = border.MinBy(static stone => stone.Transform.Position.Z)!.Transform; // to the camera
        Manager.playerMove.Transform.Position = nearest.Position + new Vector3(0, 0, 0.1f);
        game.Run(1);
        Assert.False(nearest.Object.Active);

        Manager.playerMove.Transform.Position = Vector3.Zero;
        game.Run(1);
        Assert.All(border, static stone => Assert.Equal((true, 0f), (stone.Active, stone.Transform.LocalPosition.Y)));
    }

    [Fact]
    public void A_quiet_field_allocates_nothing()
    {
        using var game = Play<HoleBossEnter>(level: 1);
        game.Run(1);
        Assert.Equal(0, game.BytesOfFrames(60));
    }
}
