using System.Numerics;
using Controller;
using Engine;
using Engine.Tests;
using Render;
using War.Common;
using War.Render;
using War.Script;

namespace Framework.Tests;

public sealed class SceneKitTests : EngineTest
{
    /// <summary>Two units wide and high, a part of a larger picture.</summary>
    private readonly Sprite sprite = new() { Texture = new Texture(400, 800), Area = new Rect(100, 200, 200, 200) };

    [Theory]
    [InlineData(0.0005f, FilledSprite.FillDirection.Top, true, new float[0])]
    [InlineData(1.7f, FilledSprite.FillDirection.Top, true, new float[] { -1, -1, -1, 1, 1, 1, 1, -1 })]
    [InlineData(0.25f, FilledSprite.FillDirection.Top, true, new float[] { 0, 0, 0, 1, 1, 1, 1, 0 })]
    [InlineData(0.125f, FilledSprite.FillDirection.Top, true, new float[] { 0, 0, 0, 1, 1, 1, 1, 1 })]
    [InlineData(0.25f, FilledSprite.FillDirection.Top, false, new float[] { -1, 0, -1, 1, 0, 1, 0, 0 })]
    [InlineData(0.125f, FilledSprite.FillDirection.Top, false, new float[] { -1, 1, -1, 1, 0, 1, 0, 0 })]
    [InlineData(0.25f, FilledSprite.FillDirection.Right, true, new float[] { 0, -1, 0, 0, 1, 0, 1, -1 })]
    public void A_sprite_fills_around_its_middle(float amount, FilledSprite.FillDirection from, bool clockwise, float[] corners)
    {
        var thing = Scene.Create("Clock");
        thing.Active = false;
        var filled = thing.Add<FilledSprite>();
        (filled.sprite, filled.fillDirection, filled.fillClockwise) = (sprite, from, clockwise);
        thing.Active = true;
        filled.fillAmount = amount;

        var mesh = thing.Get<MeshRenderer>().Mesh!;
        Assert.Equal((corners.Length / 2, corners.Length / 2 / 4 * 6), (filled.currentVertCount, mesh.Triangles.Count));
        for (var i = 0; i < mesh.Vertices.Count; i++)
        {
            var corner = new Vector2(corners[i * 2], corners[(i * 2) + 1]);
            Assert.Equal(0, Vector3.Distance(new Vector3(corner, 0), mesh.Vertices[i]), 0.001f);
            Assert.Equal(0, Vector2.Distance(new Vector2(0.5f, 0.375f) + (corner * new Vector2(0.25f, 0.125f)), mesh.Uv[i]), 0.001f);
        }
    }

    [Fact]
    public void A_sprites_shader_learns_its_place()
    {
        var shown = Scene.Create("Sprite").Add<SpriteRenderer>();
        shown.Sprite = sprite;
        shown.Object.Add<SpriteUVTranslate>();
        Play.RunFrames();
        Assert.Equal(new Vector4(0.25f, 0.25f, 0.5f, 0.25f), shown.Values.GetVector("_Rect"));
    }

    [Fact]
    public void An_outline_is_made_of_copies_behind_the_text()
    {
        var text = Scene.Create(Template("""
            {
                "namespace": "War.Render", "TextMesh": { "SortingOrder": 5 }, "OutlineTextMeshWrapper": { "m_ChildOffset": 0.5 },
                "children": [{ "name": "@@@@@@0", "TextMesh": {} }, { "name": "Other", "TextMesh": {} }, { "name": "@@@@@@1", "TextMesh": {} }],
            }
            """)).Get<OutlineTextMeshWrapper>();
        (text.text, text.color, text.outlineColor) = ("\u0E01\u0E48", Color.White, Color.Black);

        Assert.Equal(3, text.m_AllTextMesh.Count);
        Assert.All(text.m_AllTextMesh, static mesh => Assert.Equal("\u0E01\uF70A", mesh.Content));
        Assert.All(text.m_AllTextMesh[1..], static mesh => Assert.Equal((4, Color.Black), (mesh.SortingOrder, mesh.Color)));
        Assert.Equal(new Vector3(0.5f, -0.5f, 0.001f), text.m_AllTextMesh[2].Transform.LocalPosition);
        Assert.Equal(("", 4, Color.White), (text.Object.GetChild("Other").Get<TextMesh>().Content, text.Object.GetChild("Other").Get<TextMesh>().SortingOrder, text.color));

        OutlineTextMeshWrapper.outlineTextMeshWrapperSetHandle = static (_, _) => { };
        OutlineTextMeshWrapper.outlineTextMeshWrapperGetHandle = static (_, written) => written + "!";
        text.text = "ignored";
        Assert.Equal("\u0E01\uF70A!", text.text);
    }

