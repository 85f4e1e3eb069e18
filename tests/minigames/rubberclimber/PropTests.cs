using System.Numerics;
using Engine;
using RubberClimber;

namespace MiniGames.Tests.RubberClimber;

public sealed class PropTests : GameTest
{
    [Fact]
    public void A_bomb_clears_what_is_near_and_a_gun_fires_what_falls_into_it()
    {
        using var game = Play<RubberClimberEnter>(level: 1);
        var wood = Wood(new Vector3(1, 6, 0));
        var (mill, enemy) = (Make(TagManager.Zhuanzi, new Vector3(0, 6, 0)), Make(TagManager.Enemy, new Vector3(-1, 6, 0)));
        var bomb = Make("Untagged", new Vector3(0, 7.2f, 0), BodyType.Dynamic).Add<Boom>();
        game.Run(seconds: 1);
        Assert.True(bomb == null && mill == null && enemy == null);
        Assert.False(wood.Get<Collider3D>().Enabled);

        var target = Wood(new Vector3(0.3f, 4.6f, 0));
        var gun = Make(TagManager.Gun, new Vector3(-1.5f, 4.6f, 0));
        gun.Get<Collider3D>().IsTrigger = true;
        gun.Transform.Angles = new Vector3(0, 0, -90);
        var bullet = Make("Untagged", new Vector3(-1.5f, 5.6f, 0), BodyType.Dynamic).Add<Bullet>();
        game.Run(seconds: 1);
        Assert.False(bullet.shoot);
        game.Run(seconds: 1.5f);
        Assert.True(bullet == null);
        game.Run(seconds: 2);
        Assert.True(target == null);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_bomb_breaks_the_planks_from_the_far_side_of_the_gear_too()
    {
        using var game = Play<RubberClimberEnter>(level: 12);
        var bomb = Scene.Get<Boom>();
        bomb.Transform.Position = new Vector3(-2.4f, 5.2f, 0);
        bomb.PutDown();
        game.Run(seconds: 1);
        Assert.False(RubberClimberEnter.Instance.gameObj!.GetChild("Planks").Get<Collider3D>().Enabled);
    }

    private static SceneObject Wood(Vector3 place)
    {
        var wood = Make(TagManager.BreakWood, place);
        Make("Untagged", place, BodyType.Kinematic).SetParent(wood);
        return wood;
    }

    private static SceneObject Make(string tag, Vector3 place, BodyType? type = null)
    {
        var made = Scene.Create("Thing");
        made.SetParent(RubberClimberEnter.Instance.gameObj);
        (made.Tag, made.Transform.Position) = (tag, place);
        made.Add<SphereCollider3D>().Radius = 0.25f;
        if (type != null)
            made.Add<Body3D>().Type = type.Value;
        return made;
    }
}
