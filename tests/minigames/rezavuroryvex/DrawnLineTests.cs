using System.Numerics;
using Engine;
using Engine.Tests;
using RezaVuRorYVEX;

namespace MiniGames.Tests.RezaVuRorYVEX;

public sealed class DrawnLineTests : EngineTest
{
    [Fact]
    public void A_drawn_line_becomes_a_body_of_its_shape()
    {
        Scene.Create("Floor").Add<BoxCollider2D>().Size = new Vector2(20, 1);
        var line = Scene.Create("Line").Add<DrawnLine>();
        line.Get<LineRenderer>().Width = 0.4f;
        for (var x = -2f; x <= 2; x += 0.05f)
            line.DrawTo(new Vector2(x, 3 - MathF.Abs(x))); // a roof
        Assert.Equal(4 * MathF.Sqrt(2), line.Length, 0.2f);
        Play.Run(0.5f);
        Assert.Null(Physics2D.FindAt(new Vector2(1, 2)));

        var body = line.Release();
        Assert.Equal(line.Object, Physics2D.FindAt(new Vector2(1, 2))!.Object);
        Assert.Equal(line.Object, Physics2D.FindAt(new Vector2(0, 3.1f))!.Object);
        Assert.Null(Physics2D.FindAt(new Vector2(0, 2.5f))); // it has no inside
        Play.Run(3);
        Assert.Equal(-0.3f, body.Transform.Position.Y, 0.03f); // on both its feet
        var top = body.Transform.PointToWorld(line.Get<LineRenderer>().Points.MaxBy(static point => point.Y));
        Assert.Equal(body.Object, Physics2D.FindAt(new Vector2(top.X, top.Y))!.Object);
    }
}
