using System.Numerics;

namespace Engine.Tests;

public sealed class ImageTests : UiTest
{
    private readonly Image image;

    public ImageTests()
    {
        image = AddImage("Image", 0, 0, 100, 50);
        image.Sprite = new Sprite { Texture = new Texture(30, 20, new byte[30 * 20 * 4]), Border = new Vector4(10, 5, 10, 5) };
    }

    public static TheoryData<FillMethod, Side, bool, float, Vector2> Fillings => new()
    {
        // the part that is filled, and a point (in fractions) that is in it
        { FillMethod.Horizontal, Side.Left, true, 0.3f, new(0.2f, 0.5f) },
        { FillMethod.Horizontal, Side.Right, true, 0.3f, new(0.8f, 0.5f) },
        { FillMethod.Vertical, Side.Bottom, true, 0.3f, new(0.5f, 0.2f) },
        { FillMethod.Vertical, Side.Top, true, 0.3f, new(0.5f, 0.8f) },
        { FillMethod.Radial360, Side.Top, true, 0.25f, new(0.9f, 0.8f) },
        { FillMethod.Radial360, Side.Top, false, 0.25f, new(0.1f, 0.8f) },
        { FillMethod.Radial360, Side.Left, true, 0.75f, new(0.9f, 0.1f) },
        { FillMethod.Radial180, Side.Bottom, true, 0.5f, new(0.1f, 0.5f) },
        { FillMethod.Radial180, Side.Right, true, 0.5f, new(0.5f, 0.1f) },
        { FillMethod.Radial90, Side.Bottom, true, 0.5f, new(0.1f, 0.8f) },
        { FillMethod.Radial90, Side.Bottom, false, 0.5f, new(0.8f, 0.1f) },
        { FillMethod.Radial90, Side.Top, true, 0.5f, new(0.9f, 0.2f) },
    };

    [Theory]
    [MemberData(nameof(Fillings))]
    public void A_filled_one_shows_its_part(FillMethod method, Side origin, bool clockwise, float amount, Vector2 inside)
    {
        image.Type = ImageType.Filled;
        (image.FillMethod, image.FillOrigin, image.FillClockwise, image.FillAmount) = (method, origin, clockwise, amount);
        Assert.Equal(amount * 5000, Area(image.Shape), 1f);
        Assert.True(Covers(image.Shape, image.UiRect.Rect.Min + (inside * image.UiRect.Rect.Size)));
    }

    [Fact]
    public void Borders_keep_their_size_unless_there_is_no_room()
    {
        image.Type = ImageType.Sliced;
        Assert.Equal(5000, Area(image.Shape), 1f);
        Assert.Contains(image.Shape.Corners, corner => corner is { Position: { X: -40, Y: -20 }, Uv: { X: > 0.333f and < 0.334f, Y: 0.75f } });

        image.FillCenter = false;
        Assert.Equal(5000 - (80 * 40), Area(image.Shape), 1f);
        image.UiRect.Size = new Vector2(10, 50);
        Assert.Contains(image.Shape.Corners, corner => corner.Position.X == 0);
    }

    [Fact]
    public void A_tiled_one_repeats_the_middle()
    {
        image.Type = ImageType.Tiled;
        Assert.Equal(5000, Area(image.Shape), 1f);
        Assert.Equal((4 + (2 * 8) + (2 * 4) + (8 * 4)) * 4, image.Shape.Corners.Count); // 8 × 4 tiles of 10 × 10 in the middle
    }

    [Fact]
    public void Its_own_size_and_proportions_are_those_of_the_sprite()
    {
        image.PreserveAspect = true;
        Assert.Equal(75 * 50, Area(image.Shape), 1f);
        image.SetNativeSize();
        Assert.Equal(new Vector2(30, 20), Vector2.Round(image.UiRect.Size));
    }

    private static float Area(Shape shape)
    {
        var area = 0f;
        for (var i = 0; i < shape.Triangles.Count; i += 3)
            area += Math.Abs(Turn(Corner(shape, i), Corner(shape, i + 1), Corner(shape, i + 2))) / 2;
        return area;
    }

    private static bool Covers(Shape shape, Vector2 point)
    {
        for (var i = 0; i < shape.Triangles.Count; i += 3)
        {
            var (a, b, c) = (Corner(shape, i), Corner(shape, i + 1), Corner(shape, i + 2));
            var (x, y, z) = (Turn(a, b, point), Turn(b, c, point), Turn(c, a, point));
            if ((x >= 0 && y >= 0 && z >= 0) || (x <= 0 && y <= 0 && z <= 0))
                return true;
        }

        return false;
    }

    private static Vector2 Corner(Shape shape, int index)
    {
        var position = shape.Corners[shape.Triangles[index]].Position;
        return new Vector2(position.X, position.Y);
    }

    private static float Turn(Vector2 a, Vector2 b, Vector2 c) => ((b.X - a.X) * (c.Y - a.Y)) - ((b.Y - a.Y) * (c.X - a.X));
}
