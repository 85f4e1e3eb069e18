using System.Numerics;

namespace Engine.Tests;

public sealed class QueryTests : Physics2DTest
{
    private readonly List<Hit2D> hits = [];
    private readonly List<Collider2D> found = [];

    public QueryTests()
    {
        AddBox("Near", 3, 0, null);
        AddBall("Far", 6, 0);
        AddBox("Zone", 9, 0, null).Get<BoxCollider2D>().IsTrigger = true;
        Scene.Find("Far")!.Layer = 12;
    }

    private string Hits => string.Join(" ", hits.Select(hit => $"{hit.Collider.Object.Name} {hit.Distance:0.0}"));

    private string Found => string.Join(" ", found.Select(collider => collider.Object.Name));

    [Fact]
    public void Rays_and_lines_hit_by_layer_and_with_or_without_triggers()
    {
        Physics2D.CastRay(Vector2.Zero, Vector2.UnitX, hits);
        Assert.Equal("Near 2.5 Far 5.5 Zone 8.5", Hits);
        Physics2D.CastRay(Vector2.Zero, Vector2.UnitX, hits, distance: 6);
        Assert.Equal("Near 2.5 Far 5.5", Hits);
        Physics2D.CastLine(new Vector2(12, 0), new Vector2(3, 0), hits, triggers: false); // ends inside
        Assert.Equal("Far 5.5 Near 8.5", Hits);
        Physics2D.CastRay(new Vector2(3, 0), Vector2.UnitX, hits, layers: LayerSet.Of(0)); // begins inside
        Assert.Equal("Near 0.0 Zone 5.5", Hits);

        var hit = Physics2D.CastRay(Vector2.Zero, new Vector2(2, 0), layers: LayerSet.Of(12))!.Value;
        Assert.Equal(new Vector2(5.5f, 0), hit.Point);
        Assert.Equal(new Vector2(-1, 0), hit.Normal);
        Assert.Null(Physics2D.CastRay(Vector2.Zero, Vector2.UnitY));
    }

    [Fact]
    public void Areas_sweep_until_they_touch()
    {
        Physics2D.Sweep(Area2D.Circle(new Vector2(0, 0.8f), 0.5f), Vector2.UnitX, 20, hits);
        Assert.Equal("Near 2.1 Far 5.4 Zone 8.1", Hits);
        Physics2D.Sweep(Area2D.Box(Vector2.Zero, new Vector2(1, 1), 45), Vector2.UnitX, 20, hits, triggers: false);
        Assert.Equal("Near 1.8 Far 4.8", Hits);
        var hit = Physics2D.Sweep(Area2D.Box(new Vector2(3, 5), Vector2.One), -Vector2.UnitY, 10)!.Value;
        Assert.Equal(4, hit.Distance, 0.03f);
        Assert.Equal(1, hit.Normal.Y, 0.01f);
        Assert.Null(Physics2D.Sweep(Area2D.Circle(new Vector2(0, 5), 1), Vector2.UnitX, 20));
    }

    [Fact]
    public void Areas_find_what_they_overlap_the_front_first()
    {
        AddBox("Front", 3.5f, 0, null).Transform.Position = new Vector3(3.5f, 0, -1);
        Physics2D.FindAt(new Vector2(3.2f, 0), found);
        Assert.Equal("Front Near", Found);
        Assert.Equal("Near", Physics2D.FindAt(new Vector2(2.8f, 0))!.Object.Name);
        Physics2D.FindIn(Area2D.Circle(new Vector2(5, 0), 1), found);
        Assert.Equal("Front Far", Found);
        Physics2D.FindIn(Area2D.Box(new Vector2(6, 2), new Vector2(1, 5), 90), found);
        Assert.Equal("", Found);
        Physics2D.FindIn(Area2D.Polygon(new(0, 3), new(10, 3), new(10, -1), new(9, 2), new(1, 2)), found); // round the outside
        Assert.Equal("Zone", Found);

        var near = Scene.Find("Near")!.Get<BoxCollider2D>();
        near.FindOverlaps(found);
        Assert.Equal("Front", Found);
        Assert.Equal(new Vector2(2.5f, 0.3f), near.ClosestPoint(new Vector2(0, 0.3f)), (a, b) => Vector2.Distance(a, b) < 0.03f);
        Assert.Equal(new Vector2(3, 0.3f), near.ClosestPoint(new Vector2(3, 0.3f)));
    }