    [Fact]
    public void Shaders_are_found_among_the_scenes_own_first()
    {
        Write("own.shader", "vec4 paint() { return vec4(1); }");
        Assert.Equal("Lit", ShaderCollectionWarmUp.Find("Lit")!.Name);
        Assert.Null(ShaderCollectionWarmUp.Find("None"));

        var shaders = Scene.Create("Shaders").Add<ShaderCollectionWarmUp>();
        shaders.m_Shaders.Add(Assets.Get<Shader>("own.shader"));
        shaders.m_ShaderVariantSets = [new Material()];
        Play.RunFrames();
        Assert.Same(shaders.m_Shaders[0], ShaderCollectionWarmUp.Find("own.shader"));
    }

    [Fact]
    public void A_camera_glides_to_its_goal_and_a_new_glide_replaces_the_old_one()
    {
        var done = new List<string>();
        var camera = Scene.Create("Camera").Add<CameraController>();
        camera.SetPosition(3, 4, -10);
        camera.SetPosition(1, 2, 0);
        Assert.Equal((new Vector3(1, 2, -10), new Vector2(1, 2)), (camera.Transform.Position, camera.GetPosition()));

        Time.Scale = 0;
        camera.MoveTo(5, 2, 1, () => done.Add("first"));
        Play.Run(0.5f);
        Assert.InRange(camera.GetPosition().X, 2.5f, 3.5f);
        camera.MoveTo(-5, 2, 1, () => done.Add("second"));
        Play.Run(1.1f);
        Assert.Equal(("second", new Vector3(-5, 2, -10)), (Assert.Single(done), camera.Transform.Position));

        camera.MoveTo(0, 0, 0, null);
        Assert.Equal(Vector2.Zero, camera.GetPosition());
    }

    [Fact]
    public void A_camera_arrives_though_it_is_hidden_on_the_way()
    {
        Scene.Create("Scripts").Add<LuaEnvironment>();
        var camera = Scene.Create("Camera").Add<CameraController>();
        var arrivals = 0;
        camera.MoveTo(5, 2, 0.5f, () => arrivals++);
        camera.Object.Active = false;
        Play.Run(0.6f);
        Assert.Equal((1, new Vector2(5, 2)), (arrivals, camera.GetPosition()));
    }

    [Theory]
    [InlineData(720, 1280, 1)]
    [InlineData(1080, 1920, 1)]
    [InlineData(1080, 2400, 1.25f)]
    [InlineData(1536, 2048, 1.3333f)]
    public void Things_grow_on_screens_of_another_shape(int width, int height, float factor)
    {
        Screen.Fit(width, height);
        var (thing, gone) = (Scene.Create("Thing").Transform, Scene.Create("Gone").Transform);
        thing.LocalScale = new Vector3(2);
        var top = Scene.Create("Top");
        top.Active = false;
        top.Add<ThreeDObjScale>().needScaleAdaptObj = [thing, gone];
        top.Active = true;
        gone.Object.DestroyNow();
        Play.RunFrames(2);
        Assert.Equal(2 * factor, thing.LocalScale.X, 0.001f);
    }

    [Theory]
    [InlineData(null, null)]
    [InlineData("Hello", "Hello")]
    [InlineData("\u0E48", "\u0E48")]
    [InlineData("\u0E1B\u0E48", "\u0E1B\uF705")]
    [InlineData("\u0E01\u0E48", "\u0E01\uF70A")]
    [InlineData("\u0E01\u0E48\u0E33", "\u0E01\u0E48\u0E33")]
    [InlineData("\u0E1B\u0E48\u0E33\u0E01", "\u0E1B\uF711\uF713\u0E32\u0E01")]
    [InlineData("\u0E1B\u0E48\u0E4D", "\u0E1B\uF711\uF713")]
    [InlineData("\u0E1B\u0E34\u0E48", "\u0E1B\uF701\uF713")]
    [InlineData("\u0E01\u0E34\u0E48", "\u0E01\u0E34\u0E48")]
    [InlineData("\u0E01\u0E38\u0E48", "\u0E01\u0E38\uF70A")]
    [InlineData("\u0E0E\u0E38", "\u0E0E\uF718")]
    [InlineData("\u0E10\u0E38\u0E0D\u0E39", "\uF700\u0E38\uF70F\u0E39")]
    public void Thai_marks_take_the_form_that_fits(string? written, string? shown) => Assert.Equal(shown, ThaiFontUtility.Adjust(written));
}
