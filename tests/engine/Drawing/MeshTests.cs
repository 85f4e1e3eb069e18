using System.Numerics;

namespace Engine.Tests;

public sealed class MeshTests : EngineTest
{
    [Fact]
    public void A_mesh_bends_by_shapes_and_bones_and_can_be_baked()
    {
        var mesh = MakeWall();
        mesh.BlendShapes.Add(new BlendShape("Wide", [new(-1, 0, 0), new(-1, 0, 0), new(1, 0, 0), new(1, 0, 0)]));
        var renderer = Scene.Create("Wall").Add<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.BlendWeights = [0.5f];
        Assert.Equal(new Vector3(3, 2, 0), renderer.Bounds.Size);
        renderer.BlendWeights[0] = -0.5f;
        Assert.Equal(new Vector3(1, 2, 0), renderer.Bounds.Size);
        renderer.Mesh = MakeWall();
        Assert.Equal(new Vector3(2, 2, 0), renderer.Bounds.Size);
        renderer.Mesh = mesh;

        renderer.BlendWeights.Clear();
        mesh.BoneWeights.AddRange([new(0, 1), new(1, 1), new(1, 0.5f, 0, 0.5f), new(0, 1)]);
        renderer.Bones = [Scene.Create("Foot").Transform, Scene.Create("Head").Transform];
        renderer.Bones[1].Position = new Vector3(0, 2, 0);
        var baked = new Mesh();
        renderer.Bake(baked);
        Assert.Equal([new(-1, -1, 0), new(-1, 3, 0), new(1, 2, 0), new(1, -1, 0)], baked.Vertices);
        Assert.Equal(new Vector3(2, 2, 0), mesh.Bounds.Size);
    }

    [Fact]
    public void Normals_look_where_the_corners_go_clockwise()
    {
        var mesh = MakeWall();
        mesh.RecalculateNormals();
        Assert.All(mesh.Normals, normal => Assert.Equal(-Vector3.UnitZ, normal));
    }

    [Fact]
    public void A_damaged_mesh_file_is_reported()
    {
        File.WriteAllBytes(Path.Combine(Assets.Folder, "bad.mesh"), [9, 0, 0, 0, 1, 2, 3]);
        Assert.Null(Assets.Find<Mesh>("bad.mesh"));
        Assert.Equal(["bad.mesh: the mesh is cut off or damaged."], Play.Errors);
    }

    [Fact]
    public void A_colour_that_changes_all_the_time_takes_no_more_memory()
    {
        const int corners = 10_000;
        using var window = new Window("Dyes");
        Play.Drawing = window;
        using (var file = new BinaryWriter(File.Create(Path.Combine(Assets.Folder, "dyed.mesh"))))
        {
            file.Write(corners);
            file.Write(new byte[corners * (12 + 12 + 4)]); // places, normals, colours
            foreach (var number in new[] { 1, 3, 0, 1, 2, 1, 5 }) // a triangle, and a colour whose name has five letters
                file.Write(number);
            file.Write("paint"u8);
            file.Write(-1);
            file.Write(new byte[corners]);
        }

        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        var thing = Scene.Create("Thing").Add<MeshRenderer>();
        thing.Mesh = Assets.Get<Mesh>("dyed.mesh");
        var dye = thing.Add<Dyed>();
        Change(100);
        var before = GC.GetTotalMemory(forceFullCollection: true);
        Change(200);
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 100 * corners);

