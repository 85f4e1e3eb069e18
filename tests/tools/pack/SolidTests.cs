using System.Numerics;
using Engine;
using Pack.Solids;
using Mesh = Pack.Solids.Mesh;

namespace Pack.Tests;

public sealed class SolidTests : PackTest
{
    // A wrong turn, gap, overlap or doubled triangle changes the volume or leaves an open edge.
    [Theory]
    [InlineData("""{ "box": [1, 2, 3], "bevel": 0 }""", 6)]
    [InlineData("""{ "box": [2, 2, 2], "bevel": 1 }""", 4.19)]
    [InlineData("""{ "box": [2, 2, 2], "bevel": 0, "taper": 0.5 }""", 4.67)]
    [InlineData("""{ "box": [2, 2, 2], "bevel": 0, "taper": 0 }""", 2.67)]
    [InlineData("""{ "box": [1, 2, 3], "bevel": 0, "at": [2, 0, 0], "mirror": "x" }""", 12)]
    [InlineData("""{ "box": [1, 2, 3], "bevel": 0, "repeat": { "count": 3, "at": [2, 0, 0] }, "scale": [-1, 1, 1] }""", 18)]
    [InlineData("""{ "cylinder": [1, 2], "bevel": 0 }""", 6.28)]
    [InlineData("""{ "cylinder": [1, 2], "bevel": 0, "sides": 4 }""", 8)]
    [InlineData("""{ "cone": [1, 0, 3], "bevel": 0 }""", 3.14)]
    [InlineData("""{ "sphere": [1, 2, 3] }""", 25.13)]
    [InlineData("""{ "capsule": [1, 4] }""", 10.47)]
    [InlineData("""{ "torus": [2, 0.5] }""", 9.87)]
    [InlineData("""{ "lathe": [[1, 0], [1, 1], [2, 1], [2, 0], [1, 0]] }""", 9.42)]
    [InlineData("""{ "tube": [[0, 0, 0], [0, 4, 0]], "radius": 1 }""", 16.76)]
    [InlineData("""{ "extrude": "M1 0 A1 1 0 1 1 -1 0 A1 1 0 0 1 1 0 Z", "depth": 2, "bevel": 0 }""", 6.26)]
    [InlineData("""{ "extrude": "M0 0 C0 -5 5 -5 5 0 S10 5 10 0 V9 H0 Z", "depth": 1, "bevel": 0 }""", 90)]
    [InlineData("""{ "extrude": "M0 0 q2.5 -5 5 0 t5 0 v9 h-10 z", "depth": 1, "bevel": 0 }""", 90)]
    [InlineData("""{ "extrude": "M0 0 H9 V9 H0 Z M1 1 H3 V3 H1 Z M5 5 h3 v3 h-3 z M6 6 h1 v1 h-1 z", "depth": 1, "bevel": 0 }""", 69)]
    [InlineData("""{ "extrude": "M0 0 H9 V9 H0 Z M2 2 h2 v1 h-2 z M2 4 h2 v1 h-2 z M2 6 h2 v1 h-2 z", "depth": 1, "bevel": 0 }""", 75)]
    public void Shapes_are_closed_and_have_their_volume(string piece, double volume)
    {
        var mesh = Build(piece).Mesh;

        Assert.Equal(volume, Volume(mesh), 0.02);
        Assert.Equal(0, OpenEdges(mesh));
        Assert.All(mesh.Normals, static normal => Assert.Equal(1, normal.Length(), 0.01f));
    }

    [Fact]
    public void Mirrored_parts_change_sides_with_all_that_hangs_on_them()
    {
        var root = Build("""
            { "part": "arm-right", "at": [1, 0, 0], "mirror": "x", "pieces": [
              { "part": "hand-right", "at": [0, -1, 0], "pieces": [{ "sphere": 1 }] }] }
            """);

        Assert.Equal(["arm-right", "arm-left"], root.Parts.Select(part => part.Name));
        Assert.Equal("hand-left", root.Parts[1].Parts[0].Name);
        Assert.Equal(new Vector3(-1, 0, 0), root.Parts[1].Pivot);
    }

