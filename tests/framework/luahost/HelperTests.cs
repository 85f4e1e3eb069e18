using System.Numerics;
using System.Text;
using Engine;
using Engine.Tests;
using Peers;
using War.Script;

namespace Framework.Tests;

public sealed class HelperTests : EngineTest
{
    [Fact]
    public void A_radar_is_a_fan_with_a_line_around_it()
    {
        var radar = Scene.Create("Radar").Add<Radar>();
        Assert.Empty(radar.Shape.Corners);
        radar.EasyRadar([1, 1, 1, 1, 1]);

        var first = (radar.Shape.Corners.ToArray(), radar.Shape.Triangles.ToArray());
        Assert.Equal((6 + (5 * 4), (5 + (5 * 2) + (4 * 2)) * 3), (first.Item1.Length, first.Item2.Length));
        Assert.Equal([new Vector3(0, 0, -1), new Vector3(0, 1, -1)], first.Item1[..2].Select(static corner => corner.Position));
        Assert.True(first.Item1[2].Position.X > 0);
        Assert.Equal([0, 5, 1], first.Item2[12..15]);

        radar.EasyRadar([1, 1, 1, 1]);
        radar.SetTriangles(6, new Vector3[3]);
        radar.SetDirty();
        Assert.Equal(first, (radar.Shape.Corners.ToArray(), radar.Shape.Triangles.ToArray()), static (a, b) => a.Item1.SequenceEqual(b.Item1) && a.Item2.SequenceEqual(b.Item2));
        Assert.StartsWith("not less than 5 value!!!", Assert.Single(Play.Errors));

        radar.EasyRadar([0, 0, 2, 0, 0]);
        Assert.DoesNotContain(radar.Shape.Corners, static corner => float.IsNaN(corner.Position.X));
    }

    [Fact]
    public void A_move_ends_at_its_goal_and_a_new_one_replaces_it()
    {
        var done = new List<string>();
        var move = Scene.Create("Frog").Add<SimpleMove>();
        move.heightCurve = new Curve(new CurveKey(0, 0), new CurveKey(0.5f, 2), new CurveKey(1, 0));
        Time.Scale = 0;
        move.MoveTo(new Vector3(9, 9, 9), 1, () => done.Add("first"));
        Play.Run(0.5f);
        Assert.InRange(move.Transform.Position.Y, 0.5f, 2);

        move.Transform.Position = Vector3.Zero;
        move.MoveTo(new Vector3(4, 5, 6), 1, () => done.Add("second"));
        Play.Run(1.1f);
        Assert.Equal("second", Assert.Single(done));
        Assert.Equal(0, Vector3.Distance(new Vector3(4, 0, 6), move.Transform.Position), 0.01f);

        move.MoveTo(new Vector3(1, 2, 3), 0, null);
        Assert.Equal(new Vector3(1, 2, 3), move.Transform.Position);
    }

    [Fact]
    public void A_move_arrives_though_its_object_is_hidden_on_the_way()
    {
        Scene.Create("Scripts").Add<LuaEnvironment>();
        var move = Scene.Create("Frog").Add<SimpleMove>();
        var arrivals = 0;
        move.MoveTo(new Vector3(4, 0, 6), 0.5f, () => arrivals++);
        move.Object.Active = false;
        Play.Run(0.6f);
        Assert.Equal((1, new Vector3(4, 0, 6)), (arrivals, move.Transform.Position));
    }

    [Fact]
    public void A_move_is_even_after_days()
    {
        var move = Scene.Create("Frog").Add<SimpleMove>();
        Game.RunFrame(3 * 24 * 60 * 60);
        move.MoveTo(new Vector3(60, 0, 0), 1, null);
        for (var frame = 1; frame <= 10; frame++)
        {
            Play.RunFrames();
            Assert.Equal(frame, move.Transform.Position.X, 0.01f);
        }
    }

    [Fact]
    public void Pages_show_their_children_and_the_frame_hides_with_the_last_but_one()
    {
        var frame = Scene.Create("Frame");
        var manager = Scene.Create("List").Add<ChildrenManager>();
        (manager.parentTrans, manager.autoHide) = (frame.Transform, true);
        var children = Enumerable.Range(0, 20).Select(static i => Scene.Create($"{i}")).ToList();
        manager.Hide();
        Assert.False(frame.Active);
        children.ForEach(manager.Add);
        Assert.True(frame.Active);

        manager.ShowPage(2);
        Assert.Equal(children[9..18], children.Where(static child => child.Active));
        children[0].DestroyNow();
        manager.PageItemCount = 0;
        manager.ShowPage(1);
        Assert.All(children[1..], static child => Assert.True(child.Active));

        children[1..].ForEach(manager.Remove);
        Assert.False(frame.Active);
        Assert.Null(children[1].Parent);
    }

    [Theory]
    [InlineData(4, 3, 0, 90)]
    [InlineData(7, 6, 0, 51)]
    [InlineData(4, 0, 1, 90)]
    public void A_wheel_turns_its_next_item_to_the_front(int items, int from, int to, float step)
    {
        var group = Scene.Create("Wheel").Add<CircleGroup>();
        for (var i = 0; i < items; i++)
        {
            var anchor = Scene.Create("Anchor");
            anchor.SetParent(group.Object);
            anchor.Transform.LocalPosition = Vector3.Transform(-Vector3.UnitY, Matrix4x4.CreateRotationZ(i * 360 / items * MathF.PI / 180));
            group.posGroup.Add(anchor.Transform);
            group.objectList.Add(Scene.Create("Item"));
        }

        group = Scene.Create(group); // as from a template
        group.SetIndex(from);
        Assert.Equal(step, group.rotaAngle);
        Play.RunFrames();
        group.GodAhead(); // ends the turn before
        Play.Run(4);

        Assert.Equal(to, group.GetCurIndex());
        Assert.Equal(0, Vector3.Distance(-Vector3.UnitY, group.objectList[to].Transform.Position), 0.01f);
        Assert.Equal(Quaternion.Identity, group.objectList[to].Transform.Rotation);
    }

