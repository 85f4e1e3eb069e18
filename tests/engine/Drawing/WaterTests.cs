using System.Numerics;

namespace Engine.Tests;

public sealed class WaterTests : EngineTest
{
    private readonly WaterSurface water;

    public WaterTests() => water = Scene.Create("Water").Add<WaterSurface>();

    [Fact]
    public void There_is_foam_round_what_stands_in_the_water()
    {
        using var window = new Window("Water");
        Play.Drawing = window;
        water.FoamColor = new Color(1, 0, 0);
        water.WaveLength = 10_000; // no other strokes
        AddBox("Post", new Vector3(-2, 0, 0));
        AddBox("Sunk", new Vector3(2, -3, 0));
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Object.Tag = Camera.MainTag;
        camera.Transform.Position = new Vector3(0, 10, 0);
        camera.Transform.Angles = new Vector3(90, 0, 0);
        camera.Target = new RenderTexture(200, 200); // 20 pixels are a unit
        Play.RunFrames(2);
        camera.Target.Read();

        Assert.True(IsFoam(-2 - 0.6f), "beside the post");
        Assert.False(IsFoam(2 + 0.6f), "above what has sunk");
        Assert.False(IsFoam(0), "between");
        Assert.False(IsFoam(4.5f), "far from all");

        bool IsFoam(float x) => camera.Target[100 + (int)(x * 20), 100] is { R: > 0.9f, G: < 0.5f };
    }

    [Fact]
    public void What_falls_in_splashes_once()
    {
        water.SplashEffect = Template("""{ "name": "Drops" }""");
        var stone = AddBox("Stone", new Vector3(1, 2, 3));
        AddBox("Edge", new Vector3(1, 2.1f, 3)).SetParent(stone);
        for (var frame = 0; frame < 60; frame++)
        {
            stone.Transform.Position -= new Vector3(0, 0.1f, 0);
            Play.RunFrames();
        }

        var drops = Assert.Single(Scene.Roots, static root => root.Name.StartsWith("Drops", StringComparison.Ordinal));
        Assert.Equal(new Vector3(1, 0, 3), drops.Transform.Position);
    }

    /// <summary>A cube of one unit.</summary>
    private static SceneObject AddBox(string name, Vector3 place)
    {
        var mesh = new Mesh();
        foreach (var turn in (Vector3[])[new(0, 0, 0), new(0, 90, 0), new(0, 180, 0), new(0, 270, 0), new(90, 0, 0), new(-90, 0, 0)])
        {
            var first = mesh.Vertices.Count;
            foreach (var corner in (Vector3[])[new(-0.5f, -0.5f, -0.5f), new(-0.5f, 0.5f, -0.5f), new(0.5f, 0.5f, -0.5f), new(0.5f, -0.5f, -0.5f)])
                mesh.Vertices.Add(Vector3.Transform(corner, Euler.ToRotation(turn)));
            mesh.Triangles.AddRange([first, first + 1, first + 2, first + 2, first + 3, first]);
        }

        mesh.RecalculateNormals();
        mesh.Apply();
        var box = Scene.Create(name);
        box.Transform.Position = place;
        box.Add<MeshRenderer>().Mesh = mesh;
        return box;
    }
}