    [Fact]
    public void Parts_become_objects_with_meshes_of_palette_colours()
    {
        WriteSource("common/solids/wheel.solid", """{ "colors": { "paint": "stone" }, "pieces": [{ "cylinder": [0.4, 0.2], "color": "paint" }] }""");
        WriteSource("common/solids/toy.material", "{}");
        WriteSource("common/solids/glass.material", "{}");
        WriteSource("cart.solid", """
            { "pieces": [
                { "box": [1, 1, 1], "at": [0, 1, 0], "color": "sea" },
                { "box": [1, 1, 1], "at": [0, 2, 0], "color": "sea", "alpha": 0.5 },
                { "part": "wheel-right", "use": "wheel", "at": [1, 0.4, 0], "mirror": "x", "colors": { "paint": "sun" } }] }
            """);
        Assert.Empty(Run());

        var cart = Assets.Get<SceneObject>("cart.template");
        var body = cart.Get<MeshRenderer>();
        var wheel = cart.FindChild("wheel-left")!;
        Assert.Equal(2, body.Mesh!.SubMeshes.Count); // the second is of glass
        Assert.Equal(2, body.Materials.Count);
        Assert.Equal(new Vector3(-1, 0.4f, 0), wheel.Transform.LocalPosition);
        Assert.Contains(new Color(1, 199 / 255f, 44 / 255f), wheel.Get<MeshRenderer>().Mesh!.Colors);
    }

    [Fact]
    public void Parts_can_rest_turned_and_solids_know_their_movements()
    {
        WriteSource("wave.clip", """{ "Length": 1, "Curves": { "arm-left": { "Transform": { "LocalPosition": [[0, 0, 5, 0]] } } } }""");
        WriteSource("doll.solid", """
            { "clips": ["wave.clip"], "pieces": [
                { "part": "arm-right", "at": [1, 0, 0], "mirror": "x", "rest": [0, 0, 90], "pieces": [
                    { "box": [0.2, 1, 0.2], "at": [0, -0.5, 0], "line": false },
                    { "part": "hand-right", "at": [0, -1, 0], "pieces": [{ "sphere": 0.1 }] }] }] }
            """);
        Assert.Empty(Run());

        var doll = Scene.Create(Assets.Get<SceneObject>("doll.template"));
        foreach (var (side, way) in new[] { ("right", 1), ("left", -1) })
        {
            var arm = doll.FindChild("arm-" + side)!;
            Assert.True(Vector3.Distance(new Vector3(2 * way, 0, 0), arm.FindChild("hand-" + side)!.Transform.Position) < 0.001f);
            Assert.Equal(1, arm.Get<MeshRenderer>().Bounds.Size.X, 0.01f);
        }

        Assert.True(doll.Get<Animation>().Play("wave"));
    }

    [Fact]
    public void What_is_seen_small_has_fewer_vertices()
    {
        WriteSource("ball.solid", """{ "pieces": [{ "sphere": 1 }] }""");
        Assert.Empty(Run());
        Scene.Create(Assets.Get<SceneObject>("ball.template"));
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        DrawCounts.IsOn = true;

        var counts = new List<int>();
        foreach (var size in (float[])[2, 30, 300])
        {
            camera.OrthographicSize = size;
            Play.RunFrames(2);
            counts.Add(DrawCounts.Vertices);
        }

        Assert.True(counts[1] < counts[0] / 2 && counts[2] < counts[1] / 2, string.Join(" ", counts));
    }