    [Fact]
    public void A_box_without_height_is_a_line()
    {
        Assert.Null(Physics2D.FindIn(Area2D.Box(new Vector2(3, 0.6f), new Vector2(2, 0))));
        Assert.NotNull(Physics2D.FindIn(Area2D.Box(new Vector2(2, 0.4f), new Vector2(2, 0))));
        Assert.NotNull(Physics2D.FindIn(Area2D.Box(new Vector2(3, 0), Vector2.Zero)));
        Assert.Equal(4.5f, Physics2D.Sweep(Area2D.Box(new Vector2(3, 5), new Vector2(2, 0)), -Vector2.UnitY, 10)!.Value.Distance, 0.03f);
    }

    [Fact]
    public void What_has_moved_or_changed_is_found_at_once()
    {
        var near = Scene.Find("Near")!;
        near.Transform.Position = new Vector3(0, 50, 0);
        Assert.True(near.Get<BoxCollider2D>().Contains(new Vector2(0.4f, 50)));
        near.Transform.LocalScale = new Vector3(10, 1, 1);
        Assert.Equal(near, Physics2D.FindAt(new Vector2(4, 50))!.Object);
        near.Get<BoxCollider2D>().Offset = new Vector2(1, 0);
        Assert.Null(Physics2D.FindAt(new Vector2(4, 50)));
        Assert.NotNull(Physics2D.FindAt(new Vector2(14, 50)));
        near.Active = false;
        Assert.Null(Physics2D.FindAt(new Vector2(14, 50)));
    }

    [Fact]
    public void Shapes_are_where_their_points_say()
    {
        var shapes = Scene.Create("Shapes");
        shapes.Transform.Position = new Vector3(0, 20, 0);
        shapes.Transform.LocalScale = new Vector3(2, 1, 1);
        var capsule = shapes.Add<CapsuleCollider2D>();
        capsule.Size = new Vector2(2, 1); // 4 wide, 1 high
        Assert.True(capsule.Contains(new Vector2(1.9f, 20)));
        Assert.False(capsule.Contains(new Vector2(1.9f, 20.4f)));
        capsule.Enabled = false;

        var crossed = shapes.Add<PolygonCollider2D>();
        crossed.Points = [new(0, 0), new(2, 2), new(2, 0), new(0, 2)];
        Assert.True(crossed.Contains(new Vector2(3.8f, 21)));
        Assert.False(crossed.Contains(new Vector2(2, 21.5f)));
        crossed.Points = [new(-1, 0), new(3, 0), new(3, 3), new(0, 3), new(0, -1), new(1, -1), new(1, 2), new(2, 2), new(2, 1), new(-1, 1)]; // a loop
        Assert.True(crossed.Contains(new Vector2(5, 21)));
        Assert.False(crossed.Contains(new Vector2(3, 21.5f)));
        crossed.Enabled = false;

        var edge = shapes.Add<EdgeCollider2D>();
        edge.Points = [new(0, 0), new(5, 0), new(5, 5)];
        Assert.Equal(20, Physics2D.CastRay(new Vector2(5, 30), -Vector2.UnitY, layers: LayerSet.Of(0))!.Value.Point.Y, 0.01f);
        edge.Radius = 0.5f; // twice as wide, by the scale
        Assert.Equal(21, Physics2D.CastRay(new Vector2(5, 30), -Vector2.UnitY)!.Value.Point.Y, 0.01f);
    }
}
