using System.Numerics;
using Engine;
using Engine.Tests;
using Vesk.HandRunner;
using Vesk.SaveHuman;

namespace MiniGames.Tests.Scripted;

public sealed class ScriptedGamesTests : EngineTest
{
    [Theory]
    [InlineData(2, 1)] // over nothing
    [InlineData(0, 0)] // through the rock, in one leap
    public void A_drawn_line_falls_and_does_not_cross_things(float y, int lines)
    {
        Physics2D.Gravity = new Vector2(0, -10);
        var pen = CreatePen();
        var rock = Scene.Create("Rock");
        rock.Add<CircleCollider2D>().Radius = 0.2f;
        Play.RunFrames(2);

        Play.Press(PlayedLevel.PointOf(new Vector3(-0.5f, y, 0)));
        Play.MoveTo(PlayedLevel.PointOf(new Vector3(0.5f, y, 0)));
        Play.Release();
        Play.RunFrames();

        var drawn = pen.Object.FindAll<LineA_SaveHuman>(In.Children);
        Assert.Equal(lines, drawn.Count);
        Assert.Empty(Play.Errors);
        if (lines == 0)
            return;

        Assert.Equal(Layers.Find("L12"), drawn[0].Object.Layer);
        Play.Run(seconds: 0.5f);
        Assert.True(drawn[0].Transform.Position.Y < -0.5f);
    }

    [Fact]
    public void A_boss_lands_where_he_is_sent()
    {
        var boss = Scene.Create("Boss").Add<BossCtrl>();
        var velocity = boss.findInitialVelocity(new Vector3(0, 1, 0), new Vector3(0, 1, 50), 5, 0);
        var time = 2 * velocity.Y / -Physics3D.Gravity.Y;
        Assert.Equal(50, velocity.Z * time, 0.01);
        Assert.Equal(5, velocity.Y * velocity.Y / (-2 * Physics3D.Gravity.Y), 0.01);
    }

    private LinesDrawer_SaveHuman CreatePen()
    {
        Write("line.template", """
            {
                "name": "Line",
                "namespace": "Vesk.SaveHuman",
                "LineRenderer": {}, "PolygonCollider2D": {}, "Body2D": {},
                "LineA_SaveHuman": { "lineRenderer": "/", "edgeCollider": "/", "rigidBody": "/", "pointsMaxDistance": 2 },
            }
            """);
        return Scene.Create(Template("""
            {
                "name": "Level",
                "namespace": "Vesk.SaveHuman",
                "children": [
                    { "name": "Camera", "tag": "MainCamera", "Transform": { "LocalPosition": [0, 0, -10] }, "Camera": {} },
                    { "name": "Pen", "LinesDrawer_SaveHuman": { "lineTemplate": "line.template" } },
                ],
            }
            """)).Get<LinesDrawer_SaveHuman>(In.Children);
    }
}
