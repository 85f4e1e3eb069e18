using System.Numerics;

namespace Engine.Tests;

public sealed class ViewTests : EngineTest
{
    private static readonly (int Width, int Height)[] windows = [(900, 1200), (720, 1280), (450, 1050), (1600, 900)];

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 0)]
    [InlineData(false, 50)] // from above, onto the ground
    public void A_part_of_the_world_stays_whole_and_large_in_every_window(bool isFlat, float tilt)
    {
        var camera = AddCamera();
        camera.Orthographic = isFlat;
        camera.Transform.Angles = new Vector3(tilt, 0, 0);
        camera.Transform.Position = new Vector3(1, 2, 0) - (20 * camera.Transform.Forward);
        var kept = camera.Add<KeepInView>();
        (kept.Center, kept.Size) = (new Vector3(1, 1, 0), tilt > 0 ? new Vector3(7, 0, 12) : new Vector3(7, 12, 0));

        var canvas = Scene.Create("Canvas").Add<Canvas>();
        (canvas.Mode, canvas.Camera) = (CanvasMode.Camera, camera);

        foreach (var (width, height) in windows) // while it runs
        {
            Screen.Fit(width, height);
            Play.RunFrames();
            var seen = Box.Empty;
            for (var corner = 0; corner < 8; corner++)
                seen = seen.With(camera.WorldToScreen(kept.Center + (kept.Size * (new Vector3(corner & 1, (corner >> 1) & 1, corner >> 2) - new Vector3(0.5f)))));
            AssertFills(new Rect(seen.Min.X, seen.Min.Y, seen.Size.X, seen.Size.Y));

            // A canvas before the camera fills the picture all the same.
            Assert.True(Vector2.Distance(Play.PointOf("Canvas"), new Vector2(Screen.Width, Screen.Height) / 2) < 0.1f);
        }
    }

    [Fact]
    public void A_level_on_a_canvas_stays_whole_and_large_in_every_window()
    {
        var canvas = Scene.Create("Canvas").Add<Canvas>();
        canvas.Add<CanvasScaler>().ScreenMatch = ScreenMatch.Expand;
        var level = Scene.Create("Level", canvas.Object).Add<KeepOnCanvas>().Get<UiRect>();
        (level.SizeDelta, level.Pivot) = (new Vector2(800, 1000), new Vector2(0, 0.3f));
        foreach (var (width, height) in windows)
        {
            Screen.Fit(width, height);
            Play.RunFrames();
            var (min, max) = (level.PointToWorld(new Vector3(level.Rect.Min, 0)), level.PointToWorld(new Vector3(level.Rect.Max, 0)));
            AssertFills(new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y));
        }
    }

    [Fact]
    public void Without_a_camera_it_says_so_once_and_the_rest_wakes()
    {
        Diary.Lines.Clear();
        Scene.Create(Template("""{ "KeepInView": {}, "children": [{ "name": "Child", "Engine.Tests.Diary": {} }] }"""));
        Play.RunFrames(2);
        Assert.Contains("ILens", Assert.Single(Play.Errors));
        Assert.Equal("Child create", Diary.Lines[0]);
    }

    [Fact]
    public void In_a_narrow_picture_a_camera_sees_as_much_from_side_to_side()
    {
        var camera = AddCamera();
        camera.UsualAspect = 9 / 16f;
        foreach (var isFlat in (bool[])[true, false])
        {
            camera.Orthographic = isFlat;
            Screen.Fit(720, 1280);
            var usual = camera.ViewportToWorld(Vector2.One, 10);
            Screen.Fit(450, 1050);
            Assert.Equal(usual.X, camera.ViewportToWorld(Vector2.One, 10).X, 0.001f);
            Assert.Equal(new Vector2(450, 1050), Flat(camera.WorldToScreen(camera.ViewportToWorld(Vector2.One, 10))));
            Screen.Fit(900, 1200);
            Assert.Equal(usual.Y, camera.ViewportToWorld(Vector2.One, 10).Y, 0.001f);
        }
    }

    [Fact]
    public void The_camera_glides_to_the_view_that_was_activated_last()
    {
        var camera = AddCamera();
        var start = AddView("Start", 0);
        var game = AddView("Game", 10);
        game.Object.Active = false;
        Play.RunFrames();
        Assert.Equal(0, camera.Transform.Position.X); // the first one is there at once

        game.Object.Active = true;
        game.FieldOfView = 40;
        Play.Run(0.5f);
        Assert.Equal(5, camera.Transform.Position.X, 0.2f);
        Assert.Equal(50, camera.FieldOfView, 0.5f);

        game.Object.Active = false; // half way: it turns round without a jump
        Play.RunFrames();
        Assert.Equal(5, camera.Transform.Position.X, 0.2f);
        Play.Run(1);
        Assert.Equal(0, camera.Transform.Position.X);

        game.Show();
        Play.Run(1.1f);
        start.Show(); // the other one stays on
        Play.Run(1.1f);
        Assert.Equal(0, camera.Transform.Position.X);

        start.Priority = 1;
        game.Show();
        Play.Run(1.1f);
        Assert.Equal(0, camera.Transform.Position.X);

        start.Object.Active = game.Object.Active = false; // nobody's: games may move it
        camera.Transform.Position = new Vector3(3, 0, 0);
        Play.RunFrames();
        Assert.Equal(3, camera.Transform.Position.X);
    }

    /// <summary>Who is followed would run out of the picture meanwhile.</summary>
    [Fact]
    public void The_camera_goes_along_with_a_moving_view_while_it_leaves_it()
    {
        var camera = AddCamera();
        var race = AddView("Race", 0);
        Play.RunFrames();
        AddView("End", 10);
        Play.RunFrames();
        race.Transform.Position = new Vector3(6, 0, 0);
        Play.Run(0.5f);
        Assert.Equal(8, camera.Transform.Position.X, 0.2f);

        race.Object.DestroyNow();
        Play.RunFrames();
        Assert.Equal(8, camera.Transform.Position.X, 0.3f);
    }

    [Fact]
    public void A_follower_keeps_its_distance_and_its_limits()
    {
        Screen.Fit(600, 800); // the camera sees 7.5 × 10
        var camera = AddCamera();
        var target = Scene.Create("Target").Transform;
        target.Position = new Vector3(0, -1, 0);
        var follower = camera.Add<SmoothFollow>();
        follower.Target = target;
        follower.Share = new Vector3(0.5f, 1, 1);
        Play.RunFrames();
        Assert.Equal(new Vector3(0, 0, -10), camera.Transform.Position);

        target.Position = new Vector3(20, 9, 0);
        Play.Run(0.1f);
        Assert.InRange(camera.Transform.Position.Y, 0.5f, 5);
        Play.Run(3);
        Assert.True(Vector3.Distance(new Vector3(10, 10, -10), camera.Transform.Position) < 0.01f);

        follower.Limits = new Rect(-5, 0, 12, 8); // narrower than the target's way, and lower than the picture
        follower.Jump();
        Assert.Equal(new Vector3(7 - 3.75f, 4, -10), camera.Transform.Position);
    }

    [Fact]
    public void A_shaken_picture_comes_back_to_its_place()
    {
        var camera = AddCamera();
        var seen = new Seen();
        Play.Drawing = seen;
        Play.RunFrames();
        var calm = seen.ToClip;
        Scene.Create("Stone").Add<ShakeSource>().Shake();
        Time.Scale = 0; // behind a dialog too
        var way = 0f;
        for (var frame = 0; frame < 12; frame++)
        {
            Play.RunFrames();
            way = Math.Max(way, Math.Abs(seen.ToClip.M41 - calm.M41));
            Assert.Equal(new Vector3(0, 0, -10), camera.Transform.Position);
        }

        Assert.InRange(way, 0.01f, 0.2f);
        Play.Run(0.3f);
        Assert.Equal(calm, seen.ToClip);
    }

    /// <summary>It lies below the header, and touches two opposite sides of the room that is left.</summary>
    private static void AssertFills(Rect seen)
    {
        var header = 128 * Math.Min(Screen.Width / 720f, Screen.Height / 1280f);
        var (left, right) = (seen.X, Screen.Width - seen.Max.X);
        var (low, high) = (seen.Y, Screen.Height - header - seen.Max.Y);
        Assert.Equal(left, right, 0.5f);
        Assert.Equal(low, high, 0.5f);
        Assert.Equal(0, Math.Min(left, low), 0.5f);
    }

    private static Vector2 Flat(Vector3 point) => new(MathF.Round(point.X), MathF.Round(point.Y));

    private static Camera AddCamera()
    {
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Object.Tag = Camera.MainTag;
        camera.Transform.Position = new Vector3(0, 0, -10);
        return camera;
    }

    private static CameraView AddView(string name, float x)
    {
        var view = Scene.Create(name).Add<CameraView>();
        view.Transform.Position = new Vector3(x, 0, 0);
        return view;
    }

    /// <summary>What the first camera drew last.</summary>
    private sealed class Seen : IDrawing
    {
        private bool isFirst = true;

        public Matrix4x4 ToClip { get; private set; }

        public void Draw(in View view, DrawList list)
        {
            if (isFirst)
                ToClip = view.ToClip;
            isFirst = false;
        }

        public void Present() => isFirst = true;
    }
}
