using System.Numerics;

namespace Engine.Tests;

/// <summary>What is seen, and in which order: all worked out without a window.</summary>
public sealed class PictureTests : EngineTest
{
    private readonly Camera camera;
    private readonly Recorder recorder = new();

    public PictureTests()
    {
        camera = Scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        Play.Drawing = recorder;
    }

    [Fact]
    public void Sorting_layers_come_before_orders_and_groups_stay_together()
    {
        Write("engine.json", """{ "SortingLayers": ["Default", "Hud"] }""");
        Add("hud", layer: "Hud", order: -5);
        var group = Scene.Create("group").Add<SortingGroup>();
        group.SortingOrder = 1;
        Add("grouped top", order: 100).Object.SetParent(group.Object);
        Add("grouped bottom", order: -100).Object.SetParent(group.Object);
        var inner = Scene.Create("inner", group.Object).Add<SortingGroup>();
        Add("grouped middle", layer: "Hud", order: 900).Object.SetParent(inner.Object);
        Add("before", order: 0);
        Add("after", order: 2);
        Add("last", order: 100_000);
        Add("first", order: -100_000);
        Assert.Equal(["first", "before", "grouped bottom", "grouped middle", "grouped top", "after", "last", "hud"], Seen());
        Assert.Equal("Hud", Scene.Find("hud")!.Get<SpriteRenderer>().SortingLayer);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Who_leaves_a_group_is_seen_at_once_also_after_a_snapshot()
    {
        var member = Add("member");
        member.Object.SetParent(Scene.Create("group").Add<SortingGroup>().Object);
        Tweens.CallLater(0, () =>
        {
            camera.Render(new RenderTexture(8, 8));
            member.Object.SetParent(null);
        });
        Assert.Equal(["member", "member"], Seen());
    }

    [Fact]
    public void Cameras_leave_out_what_lies_beside_their_view()
    {
        Add("seen").Transform.Position = new Vector3(2.9f, 0, 0); // reaches into the picture, which is 5.6 wide
        Add("beside").Transform.Position = new Vector3(4, 0, 0);
        Add("behind").Transform.Position = new Vector3(0, 0, -11);
        Add("grouped").Add<SortingGroup>().Transform.Position = new Vector3(4, 0, 0);
        Assert.Equal(["seen"], Seen());
        Assert.True(Scene.Find("seen")!.Get<Renderer>().IsVisible);
        Assert.False(Scene.Find("beside")!.Get<Renderer>().IsVisible);
    }

    [Fact]
    public void Who_fails_hides_nobody_else()
    {
        var group = Scene.Create("group").Add<SortingGroup>().Object;
        Scene.Create("failing").Add<Failing>();
        Scene.Create("failing member", group).Add<Failing>();
        Add("member").Object.SetParent(group);
        Add("other");
        Assert.Equal(["member", "other"], Seen().Order());
        Assert.Equal(2, Play.Errors.Count);
    }

    [Fact]
    public void A_camera_that_fails_keeps_its_own_target()
    {
        (camera.Orthographic, camera.NearPlane) = (false, 0);
        Assert.ThrowsAny<ArgumentException>(() => camera.Render(new RenderTexture(8, 8)));
        Assert.Null(camera.Target);
    }

    [Fact]
    public void Sprites_take_the_size_they_are_given_or_their_own()
    {
        var renderer = Add("sprite");
        Assert.Equal(new Vector3(1, 1, 0), renderer.Bounds.Size);

        var copy = Scene.Create(renderer.Object).Get<SpriteRenderer>();
        copy.Sprite = new Texture(300, 100).Whole;
        Assert.Equal(new Vector2(3, 1), copy.DrawnSize);

        copy.Size = new Vector2(4, 2);
        copy.Sprite.Pivot = Vector2.Zero;
        copy.FlipX = true;
        Assert.Equal(new Box(new Vector3(-4, 0, 0), new Vector3(0, 2, 0)), copy.Bounds);
    }

    [Fact]
    public void Own_materials_and_values_leave_the_shared_one_alone()
    {
        var shared = new Material { Shader = "Grey" };
        var (a, b) = (Add("a"), Add("b"));
        (a.Material, b.Material) = (shared, shared);
        a.OwnMaterial.Values.Set("_Grayness", 0.5f);
        Assert.Equal("Grey", a.Material!.Shader);
        Assert.Same(a.OwnMaterial, a.Material);
        Assert.Same(shared, b.Material);
        Assert.True(shared.Values.IsEmpty);
    }

    [Fact]
    public void Points_are_found_through_a_part_of_the_picture_and_on_a_canvas()
    {
        camera.Viewport = new Rect(0.5f, 0, 0.5f, 0.5f);
        Assert.Equal(new Rect(360, 0, 360, 640), camera.Area);
        Assert.Equal(new Vector3(540, 320, 10), camera.WorldToScreen(Vector3.Zero));
        Assert.Equal(new Vector2(0.5f), camera.ScreenToViewport(new Vector2(540, 320)));

        var canvas = Scene.Create("Canvas").Add<Canvas>();
        var rect = (UiRect)canvas.Transform;
        var point = camera.WorldToCanvas(new Vector3(1, 2, 0), rect);
        Assert.Equal(new Vector2(180 + 64, -320 + 128), point);
        Assert.True(Vector3.Distance(new Vector3(1, 2, 0), camera.CanvasToWorld(point!.Value, rect, 10)) < 0.001f);
    }

    [Fact]
    public void Scenery_gives_the_scene_its_settings_while_it_is_there()
    {
        SceneSettings.Current.FogEnd = 7;
        var template = Template("""{ "name": "Level", "Light": {}, "Scenery": { "Settings": { "Fog": true, "FogColor": "#ff0000", "Sun": "/" } } }""");
        var level = Scene.Create(template);
        Assert.True(SceneSettings.Current is { Fog: true, FogEnd: 300, FogColor: { R: 1, G: 0 } });
        Assert.Equal(level.Get<Light>(), SceneSettings.Current.Sun);

        SceneSettings.Current.Fog = false; // as games do
        Assert.True(level.Get<Scenery>().Settings.Fog);
        level.DestroyNow();
        Assert.Equal(7, SceneSettings.Current.FogEnd);

        var (old, next) = (Scene.Create(template), Scene.Create(template)); // the next level comes before the old one goes
        old.DestroyNow();
        Assert.Equal(next.Get<Light>(), SceneSettings.Current.Sun);
        next.DestroyNow();
        Assert.Equal(7, SceneSettings.Current.FogEnd);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Textures_of_old_sizes_go_and_others_are_lent_again()
    {
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.DepthTextureMode = DepthTextureMode.Depth;
        var effect = camera.Object.Add<Inverted>();
        var seen = new HashSet<RenderTexture>();
        for (var size = 100; size < 160; size++)
        {
            Screen.Fit(size, size * 2);
            for (var frame = 0; frame < 2; frame++)
            {
                Play.RunFrames();
                seen.Add(effect.Source!);
                seen.Add((RenderTexture)Shader.Globals.GetTexture("_CameraDepthTexture")!);
            }
        }

        Assert.Equal(2, seen.Count(static texture => texture != null));
        Assert.InRange(seen.Count, 120, 180);
        Shader.Globals.Clear(); // as when a game is over
        Game.GiveMemoryBack();
        Assert.DoesNotContain(seen, static texture => texture != null);

        var lent = RenderTexture.Borrow(8, 8);
        lent.Filter = TextureFilter.Nearest;
        lent.Return();
        lent.Return();
        Assert.Equal((lent, TextureFilter.Smooth), (RenderTexture.Borrow(8, 8), lent.Filter));
        Assert.NotEqual(lent, RenderTexture.Borrow(8, 8));
    }

    [Fact]
    public void Trails_follow_and_fade()
    {
        Play.Drawing = null;
        var trail = Scene.Create("Trail").Add<TrailRenderer>();
        (trail.Lifetime, trail.PointDistance) = (0.5f, 0.5f);
        for (var i = 0; i < 60; i++)
        {
            trail.Transform.Position += new Vector3(0.1f, 0, 0);
            Play.RunFrames();
        }

        Assert.InRange(trail.Points.Count, 5, 8); // half a second is three units long
        Assert.Equal(trail.Transform.Position, trail.Points[^1]);
        Assert.InRange(trail.Bounds.Size.X, 2, 3.5f);

        trail.IsEmitting = false;
        Play.Run(seconds: 1);
        Assert.Empty(trail.Points);
    }

    [Fact]
    public void Frames_full_of_moving_things_allocate_nothing()
    {
        using var window = new Window("Quiet");
        Play.Drawing = window;
        var group = Scene.Create("Group").Add<SortingGroup>().Object;
        Scene.Create("Mask", group).Add<SpriteMask>().Sprite = new Texture(10, 10).Whole;
        Add("Tiled").Type = ImageType.Tiled;
        Add("Masked").MaskInteraction = MaskInteraction.VisibleInside;
        Add("Grey").OwnMaterial.Shader = "Grey";
        Scene.Find("Masked")!.SetParent(group);
        var line = Scene.Create("Line").Add<LineRenderer>();
        line.Points.AddRange([Vector3.Zero, Vector3.UnitX, Vector3.UnitY]);
        (line.Rounding, line.Loop) = (4, true);

        var mesh = new Mesh();
        mesh.Vertices.AddRange([Vector3.Zero, Vector3.UnitY, Vector3.UnitX]);
        mesh.Triangles.AddRange([0, 1, 2]);
        mesh.Apply();
        var solid = Scene.Create("Mesh").Add<MeshRenderer>();
        solid.Mesh = mesh;
        solid.Add<TrailRenderer>().Lifetime = 0.2f;
        solid.Add<Shaker>();
        Play.RunFrames(200);

        Assert.Equal(0, Play.BytesOfFrames(100));
        Assert.Empty(Play.Errors);
    }

    private static SpriteRenderer Add(string name, string layer = "Default", int order = 0)
    {
        var added = Scene.Create(name).Add<SpriteRenderer>();
        added.Sprite = new Texture(100, 100).Whole;
        (added.SortingLayer, added.SortingOrder) = (layer, order);
        return added;
    }

    private List<string> Seen()
    {
        recorder.Seen.Clear();
        Play.RunFrames();
        return recorder.Seen;
    }

    private sealed class Failing : Renderer
    {
        public override Box Bounds => throw new InvalidOperationException("It has none.");

        protected override void Draw(DrawList list)
        {
        }
    }

    private sealed class Shaker : Component
    {
        protected override void OnUpdate() => Transform.LocalPosition = new Vector3(MathF.Sin(Time.Now * 9), 0, 0);
    }

    private sealed class Inverted : Component, IImageEffect
    {
        public RenderTexture? Source { get; private set; }

        public void Draw(RenderTexture source, RenderTexture target) => Source = source;
    }

    private sealed class Recorder : IDrawing
    {
        public List<string> Seen { get; } = [];

        public void Draw(in View view, DrawList list)
        {
            for (var i = 0; i < list.Count; i++)
            {
                var texture = list[i].Texture;
                Seen.Add(Scene.FindAll<SpriteRenderer>().Find(sprite => sprite.Sprite!.Texture == texture)!.Object.Name);
            }
        }

        public void Present()
        {
        }
    }
}
