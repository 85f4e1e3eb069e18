using System.Numerics;
using CaptureImage;
using Engine;
using Engine.Tests;
using War.Render;

namespace Framework.Tests;

/// <summary>What is seen in a real window.</summary>
public sealed class PictureTests : EngineTest
{
    private static readonly Color blue = new(0.2f, 0.4f, 0.8f);

    private readonly Window window = new("Pictures");
    private readonly Camera camera;

    public PictureTests()
    {
        Screen.Fit(300, 400);
        Play.Drawing = window;
        camera = Scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.Background = Color.Clear;
    }

    public override void Dispose()
    {
        base.Dispose();
        window.Dispose();
    }

    [Fact]
    public void A_screenshot_is_what_the_window_shows()
    {
        AddSquare();
        CaptureScreenshotMgr.Instance.CaptureScreenshot();
        Play.RunFrames(3);

        var path = Directory.GetFiles(CaptureScreenshotMgr.Instance.ScreenshotPath()).Single();
        Assert.Matches(@"[\\/]\d{14}\.jpg$", path);
        var saved = Texture.Decode(File.ReadAllBytes(path));
        Assert.Equal((300, 400), (saved.Width, saved.Height));
        Assert.Equal(window.Capture().Pixels, saved.Pixels);
        Assert.Equal(blue, saved[150, 200]);
    }

    [Fact]
    public void The_space_bar_saves_twice_the_size()
    {
        Scene.Create("Developer").Add<screenshot>();
        Play.Press(Key.Space);
        Play.RunFrames();

        var saved = Texture.Decode(File.ReadAllBytes(Directory.GetFiles(Folders.Persistent, "shot_*.png").Single()));
        Assert.Equal((600, 800, 300), (saved.Width, saved.Height, Screen.Width));
    }

    [Fact]
    public void A_camera_draws_into_a_texture_that_keeps_its_name()
    {
        AddSquare();
        var picture = RenderObjectTool.Instance.RenderSceneObject(null, "hero", 30, 40, camera)!;
        var copy = CaptureScreenshotMgr.Instance.DeCompress(picture);
        Assert.Equal(blue, copy[15, 20]);
        Assert.Equal(0, copy[1, 1].A);

        Assert.Same(picture, RenderObjectTool.Instance.RenderSceneObject(null, "hero", 30, 40, camera));
        Assert.NotSame(picture, RenderObjectTool.Instance.RenderSceneObject(null, "hero", 40, 40, camera));
        Assert.Null(RenderObjectTool.Instance.RenderSceneObject(null, "hero", 40, 40, null));
        RenderObjectTool.Instance.ReleaseRenderTexture("hero");
    }

    [Fact]
    public void Baked_light_comes_and_goes_with_its_template()
    {
        var floor = Scene.Create("Floor");
        floor.Transform.Angles = new Vector3(-90, 0, 0);
        var renderer = floor.Add<MeshRenderer>();
        renderer.Mesh = Square();
        Play.RunFrames();
        var bright = window.Capture()[150, 200];

        var half = new Texture(1, 1);
        half.Fill(new Color(0.5f, 0.5f, 0.5f));
        var info = Scene.Create("Template").Add<TemplateLightmapInfo>();
        info.Enabled = false;
        info.lightmapBakingSet.Add(new TemplateLightmapInfo.LightmapDataBaked { lightmapColor = half });
        info.rendererSet.Add(new TemplateLightmapInfo.RendererInfo { renderer = renderer });
        info.Enabled = true;
        Play.RunFrames();
        Assert.Equal(bright.R / 2, window.Capture()[150, 200].R, tolerance: 0.01f);

        info.Object.Destroy();
        Play.RunFrames(2);
        Assert.Equal(bright, window.Capture()[150, 200]);
    }

    [Fact]
    public void A_filled_sprite_lets_the_ground_shine_through()
    {
        camera.Background = Color.White;
        var half = new Texture(100, 100);
        half.Fill(Color.Clear);
        half[75, 50] = blue;
        var clock = Scene.Create("Clock");
        clock.Active = false;
        clock.Add<FilledSprite>().sprite = half.Whole;
        clock.Active = true;
        Play.RunFrames();
        Assert.Equal(Color.White, window.Capture()[140, 200]);
    }

    [Fact]
    public void A_lamp_throws_a_flat_shadow()
    {
        camera.Background = Color.White;
        var wall = Scene.Create("Wall");
        (wall.Transform.Position, wall.Transform.Angles) = (new Vector3(0, 0, 4), new Vector3(-90, 0, 0));
        var lamp = Scene.Create("Lamp").Add<Light>();
        lamp.Transform.Position = new Vector3(0, 2, -4);
        var shadow = Scene.Create("Shadow").Add<PlanarShadow>();
        shadow.Enabled = false;
        (shadow.sun, shadow.projectPlane, shadow.Enabled) = (lamp, wall, true);

        var thrower = Scene.Create("Square");
        thrower.Transform.Angles = new Vector3(-90, 0, 0);
        var renderer = thrower.Add<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (Square(), new Material { Shader = "PlanarShadow" });
        Play.RunFrames();

        // It is twice as large, and as far below the middle as the lamp is above. One unit has 40 pixels.
        var picture = window.Capture();
        Assert.Equal([false, false, true, true, false], new[] { 200, 175, 145, 95, 65 }.Select(y => picture[150, y].R < 1));
    }

    private static void AddSquare()
    {
        var white = new Texture(100, 100);
        white.Fill(Color.White);
        var sprite = Scene.Create("Square").Add<SpriteRenderer>();
        (sprite.Sprite, sprite.Color) = (white.Whole, blue);
    }

    private static Mesh Square()
    {
        var mesh = new Mesh();
        foreach (var corner in (Vector2[])[new(0, 0), new(0, 1), new(1, 1), new(1, 0)])
        {
            mesh.Vertices.Add(new Vector3(corner.X - 0.5f, 0, corner.Y - 0.5f));
            mesh.Normals.Add(Vector3.UnitY);
            mesh.SecondUv.Add(corner);
        }

        mesh.Triangles.AddRange([0, 1, 2, 2, 3, 0]);
        mesh.Apply();
        return mesh;
    }
}
