using System.Numerics;
using Engine;

namespace War.UI.InlineSprites;

/// <summary>A sprite in a text.</summary>
public sealed class SpriteTagInfo
{
    /// <summary>Four times the length of the text before it.</summary>
    public int Index;

    /// <summary>The first of its four corners in the shape of the text.</summary>
    public int NewIndex;

    /// <summary>The atlas.</summary>
    public int Id;

    /// <summary>The group in the atlas.</summary>
    public string Tag = "";

    public Vector2 Size;

    /// <summary>Its corners in the world.</summary>
    public Vector3[] Pos = new Vector3[4];

    public Vector2[] UVs = new Vector2[4];

    internal Vector3[] LocalPos { get; } = new Vector3[4]; // seen from the text
}

/// <summary>A link in a text.</summary>
public sealed class HrefInfo
{
    public int Id;

    /// <summary>Four times the length of the text before it, and up to its end.</summary>
    public int StartIndex;
    public int EndIndex;

    /// <summary>Its first and last corner in the shape of the text.</summary>
    public int NewStartIndex;
    public int NewEndIndex;

    public string Name = "";
    public string HrefValue = "";

    /// <summary>Where it can be clicked: one box for each line.</summary>
    public List<Rect> Boxes = [];
}

/// <summary>Sprites of one atlas, as they are drawn: four corners for each.</summary>
public sealed class MeshInfo
{
    public List<Vector3> Vertices = null!;
    public List<Vector2> UVs = null!;
    public List<Color> Colors = null!;
    public List<int> Triangles = null!;

    /// <summary>Whether the manager shows them.</summary>
    public bool visable = true;

    /// <summary>Whether it has its lists, which are lent.</summary>
    public bool listsInitalized;

    public void Reset()
    {
        if (!listsInitalized)
        {
            (Vertices, UVs, Colors, Triangles) = (ListPool<Vector3>.Get(), ListPool<Vector2>.Get(), ListPool<Color>.Get(), ListPool<int>.Get());
            listsInitalized = true;
        }

        Vertices.Clear();
        UVs.Clear();
        Colors.Clear();
        Triangles.Clear();
    }

    /// <summary>Gives back the lists and itself.</summary>
    public void Release()
    {
        if (!listsInitalized)
            return;

        ListPool<Vector3>.Release(Vertices);
        ListPool<Vector2>.Release(UVs);
        ListPool<Color>.Release(Colors);
        ListPool<int>.Release(Triangles);
        (Vertices, UVs, Colors, Triangles, listsInitalized) = (null!, null!, null!, null!, false);
        Pool<MeshInfo>.Release(this);
    }
}

/// <summary>Brings points from an object into the world and back.</summary>
public static class Utility
{
    public static Vector3 TransformPoint2World(Transform transform, Vector3 point) => transform.PointToWorld(point);

    public static Vector3 TransformWorld2Point(Transform transform, Vector3 point) => transform.PointToLocal(point);
}
