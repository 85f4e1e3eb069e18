using System.Numerics;
using Engine;
using Engine.Tests;
using Vesk.MiniGameBase;

namespace MiniGames.Tests.Base;

public sealed class ListenerTests : EngineTest
{
    [Fact]
    public void Contacts_are_told_to_those_who_registered()
    {
        var heard = new List<string>();
        var floor = Scene.Create("Floor");
        floor.Add<BoxCollider2D>();
        CollisionEnter2DListener.Get(floor).Register(contact => heard.Add("single " + contact.Other.Object.Name));
        Assert.Equal(CollisionEnter2DListener.Get(floor), CollisionEnter2DListener.Get(floor));

        var all = CollisionTriggerListener.Get(floor);
        all.RegisterCollisionEnter2D(Note);
        all.RegisterTriggerEnter2D(_ => heard.Add("trigger"));
        var ball = Drop("Ball");
        Play.Run(seconds: 1);
        ball.Destroy();
        Assert.Equal(["single Ball", "all Ball"], heard.Order(StringComparer.Ordinal).Reverse());

        heard.Clear();
        all.UnRegisterCollisionEnter2D(Note);
        Drop("Second");
        Play.Run(seconds: 1);
        Assert.Equal(["single Second"], heard);

        void Note(Contact2D contact) => heard.Add("all " + contact.Other.Object.Name);
    }

    private static SceneObject Drop(string name)
    {
        var ball = Scene.Create(name);
        ball.Transform.Position = new Vector3(0, 1.2f, 0);
        ball.Add<CircleCollider2D>();
        ball.Add<Body2D>();
        return ball;
    }
}
