using System.Numerics;

namespace Engine.Tests;

public sealed class CutTests : Physics2DTest
{
    [Fact]
    public void What_is_cut_away_carries_nothing_and_is_seen_in_the_mask()
    {
        var ground = Scene.Create("Ground").Add<CutCollider2D>();
        ground.Transform.Position = new Vector3(0, -1, 0);
        ground.Transform.LocalScale = new Vector3(2, 1, 1);
        (ground.Points, ground.MaskSize) = ([new(-5, -1), new(5, -1), new(5, 1), new(-5, 1)], 200);
        var (left, right) = (AddBall("Left", -3, 0.5f), AddBall("Right", 3, 0.5f));
        Play.Run(2);
        Assert.Equal(0.5f, left.Transform.Position.Y, 0.05f);
        Assert.Equal((0, 1), (ground.Cleared, ground.Outlines.Count));
        Assert.Equal(0, ground.Mask[70, 30].A); // made before the cuts that follow

        ground.Cut(new Vector2(3, -1), new Vector2(3, -1), 0.5f); // a hole inside
        Assert.Equal(2, ground.Outlines.Count);
        ground.Cut(new Vector2(-3, 1), new Vector2(-3, -3), 1); // a way through
        ground.Cut(new Vector2(-3, 1), new Vector2(-3, -3), 1); // nothing is cut twice
        Assert.Equal(3, ground.Outlines.Count);
        Assert.Equal((4 + (MathF.PI / 4)) / 40, ground.Cleared, 0.005f);
        Play.Run(2);
        Assert.InRange(left.Transform.Position.Y, -100, -3);
        Assert.Equal(0.5f, right.Transform.Position.Y, 0.05f);

        foreach (var mask in (Texture[])[ground.Mask, CutLike(ground).Mask, Scene.Create(ground).Mask])
        {
            Assert.Equal((200, 40), (mask.Width, mask.Height));
            Assert.Equal(Color.White, mask[70, 30]);
            Assert.Equal(Color.White, mask[130, 20]);
            Assert.Equal((0, 0), (mask[100, 20].A, mask[130, 38].A));
        }

        ground.Restore();
        Assert.Equal((0, 0), (ground.Cleared, ground.Mask[70, 30].A));
        Assert.Equal("Ground", Physics2D.CastRay(new Vector2(-3, 5), new Vector2(0, -1))?.Collider.Object.Name);
    }

    [Fact]
    public void Its_picture_goes_along_with_new_points()
    {
        var ground = Scene.Create("Ground").Add<CutCollider2D>();
        ground.Look = ground.Add<SpriteRenderer>();
        Play.RunFrames();
        ground.Points = [new(0, 0), new(4, 0), new(4, 2), new(0, 2)];
        ground.Offset = new Vector2(1, 0);
        Play.RunFrames();
        var toMask = ground.Look.Values.GetVectors("_ToMask");
        Assert.Equal((0.25f, -0.5f), (toMask[0].X, toMask[1].Y));
        Assert.Equal((-0.25f, 1), (toMask[3].X, toMask[3].Y)); // the upper left corner is at (1, 2)
    }

    [Fact]
    public void Lines_along_its_edge_move_hide_and_go_with_it()
    {
        var (edge, drawn) = AddEdge();
        var corner = drawn.Points[0];
        edge.Transform.Position = Vector3.UnitX;
        Play.RunFrames();
        Assert.Equal(corner + Vector3.UnitX, drawn.Points[0]);

        edge.Enabled = false;
        Assert.False(drawn.IsRunning);
        edge.Enabled = true;
        Play.RunFrames();
        Assert.True(drawn.IsRunning);
        edge.Destroy();
        Play.RunFrames(2);
        Assert.True(drawn == null);
    }

    [Fact]
    public void What_is_no_line_is_reported_and_not_copied_with_each_change()
    {
        var edge = Scene.Create("Ground").Add<CutEdge>();
        edge.Lines.Add(Scene.Create("No line"));
        Play.RunFrames(2);
        edge.Get<CutCollider2D>().Cut(Vector2.Zero, Vector2.Zero, 0.1f);
        Play.RunFrames(2);
        Assert.Equal((2, 2), (Play.Errors.Count, Scene.Roots.Count));
    }

    [Fact]
    public void Lines_along_its_edge_end_with_the_ground_alone()
    {
        var (edge, drawn) = AddEdge();
        edge.Get<CutCollider2D>().Destroy();
        Play.RunFrames(3);
        Assert.Equal((false, 0), (drawn.IsRunning, Play.Errors.Count));
        Scene.Create(edge.Object);
        Play.RunFrames(3);
        Assert.Empty(Play.Errors);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.1f)]
    public void A_line_that_changes_keeps_its_other_pieces(float radius)
    {
        var line = Scene.Create("Line").Add<EdgeCollider2D>();
        List<Vector2> points = [.. Enumerable.Range(-10, 21).Select(static x => new Vector2(x, 0))];
        (line.Points, line.Radius) = (points, radius);
        var (sleeper, other) = (AddBox("Sleeper", -5.5f, 0.6f).Get<Body2D>(), AddBox("Other", 5.5f, 0.6f).Get<Body2D>());
        Play.Run(3);
        Assert.False(sleeper.IsAwake || other.IsAwake);

        points.RemoveRange(14, 4);
        points.InsertRange(14, [new(4, -3), new(7, -3)]);
        line.Points = points;
        Play.RunFrames(2);
        Assert.False(sleeper.IsAwake);
        Assert.True(other.IsAwake);
        Play.Run(2);
        Assert.Equal(-2.5f + radius, other.Transform.Position.Y, 0.05f);
    }

    /// <summary>Ground that draws its edge, and the line that it draws.</summary>
    private (CutEdge Edge, LineRenderer Drawn) AddEdge()
    {
        var line = Scene.Create("Line");
        line.Add<LineRenderer>();
        line.Active = false;
        var edge = Scene.Create("Ground").Add<CutEdge>();
        edge.Lines.Add(line);
        Play.RunFrames();
        return (edge, Scene.Get<LineRenderer>());
    }

    /// <summary>Another one that was cut the same way, but whose mask is made only now.</summary>
    private static CutCollider2D CutLike(CutCollider2D ground)
    {
        var copy = Scene.Create("Copy").Add<CutCollider2D>();
        (copy.Points, copy.MaskSize) = (ground.Points, ground.MaskSize);
        copy.Transform.LocalScale = ground.Transform.LocalScale;
        copy.Cut(new Vector2(3, 0), new Vector2(3, 0), 0.5f);
        copy.Cut(new Vector2(-3, 2), new Vector2(-3, -2), 1);
        return copy;
    }
}
