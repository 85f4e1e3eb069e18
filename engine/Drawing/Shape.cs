using System.Numerics;

namespace Engine;

/// <summary>Corners, and triangles between them: what graphics, texts and lines are made of. Filled anew when they change.</summary>
public sealed class Shape
{
    public List<Vertex> Corners { get; } = [];

    /// <summary>Three numbers of corners for each triangle.</summary>
    public List<int> Triangles { get; } = [];

    public void Clear()
    {
        Corners.Clear();
        Triangles.Clear();
    }

    /// <param name="uv">In fractions of the texture, from its lower left corner.</param>
    /// <returns>The corner's number.</returns>
    public int AddCorner(Vector3 position, Vector2 uv, Color color)
    {
        Corners.Add(new Vertex(position, uv with { Y = 1 - uv.Y }, color.ToBytes())); // textures begin at their top
        return Corners.Count - 1;
    }

    public void AddTriangle(int a, int b, int c)
    {
        Triangles.Add(a);
        Triangles.Add(b);
        Triangles.Add(c);
    }

    /// <summary>Fills the space between four corners, which go round it.</summary>
    /// <param name="first">The number of the first one.</param>
    public void AddQuad(int first)
    {
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    /// <summary>Adds a rectangle: lower left, lower right, upper right and upper left corner.</summary>
    public void AddQuad(Rect place, Rect uv, Color color)
    {
        var first = AddCorner(new Vector3(place.Min, 0), uv.Min, color);
        AddCorner(new Vector3(place.Max.X, place.Y, 0), new Vector2(uv.Max.X, uv.Y), color);
        AddCorner(new Vector3(place.Max, 0), uv.Max, color);
        AddCorner(new Vector3(place.X, place.Max.Y, 0), new Vector2(uv.X, uv.Max.Y), color);
        AddQuad(first);
    }
}