    [Fact]
    public void Each_figure_can_have_its_own_colours_in_all_steps()
    {
        using var window = new Window("Colours");
        Play.Drawing = window;
        WriteSource("doll.solid", """{ "colors": { "paint": "sea" }, "pieces": [{ "part": "body", "use": "shirt" }] }""");
        WriteSource("shirt.solid", """
            { "colors": { "paint": "stone" }, "pieces": [
                { "box": [9, 9, 1], "color": "paint", "line": false },
                { "box": [9, 9, 1], "at": [9, 0, 0], "color": "paint.shade", "line": false },
                { "box": [9, 9, 1], "at": [-9, 0, 0], "color": "stone", "line": false }] }
            """);
        Assert.Empty(Run());
        var template = Assets.Get<SceneObject>("doll.template");
        var dyed = Scene.Create(template).Add<Dyed>();
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        (camera.OrthographicSize, camera.Target) = (13, new RenderTexture(26, 26));
        var plain = See();

        dyed.Set("paint", new Color(1, 0, 0));
        var red = See();
        Assert.True(plain[0].B > plain[0].R && plain[1].B > plain[1].R, string.Join(" ", plain));
        Assert.True(red[0].R > 2 * red[0].B && red[1].R > 2 * red[1].B && red[0].R > red[1].R, string.Join(" ", red));
        Assert.Equal(plain[2], red[2]);

        var other = Scene.Create("Other").Add<Dyed>(); // takes it up, and has changed its own as often
        dyed.Object.SetParent(other.Object);
        other.Set("paint", new Color(0, 1, 0));
        Assert.True(See()[0] is var green && green.G > 2 * green.R, $"{green}");

        dyed.Object.Destroy();
        Scene.Create(template);
        Assert.Equal(plain, See()); // others keep theirs

        Color[] See()
        {
            Play.RunFrames();
            camera.Target!.Read();
            return [camera.Target[13, 13], camera.Target[22, 13], camera.Target[4, 13]];
        }
    }

    [Theory]
    [InlineData("""{ "sphere": 1, "color": "pink" }""", "pink")]
    [InlineData("""{ "bax": [1, 1, 1] }""", "test.solid(1)")]
    [InlineData("""{ "box": [1, 1] }""", "not all of its numbers")]
    [InlineData("""{ "use": "test" }""", "uses itself")]
    [InlineData("""{ "use": "nothing" }""", "nothing.solid")]
    public void Faults_are_named(string piece, string hint)
    {
        WriteSource("test.solid", $$"""{ "pieces": [{{piece}}] }""");

        var error = Assert.Single(Run());
        Assert.StartsWith("test.solid", error);
        Assert.Contains(hint, error);
    }

    private Part Build(string piece)
    {
        WriteSource("test.solid", $$"""{ "pieces": [{{piece}}] }""");
        return new SolidBuilder(JobFor("test.solid")) { Fineness = new Fineness(0.0002f), OutlineWidth = 0 }.Build();
    }

    private static double Volume(Mesh mesh) => mesh.Triangles.Chunk(3).Sum(corners =>
        (double)Vector3.Dot(mesh.Positions[corners[0]], Vector3.Cross(mesh.Positions[corners[1]], mesh.Positions[corners[2]]))) / 6;

    // In a closed surface, each edge is run along once in either direction.
    private static int OpenEdges(Mesh mesh)
    {
        var runs = new Dictionary<(Vector3, Vector3), int>();
        foreach (var corners in mesh.Triangles.Chunk(3))
            for (var i = 0; i < 3; i++)
            {
                Vector3 from = Rounded(mesh.Positions[corners[i]]), to = Rounded(mesh.Positions[corners[(i + 1) % 3]]);
                runs[(from, to)] = runs.GetValueOrDefault((from, to)) + 1;
                runs[(to, from)] = runs.GetValueOrDefault((to, from)) - 1;
            }

        return runs.Values.Count(count => count != 0);
    }

    private static Vector3 Rounded(Vector3 point) => new(MathF.Round(point.X * 2000), MathF.Round(point.Y * 2000), MathF.Round(point.Z * 2000));
}
