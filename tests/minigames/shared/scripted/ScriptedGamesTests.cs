using System.Numerics;
using Engine;
using Engine.Tests;
using orvikgreedysnake;
using Tangram;
using Vesk.HandRunner;
using Vesk.LiquidSort;
using Vesk.MiniGameBase;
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

    [Theory]
    [InlineData(1, -0.25f)]
    [InlineData(0, 0)] // a finger that rests
    public void A_line_falls_as_broad_as_it_looks(float way, float side)
    {
        var line = Scene.Create("Line").Add<LineA_SaveHuman>();
        line.lineRenderer = line.Add<LineRenderer>();
        line.lineRenderer.SetWidths(0.5f, 0.5f);
        Assert.Equal(new Vector2(0, side), line.Cross(new Vector2(way, 0), Vector2.Zero));
    }

    [Fact]
    public void Lava_that_water_meets_is_stone()
    {
        var (water, lava) = (Scene.Create("Water"), Scene.Create("Lava"));
        (water.Tag, lava.Tag) = ("tag1", "Player");
        var look = lava.Add<SpriteRenderer>();
        lava.Add<LiquidParticle>();
        var flood = Scene.Create("Flood").Add<FloodEvents>();
        flood.OnCollideLava(lava, water);
        Assert.Equal(Color.White, look.Color);
        flood.OnCollideLava(water, lava);
        Assert.Equal(new Color(0.3f, 0.3f, 0.3f), look.Color); // and no light shines through it
    }

    [Theory]
    [InlineData("#ff000080", 1, 0.5f)]
    [InlineData("Red", 1, 1)]
    [InlineData("a plum", 0, 0)]
    public void Colours_are_read_as_HTML_has_them(string text, float red, float opacity)
    {
        var color = GameHelp.HtmlStringToColor(text);
        Assert.Equal((red, opacity), (color.R, MathF.Round(color.A, 1)));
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

    /// <summary>Each body has a ring of corners, and each pair of neighbours a band of triangles.</summary>
    [Theory]
    [InlineData(1, 5, 0)]
    [InlineData(3, 15, 48)]
    public void A_snake_is_a_tube_along_its_bodies(int bodies, int corners, int triangleCorners)
    {
        var snake = Scene.Create("Snake").Add<Sankrender>();
        snake.section = new RopeSection { vertices = [new(1, 0), new(0, 1), new(-1, 0), new(0, -1), new(1, 0)] };
        for (var i = 1; i < bodies; i++)
            Add(i);
        Play.RunFrames(2);
        snake.ShuaXiRig(Add(0));
        Play.RunFrames();
        Assert.Equal((corners, triangleCorners), (snake.extrudedMesh!.Vertices.Count, snake.extrudedMesh.Triangles.Count));
        Assert.Empty(Play.Errors);

        SceneObject Add(int place)
        {
            var body = Scene.Create("Body", snake.Object);
            body.Transform.Position = new Vector3(0, 0, -place);
            body.Add<Body3D>().Type = BodyType.Kinematic;
            return body;
        }
    }

    [Fact]
    public void Scripts_hear_how_movements_follow_each_other()
    {
        Write("walk.clip", """{ "Length": 0.5, "Loop": true, "Curves": { "": { "Transform": { "LocalPosition": [[0, 0, 0, 0], [0.5, 1, 0, 0]] } } }, "Events": [{ "Time": 0.25, "Method": "OnStep" }] }""");
        Write("jump.clip", """{ "Length": 1, "Curves": { "": { "Transform": { "LocalPosition": [[0, 0, 0, 0], [1, 1, 0, 0]] } } } }""");
        var figure = Scene.Create(Template("""{ "Animation": { "Clips": ["walk.clip", "jump.clip"] }, "SkeletonState": {} }"""));
        var state = figure.Get<SkeletonState>();
        var heard = new List<string>();
        Action<SkeletonEntry> removed = _ => heard.Add("never");
        Vesk_SkeletonCallEvents.StartAnimEntryDele(state, removed, isRemove: false);
        Vesk_SkeletonCallEvents.StartAnimEntryDele(state, removed, isRemove: true);
        Vesk_SkeletonCallEvents.StartAnimEntryDele(state, entry => heard.Add("start " + entry.Name), isRemove: false);
        Vesk_SkeletonCallEvents.CompleteAnimEntryDele(state, entry => heard.Add("complete " + entry.Name), isRemove: false);
        Vesk_SkeletonCallEvents.InterruptAnimEntryDele(state, entry => heard.Add("interrupt " + entry.Name), isRemove: false);
        Vesk_SkeletonCallEvents.EndAnimEntryDele(state, entry => heard.Add("end " + entry.Name), isRemove: false);
        Vesk_SkeletonCallEvents.EventAnimEntryDele(state, (_, passed) => heard.Add(passed.Method), isRemove: false);
        Play.Run(seconds: 0.6f);
        figure.Get<Animation>().Play("jump");
        Play.RunFrames(2);

        Assert.Equal("start walk, OnStep, complete walk, interrupt walk, end walk, start jump", string.Join(", ", heard));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_camera_counts_its_pixels_at_the_end_of_the_frame()
    {
        var checker = Scene.Create("Eye").Add<TangramGetPixelsColor>();
        Play.RunFrames(2);
        var told = new List<int>();
        checker.CheckPixels(false, [0, 1, 1, 0], (_, pixels) => told.Add(-pixels));
        Play.RunFrames(2);
        checker.CheckPixels(true, [0, 1, 1, 0], (_, pixels) => told.Add(pixels));
        Play.RunFrames(2);
        Assert.Equal([Screen.Width * Screen.Height], told);
        Assert.Empty(Play.Errors);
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
