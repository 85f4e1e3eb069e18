using System.Numerics;

namespace Engine.Tests;

public sealed class Query3DTests : Physics3DTest
{
    private readonly List<Hit3D> hits = [];
    private readonly List<Collider3D> found = [];

    public Query3DTests()
    {
        for (var i = 1; i <= 3; i++)
            AddBox("Box" + i, i * 3, 0, 0, null).Layer = 11 + i;
        AddBall("Zone", 1, 0, 0, null).Get<SphereCollider3D>().IsTrigger = true;
    }

    [Theory]
    [InlineData(true, -1, "Zone", 0.5f)]
    [InlineData(false, -1, "Box1", 2.5f)]
    [InlineData(true, 1 << 13, "Box2", 5.5f)]
    [InlineData(true, 1 << 20, null, 0)]
    public void Rays_find_the_first_that_is_asked_for(bool triggers, int layers, string? expected, float distance)
    {
        var hit = Physics3D.CastRay(Vector3.Zero, new Vector3(2, 0, 0), layers: new LayerSet(layers), triggers: triggers);
        Assert.Equal(expected, hit?.Collider.Object.Name);
        Assert.Equal(distance, hit?.Distance ?? 0, 0.001f);
        if (hit != null)
            AssertNear(-Vector3.UnitX, hit.Value.Normal);
    }

    [Fact]
    public void All_hits_come_in_order_and_leave_out_where_the_ray_begins()
    {
        Physics3D.CastRay(new Vector3(1, 0, 0), Vector3.UnitX, hits, 7);
        Assert.Equal(["Box1", "Box2"], hits.Select(hit => hit.Collider.Object.Name));
        AssertNear(new Vector3(5.5f, 0, 0), hits[1].Point);
        Assert.Null(Physics3D.CastLine(Vector3.Zero, new Vector3(2, 0, 0), triggers: false));
    }

    [Fact]
    public void Areas_sweep_and_overlap()
    {
        var ball = Area3D.Sphere(new Vector3(0, 0.9f, 0), 0.5f);
        var hit = Physics3D.Sweep(ball, Vector3.UnitX, 20, triggers: false);
        Assert.Equal("Box1", hit?.Collider.Object.Name);
        Assert.Equal(2.5f - 0.3f, hit!.Value.Distance, 0.01f);
        Assert.True(hit.Value.Normal.X < 0 && hit.Value.Normal.Y > 0);
        Assert.Null(Physics3D.Sweep(ball, Vector3.UnitX, 2, triggers: false));
        Physics3D.Sweep(Area3D.Box(Vector3.Zero, new Vector3(0.2f)), Vector3.UnitX, 20, hits);
        Assert.Equal(["Zone", "Box1", "Box2", "Box3"], hits.Select(each => each.Collider.Object.Name));

        Physics3D.FindIn(Area3D.Sphere(new Vector3(4.5f, 0, 0), 1.1f), found);
        Assert.Equal(["Box1", "Box2"], found.Select(each => each.Object.Name));
        Physics3D.FindIn(Area3D.Capsule(Vector3.Zero, new Vector3(7, 0, 0), 0.1f), found, LayerSet.Of(13), triggers: false);
        Assert.Equal("Box2", Assert.Single(found).Object.Name);
        Assert.False(Physics3D.IsAnyIn(Area3D.Box(new Vector3(4.5f, 0, 0), new Vector3(2.8f, 0.1f, 0.1f), Euler.ToRotation(new Vector3(0, 90, 0)))));
    }

    [Fact]
    public void Colliders_know_their_nearest_point()
    {
        var box = Scene.Find("Box1")!.Get<BoxCollider3D>();
        AssertNear(new Vector3(2.5f, 0.2f, 0.5f), box.ClosestPoint(new Vector3(0, 0.2f, 4)));
        AssertNear(new Vector3(3, 0.2f, 0), box.ClosestPoint(new Vector3(3, 0.2f, 0)));
        Assert.True(box.Contains(new Vector3(3.4f, 0, 0)));
        Assert.False(box.Contains(new Vector3(3.6f, 0, 0)));
        Scene.Find("Zone")!.Transform.Position = new Vector3(3.6f, 0, 0);
        box.FindOverlaps(found);
        Assert.Equal("Zone", Assert.Single(found).Object.Name);
    }

    [Fact]
    public void Rays_hit_the_seams_of_a_mesh()
    {
        var mesh = new Mesh();
        mesh.Vertices.AddRange([new(0, 0, 0), new(0, 0, 10), new(10, 0, 10), new(10, 0, 0)]);
        mesh.Triangles.AddRange([0, 1, 2, 0, 2, 3]);
        mesh.Apply();
        var ground = Scene.Create("Ground").Add<MeshCollider3D>();
        ground.Mesh = mesh;
        for (var i = 1; i < 10; i++)
        {
            Assert.Equal(5, Physics3D.CastRay(new Vector3(i, 5, i), -Vector3.UnitY)?.Distance ?? 0, 0.001f);
            Assert.Null(Physics3D.CastRay(new Vector3(i, -5, i), Vector3.UnitY));
        }

        mesh.DestroyNow();
        ground.Mesh = null;
        Assert.Null(Physics3D.CastRay(new Vector3(5, 5, 5), -Vector3.UnitY));
    }
}
