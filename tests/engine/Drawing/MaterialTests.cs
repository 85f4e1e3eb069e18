using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine.Tests;

public sealed class MaterialTests : EngineTest
{
    private static readonly Color red = new(1, 0, 0);
    private static readonly Color green = new(0, 1, 0);

    [Fact]
    public void A_material_is_read_with_all_kinds_of_values()
    {
        File.WriteAllBytes(Path.Combine(Assets.Folder, "wood.png"), new Texture(1, 1, [1, 2, 3, 255]).ToPng());
        Write("burning.material", """
            {
                "Shader": "Dissolve", "Blend": "Add", "Keywords": ["GRAY_ON"],
                "Values": {
                    "_SliceAmount": 0.25, "_BurnColor": "#ff0000", "_Place": [1, 2], "_Points": [[1, 2, 3, 4], [5, 6, 7, 8]],
                    "_Mask": "wood.png", "_MainTex": { "Texture": "wood.png", "Tiling": [2, 3] }
                }
            }
            """);
        var material = Assets.Get<Material>("burning.material");
        Assert.Equal(("Dissolve", Blend.Add), (material.Shader, material.Blend));

        var copy = Assets.Copy(material);
        material.Values.Set("_SliceAmount", 1);
        foreach (var values in (ShaderValues[])[material.Values, copy.Values])
        {
            Assert.Equal(red, values.GetColor("_BurnColor"));
            Assert.Equal(new Vector4(1, 2, 0, 0), values.GetVector("_Place"));
            Assert.Equal(new Vector4(5, 6, 7, 8), values.GetVectors("_Points")[1]);
            Assert.Equal(Assets.Get<Texture>("wood.png"), values.GetTexture("_Mask"));
            Assert.Equal(new Vector2(2, 3), values.GetPlacedTexture("_MainTex").Tiling);
        }

        Assert.Equal(0.25f, copy.Values.GetNumber("_SliceAmount"));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Masks_cut_what_is_drawn_after_them()
    {
        var mark = new Stencil(1, Compare.Always, StencilAction.Replace);
        var picture = Draw(
            new Painted(new Rect(100, 0, 100, 400), new Cut(Stencil: mark, Invisible: true)),
            new Painted(new Rect(0, 200, 300, 200), new Cut(Stencil: new Stencil(1, Compare.Equal))),
            new Painted(new Rect(0, 0, 300, 200), new Cut(new Rect(50, 50, 20, 20))));
        Assert.Equal([Color.Black, red, Color.Black], [picture[50, 300], picture[150, 300], picture[250, 300]]);
        Assert.Equal([red, Color.Black, Color.Black], [picture[60, 60], picture[80, 60], picture[60, 80]]);
    }

    [Fact]
    public void Materials_blend_hide_and_have_values_that_renderers_may_replace()
    {
        var solid = new Material { Shader = "Unlit" };
        solid.Values.Set("_Color", green);
        var own = new ShaderValues();
        own.Set("_Color", Color.White);
        var everywhere = new Rect(0, 0, 300, 400);
        var picture = Draw(
            new Painted(new Rect(0, 0, 100, 400), default, new Material { Blend = Blend.Add }),
            new Painted(new Rect(0, 0, 200, 400), default, solid), // black, since red has no green
            new Painted(new Rect(200, 0, 100, 400), default, solid, own));
        Assert.Equal([red, Color.Black, red], [picture[50, 300], picture[150, 300], picture[250, 300]]);

        solid.Values.Set("_Color", Color.White);
        picture = Draw(
            new Painted(new Rect(0, 0, 100, 400), default, solid, Depth: -5),
            new Painted(everywhere, default, new Material { Shader = "Tint" }));
        Assert.Equal([red, Color.White], [picture[50, 300], picture[150, 300]]);
    }

    [Fact]
    public void Who_looks_through_glass_sees_what_is_behind_it_though_it_writes_depths()
    {
        var glass = new Material { DepthWriting = Switch.On };
        glass.Values.Set("_Color", new Color(0, 0, 0, 0.5f));
        var everywhere = new Rect(0, 0, 300, 400);
        var picture = Draw(new Painted(everywhere, default, glass, Depth: -5), new Painted(everywhere, default, new Material { Shader = "Unlit" }));
        Assert.Equal(0.5f, picture[150, 200].R, 0.01f);
    }

    [Fact]
    public void Every_shader_of_the_engine_can_be_used()
    {
        var names = typeof(Shader).Assembly.GetManifestResourceNames().Where(static name => name.EndsWith(".shader", StringComparison.Ordinal)).ToList();
        Assert.True(names.Count > 8);
        foreach (var name in names)
            Draw(new Painted(new Rect(0, 0, 300, 400), new Cut(Stencil: new Stencil(1, Compare.Always, StencilAction.Replace)), new Material { Shader = name[..^7] }));
        Assert.Empty(Play.Errors);
        Assert.Null(Shader.Find("Nothing"));
        Assert.NotNull(Shader.Find("UI/Gray"));
    }

    [Fact]
    public void The_graphics_card_keeps_nothing_alive()
    {
        using var window = new Window("Materials");
        Play.Drawing = window;
        Write("own.shader", "vec4 paint() { return picture(); }");
        var shown = Show();
        Play.RunFrames();
        Game.GiveMemoryBack();
        GC.Collect();
        Assert.DoesNotContain(shown, static one => one.IsAlive);
        Play.RunFrames(); // takes them from the card
        Assert.Empty(Play.Errors);

        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference[] Show()
        {
            var (shader, texture, target) = (Assets.Get<Shader>("own.shader"), new Texture(8, 8), new RenderTexture(8, 8));
            target.Draw(texture, new Material { Shader = "own" });
            shader.DestroyNow(); // as its bundle does
            return [new WeakReference(shader), new WeakReference(texture), new WeakReference(target)];
        }
    }

    [Fact]
    public void A_shader_may_come_after_the_first_who_wants_it()
    {
        using var window = new Window("Materials");
        window.WarmUp(new Material { Shader = "late" });
        Assert.Single(Play.Errors);

        Write("late.shader", "vec4 paint() { return vec4(0, 1, 0, 1); }");
        var picture = Draw(new Painted(new Rect(0, 0, 300, 400), default, new Material { Shader = "late" }));
        Assert.Equal(green, picture[150, 200]);
    }

    [Fact]
    public void An_effect_that_fails_leaves_the_picture_as_it_is()
    {
        using var window = new Window("Effects");
        Play.Drawing = window;
        Screen.Fit(300, 400);
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Background = green;
        camera.Add<Failing>();
        Play.RunFrames();
        Assert.Equal(green, window.Capture()[150, 200]);
        Assert.StartsWith("/Camera: Failing: ", Assert.Single(Play.Errors), StringComparison.Ordinal);
    }

    /// <summary>What it looks like on a screen of 300 by 400 pixels, one for each unit.</summary>
    private Texture Draw(params Painted[] painted)
    {
        using var window = new Window("Materials");
        Screen.Fit(300, 400);
        Play.Drawing = window;
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(150, 200, -10);
        camera.OrthographicSize = 200;
        var painter = Scene.Create("Painter").Add<Painter>();
        painter.Painted = painted;
        Play.RunFrames();
        camera.Object.DestroyNow();
        painter.Object.DestroyNow();
        return window.Capture();
    }

    private sealed record Painted(Rect Place, Cut Cut, Material? Material = null, ShaderValues? Values = null, float Depth = 0);

    private sealed class Failing : Component, IImageEffect
    {
        public void Draw(RenderTexture source, RenderTexture target) => throw new InvalidOperationException("It can't.");
    }

    private sealed class Painter : Renderer
    {
        [NotStored] public Painted[] Painted = [];

        protected override void Draw(DrawList list)
        {
            foreach (var item in Painted)
            {
                (list.Cut, list.Values) = (item.Cut, item.Values);
                list.AddQuad(null, default, item.Place, Matrix4x4.CreateTranslation(0, 0, item.Depth), red, item.Material);
            }
        }
    }
}