    [Fact]
    public void Names_follow_their_things_until_either_is_gone()
    {
        var camera = Scene.Create(Template("""{ "tag": "MainCamera", "Transform": { "LocalPosition": [0, 0, -10] }, "Camera": { "Orthographic": true } }""")).Get<Camera>();
        var canvas = Scene.Create("Canvas").Add<Canvas>();
        var (thing, name) = (Scene.Create("Thing").Transform, Scene.Create("Name").Add<UiRect>());
        name.Object.SetParent(canvas.Object, keepWorldPose: false);
        var follower = Scene.Create("Follower").Add<PosASyn>();
        Scene.Create("Second").Add<PosASyn>();
        Assert.Same(follower, PosASyn.instance);

        var id = follower.SyncPosUI(thing, camera, canvas, name, new Vector2(0, 40));
        Play.RunFrames();
        Assert.Equal(0, Vector2.Distance(new Vector2(0, 40), name.AnchorOffset), 0.1f);
        thing.Position = new Vector3(1, 0, 0);
        Play.RunFrames();
        var place = name.AnchorOffset;
        Assert.True(place.X > 1);

        follower.RemoveId(id);
        thing.Position = Vector3.Zero;
        follower.SyncPosUI(Scene.Create("Short-lived").Transform, camera, canvas, name);
        Scene.Find("Short-lived")!.DestroyNow();
        Play.RunFrames(2);
        Assert.Equal(place, name.AnchorOffset);
        Assert.Empty(Play.Errors);
    }

    [Theory]
    [InlineData(1, new[] { 3 })]
    [InlineData(2, new[] { 2, 1 })]
    [InlineData(3, new[] { 2, 1, 3 })]
    [InlineData(0, null)]
    public void A_line_up_meets_all_conditions(int limit, int[]? expected)
    {
        var search = new HeroLineupResolve();
        search.AddHero(9, 1, 1, 9); // before there are conditions
        search.heroList.Clear();
        search.AddCondition(1, 1);
        search.AddCondition(3, 5);
        search.AddHero(1, faction: 1, classes: 0, star: 3);
        search.AddHero(2, faction: 2, classes: 0, star: 5);
        search.AddHero(3, faction: 1, classes: 0, star: 5);

        Assert.Equal(expected, search.Resolve(limit));
        Assert.Equal(expected == null ? [0, 1] : [], search.GetFinalConditionResult());
    }

    /// <summary>To try all line-ups would take years.</summary>
    [Fact]
    public void That_no_line_up_meets_all_conditions_is_soon_known()
    {
        var search = new HeroLineupResolve();
        for (var i = 0; i < 10; i++)
            search.AddCondition(1, i);
        for (var i = 0; i < 900; i++)
            search.AddHero(i, faction: i % 9, classes: 0, star: 1);

        Assert.Null(search.Resolve(10));
        Assert.Equal([9], search.GetFinalConditionResult());
    }

    [Fact]
    public void A_desktop_does_not_tell_where_it_is()
    {
        var place = Scene.Create("Place").Add<GPS>();
        place.StartGPS();
        Assert.False(place.IsFinished());
        Play.RunFrames();
        Assert.Equal((true, false, Vector2.Zero), (place.IsFinished(), place.IsSuc(), place.GetLatLng()));
    }

    [Fact]
    public void Figures_are_shown_with_their_extremes_when_the_button_is_pressed()
    {
        var stats = Scene.Create("Stats").Add<ProfileStatsScript>();
        var line = new StringBuilder();
        stats.UpdateValue("Tricks", 12000, line);
        Assert.Equal("Tricks:[12000, 9999, 12000]", line.ToString().Trim());

        Play.RunFrames(59);
        Assert.Contains("FPS:[0, 0, 0]", stats.statsText);
        Play.RunFrames(60);
        Assert.InRange(stats.fps, 60, 62);
        Assert.DoesNotContain("Vertices:[0", stats.statsText);

        var (button, panel) = (stats.Object.Get<Button>(In.AllChildren), stats.Object.FindAll<Text>(In.AllChildren)[1]);
        foreach (var shown in new[] { true, false })
        {
            button.Clicked.Raise();
            Play.RunFrames();
            Assert.Equal((shown, true), (panel.Object.ActiveInScene, panel.Content.Contains("LuaMemory:[")));
        }
    }

    [Fact]
    public void News_come_though_who_asked_is_gone()
    {
        using var server = new ResourceServer();
        server.Files["text"] = "é"u8.ToArray();
        var answers = new List<string>();
        Scene.Create("Main").Add<MainLoop>();
        var notice = Scene.Create("Notice").Add<Notice>();
        notice.GetJson("", answers.Add);
        notice.GetJson(server.Address + "text", answers.Add);
        notice.GetJson(server.Address + "missing", answers.Add);
        Assert.Equal(2, notice.requestIndex);
        notice.Object.Destroy();
        Play.RunFrames(3);
        Assert.Equal(["é", ""], answers);
        Assert.Empty(notice.requestList);
    }
}
