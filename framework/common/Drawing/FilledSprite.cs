using System.Numerics;
using Engine;

namespace War.Render;

/// <summary>Shows a part of a sprite in the world, like the passed time on a clock.</summary>
[Needs(typeof(MeshRenderer))]
public sealed class FilledSprite : Component
{
    public Sprite? sprite;

    /// <summary>Where the filling begins: in the middle of that edge.</summary>
    public FillDirection fillDirection = FillDirection.Top;

    public float m_FillAmount = 1;
    public bool m_FillClockwise = true;
    public Color m_Color = Color.White;

    private const float Nothing = 0.001f;

    private readonly List<Vector3> positions = [];
    private readonly List<Color> colors = [];
    private readonly List<Vector2> uvs = [];
    private readonly List<int> indices = [];
    private Mesh? mesh;

    public enum FillDirection
    {
        Bottom = 0,
        Right = 1,
        Top = 2,
        Left = 3,
    }

    /// <summary>From 0 to 1.</summary>
    public float fillAmount
    {
        get => m_FillAmount;
        set => Change(ref m_FillAmount, Math.Clamp(value, 0, 1));
    }

    public bool fillClockwise
    {
        get => m_FillClockwise;
        set => Change(ref m_FillClockwise, value);
    }

    public Color color
    {
        get => m_Color;
        set => Change(ref m_Color, value);
    }

    public int currentVertCount => positions.Count;

    public int currentIndexCount => indices.Count;

    /// <summary>Cuts a quarter along a line from one of its corners.</summary>
    /// <param name="xy">Lower left, upper left, upper right, lower right.</param>
    /// <param name="corner">The one that lies in the sprite's middle.</param>
    /// <returns>Whether anything is left.</returns>
    public static bool RadialCut(Vector3[] xy, Vector3[] uv, float fill, bool invert, int corner)
    {
        if (fill < Nothing)
            return false;

        invert ^= corner % 2 == 1;
        if (!invert && fill > 1 - Nothing)
            return true;

        var share = Math.Clamp(fill, 0, 1);
        var (sin, cos) = MathF.SinCos((invert ? 1 - share : share) * MathF.PI / 2);
        RadialCut(xy, cos, sin, invert, corner);
        RadialCut(uv, cos, sin, invert, corner);
        return true;
    }

    public static void RadialCut(Vector3[] xy, float cos, float sin, bool invert, int corner)
    {
        // The line ends at the side that it meets first.
        var longer = Math.Max(cos, sin);
        var (centre, far) = (xy[corner], (corner + 2) % 4);
        var x = float.Lerp(centre.X, xy[far].X, Math.Clamp(cos / longer, 0, 1));
        var y = float.Lerp(centre.Y, xy[far].Y, Math.Clamp(sin / longer, 0, 1));
        var (before, after) = corner % 2 == 1 ? ((corner + 1) % 4, (corner + 3) % 4) : ((corner + 3) % 4, (corner + 1) % 4);
        if (invert)
        {
            if (sin > cos)
                xy[before].X = xy[far].X = x;
            xy[before].Y = y;
        }
        else
        {
            if (cos > sin)
                xy[far].Y = xy[after].Y = y;
            xy[after].X = x;
        }
    }

    public void AddQuad(Vector3[] quadPositions, Color color, Vector3[] quadUVs)
    {
        var first = positions.Count;
        positions.AddRange(quadPositions);
        foreach (var uv in quadUVs)
        {
            colors.Add(color);
            uvs.Add(new Vector2(uv.X, uv.Y));
        }

        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first + 2, first + 3, first);
    }

    public void AddTriangle(int idx0, int idx1, int idx2) => indices.AddRange([idx0, idx1, idx2]);

    protected override void OnCreate()
    {
        var renderer = Get<MeshRenderer>();
        if (renderer.Material == null)
            renderer.Material = new Material(); // the usual one of meshes paints what is transparent too
        if (sprite != null)
            renderer.OwnMaterial.Values.Set("_MainTex", sprite.Texture);
        renderer.Mesh = mesh = new Mesh();
        Rebuild();
    }

    /// <summary>A part of a rectangle, from one fraction to another.</summary>
    private static Vector3[] PartOf(Rect whole, Vector2 from, Vector2 to)
    {
        var (min, max) = (whole.Min + (whole.Size * from), whole.Min + (whole.Size * to));
        return [new(min, 0), new(min.X, max.Y, 0), new(max, 0), new(max.X, min.Y, 0)];
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        if (mesh != null)
            Rebuild();
    }

    private void Rebuild()
    {
        positions.Clear();
        colors.Clear();
        uvs.Clear();
        indices.Clear();
        if (sprite != null && fillAmount >= Nothing)
            Fill(new Rect(-sprite.Size / 2, sprite.Size), sprite.Uv);

        mesh!.Clear();
        mesh.Vertices.AddRange(positions);
        mesh.Colors.AddRange(colors);
        mesh.Uv.AddRange(uvs);
        mesh.Triangles.AddRange(indices);
        mesh.Apply();
    }

    private void Fill(Rect place, Rect uv)
    {
        if (fillAmount >= 1)
        {
            AddQuad(PartOf(place, Vector2.Zero, Vector2.One), color, PartOf(uv, Vector2.Zero, Vector2.One));
            return;
        }

        for (var quarter = 0; quarter < 4; quarter++)
        {
            var from = new Vector2(quarter < 2 ? 0 : 0.5f, quarter is 1 or 2 ? 0.5f : 0);
            var to = from + new Vector2(0.5f);
            var turn = (quarter + (int)fillDirection) % 4; // when it is filled
            var amount = Math.Clamp((4 * fillAmount) - (fillClockwise ? turn : 3 - turn), 0, 1);
            var (xy, part) = (PartOf(place, from, to), PartOf(uv, from, to));
            if (RadialCut(xy, part, amount, fillClockwise, (quarter + 2) % 4))
                AddQuad(xy, color, part);
        }
    }
}