        void Change(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                dye.Set("paint", new Color(Chance.Value, 0, 0));
                Play.RunFrames();
            }
        }
    }

    [Fact]
    public void Meshes_stand_in_the_light_throw_shadows_and_are_seen_in_textures()
    {
        using var window = new Window("Meshes");
        Play.Drawing = window;
        SceneSettings.Current.Shadows = ShadowQuality.Hard;
        Scene.Create("Sun").Add<Light>().Transform.Angles = new Vector3(0, 45, 0); // shines to the right, into the picture
        AddWall("Ground", new Vector3(0, 0, 4), size: 20);
        AddWall("Wall", Vector3.Zero, size: 1);
        var seen = See();

        // The shadow falls four units to the right.
        var (lit, shadow, wall) = (seen[100, 150], seen[180, 100], seen[100, 100]);
        Assert.True(lit.R > shadow.R + 0.1f, $"{lit} {shadow}");
        Assert.Equal(lit, wall);
        Assert.Equal(lit, seen[20, 100]);
    }

    [Fact]
    public void Of_equal_things_some_may_throw_shadows_and_others_not()
    {
        using var window = new Window("Shadows");
        Play.Drawing = window;
        SceneSettings.Current.Shadows = ShadowQuality.Hard;
        Scene.Create("Sun").Add<Light>().Transform.Angles = new Vector3(0, 45, 0); // shines to the right, into the picture
        AddWall("Ground", new Vector3(0, 0, 4), size: 20);
        var thing = AddWall("Thing", new Vector3(0, 2, 0), size: 1).Get<MeshRenderer>();
        var ghost = AddWall("Ghost", new Vector3(0, -2, 0), size: 1).Get<MeshRenderer>();
        (ghost.Mesh, ghost.CastsShadows) = (thing.Mesh, false);
        var seen = See();

        var (lit, shadow, free) = (seen[20, 100], seen[180, 140], seen[180, 60]);
        Assert.True(lit.R > shadow.R + 0.1f, $"{lit} {shadow}");
        Assert.Equal(lit, free);
        Assert.Equal(lit, seen[100, 100]); // nor is anything seen there
    }

    [Fact]
    public void Things_with_and_without_pictures_may_stand_in_the_sun_in_any_order()
    {
        using var window = new Window("Pictures");
        Play.Drawing = window;
        var plain = Array.ConvertAll([-3, 3], x => AddWall("Plain", new Vector3(x, 0, 0), size: 1).Get<MeshRenderer>());
        var painted = AddWall("Painted", Vector3.Zero, size: 1).Get<MeshRenderer>();
        painted.OwnMaterial.Values.Set("_MainTex", new Texture(1, 1, [0, 0, 0, 255]));
        (painted.SortingOrder, plain[1].SortingOrder) = (1, 2);
        var seen = See();
        Assert.Equal(seen[40, 100], seen[160, 100]);
    }

    [Fact]
    public void Of_glass_that_writes_depths_only_the_front_is_seen()
    {
        using var window = new Window("Glass");
        Play.Drawing = window;
        var material = new Material { Shader = "Unlit", Blend = Blend.Alpha, DepthWriting = Switch.On };
        material.Values.Set("_Color", new Color(1, 1, 1, 0.5f));
        foreach (var x in new[] { -3, 3 })
            AddWall("Pane", new Vector3(x, 0, 0), size: 1).Get<MeshRenderer>().Materials.Add(material);
        var mesh = Scene.Find("Pane")!.Get<MeshRenderer>().Mesh!;
        mesh.Vertices.AddRange(mesh.Vertices.ConvertAll(static corner => corner + Vector3.UnitZ));
        mesh.Triangles.InsertRange(0, [6, 5, 4, 4, 7, 6]); // the back of a box
        mesh.Normals.AddRange(mesh.Normals.ConvertAll(static normal => -normal));
        mesh.Apply();
        var seen = See();
        Assert.Equal(seen[40, 100], seen[160, 100]);
    }

    [Fact]
    public void A_mesh_with_a_mistake_is_named_and_all_else_is_seen()
    {
        using var window = new Window("Mistakes");
        Play.Drawing = window;
        AddWall("Good", Vector3.Zero, size: 1);
        var bad = Array.ConvertAll(["Vertex", "Normals", "New part", "Keyword"], name => AddWall(name, new Vector3(4, 0, 0), size: 1).Get<MeshRenderer>());
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.Target = new RenderTexture(200, 200);
        camera.Render();

        bad[0].Mesh!.Triangles.AddRange([0, 1, 70]);
        bad[1].Mesh!.Normals.RemoveRange(1, 3);
        bad[2].Mesh!.SubMeshes.Add([70, 0, 1]); // which isn't applied
        bad[3].OwnMaterial.SetKeyword("2D", true);
        bad[0].Mesh!.Apply();
        bad[1].Mesh!.Apply();
        camera.Render();
        camera.Target.Read();
        Assert.NotEqual(Color.Black, camera.Target[100, 100]);
        Assert.StartsWith("/Vertex: MeshRenderer: ", Play.Errors[0], StringComparison.Ordinal);
        Assert.Equal(3, Play.Errors.Count); // and the new part, and the keyword
    }

    [Theory]
    [InlineData(20)]
    [InlineData(400)]
    public void A_sunny_ground_has_no_stripes(float size)
    {
        using var window = new Window("Ground");
        Play.Drawing = window;
        AddWall("Ground", Vector3.Zero, size).Transform.Angles = new Vector3(90, 0, 0);
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Orthographic = false;
        camera.Transform.Position = new Vector3(0, size / 4, -size / 4);
        camera.Transform.Angles = new Vector3(45, 0, 0);
        camera.Target = new RenderTexture(200, 200);
        camera.Render();
        camera.Target.Read();

        var lit = camera.Target[100, 100];
        Assert.True(lit.R > 0.9f, $"{lit}");
        for (var y = 50; y < 150; y++)
            for (var x = 50; x < 150; x++)
                Assert.True(MathF.Abs(camera.Target[x, y].R - lit.R) < 0.02f, $"{x}, {y}: {camera.Target[x, y]}");
    }

    [Fact]
    public void What_is_beside_the_picture_throws_its_shadow_on_a_wall_in_it()
    {
        using var window = new Window("Wall");
        Play.Drawing = window;
        Scene.Create("Sun").Add<Light>().Transform.Angles = new Vector3(60, 0, 0); // from above, into the picture
        AddWall("Wall", new Vector3(0, 0, 4), size: 40);
        var stone = AddWall("Stone", new Vector3(0, 9, 0), size: 1); // its shadow falls seven units
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.Target = new RenderTexture(200, 200);
        for (var frame = 0; frame < 3; frame++)
            Play.RunFrames();
        camera.Target.Read();

        var (lit, shadow) = (camera.Target[20, 141], camera.Target[100, 141]);
        Assert.True(lit.R > shadow.R + 0.1f, $"{lit} {shadow}");
        Assert.False(stone.Get<MeshRenderer>().IsVisible);
    }

    [Fact]
    public void Shade_takes_its_colour_from_around_and_fog_hides_what_is_far()
    {
        using var window = new Window("Air");
        Play.Drawing = window;
        var around = SceneSettings.Current;
        (around.AmbientMode, around.AmbientSideColor) = (AmbientMode.ThreeColors, new Color(1, 0, 0));
        around.AmbientColor = around.AmbientGroundColor = new Color(0, 1, 0);
        Scene.Create("Sun").Add<Light>().Transform.Angles = new Vector3(0, 180, 0); // from behind the wall
        AddWall("Wall", Vector3.Zero, size: 20);
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.Target = new RenderTexture(20, 20);
        var shade = See();
        Assert.True(shade.R > 0.3f && shade.G < 0.1f, $"{shade}");

        (around.Fog, around.FogColor, around.FogDensity) = (true, new Color(0, 0, 1), 0.1f);
        foreach (var mode in (FogMode[])[FogMode.Exponential, FogMode.ExponentialSquared])
        {
            around.FogMode = mode;
            var far = See(); // 10 units away, both come to the same
            Assert.Equal(1 - MathF.Exp(-1) + (shade.B * MathF.Exp(-1)), far.B, 0.02f);
        }

        Color See()
        {
            camera.Render();
            camera.Target!.Read();
            return camera.Target[10, 10];
        }
    }

    /// <summary>What the usual camera sees: five units to each side, at 20 pixels a unit.</summary>
    private static RenderTexture See()
    {
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        camera.Target = new RenderTexture(200, 200);
        camera.Render();
        camera.Target.Read();
        return camera.Target;
    }

    private static SceneObject AddWall(string name, Vector3 place, float size)
    {
        var renderer = Scene.Create(name).Add<MeshRenderer>();
        renderer.Mesh = MakeWall();
        renderer.Mesh.RecalculateNormals();
        renderer.Mesh.Apply();
        renderer.Transform.Position = place;
        renderer.Transform.LocalScale = new Vector3(size);
        return renderer.Object;
    }

    /// <summary>A square of two units that faces the usual camera.</summary>
    private static Mesh MakeWall()
    {
        var mesh = new Mesh();
        mesh.Vertices.AddRange([new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)]);
        mesh.Triangles.AddRange([0, 1, 2, 2, 3, 0]);
        mesh.Apply();
        return mesh;
    }
}
