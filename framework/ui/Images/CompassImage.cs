using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>Shows a part of a strip that goes round, as the band of a compass.</summary>
public class CompassImage : Image
{
    /// <summary>The middle of the part, from 0 to 1.</summary>
    public float m_Offset;

    /// <summary>Its width, as a part of the strip.</summary>
    public float m_Range = 0.5f;

    public float offset
    {
        get => m_Offset;
        set => Change(ref m_Offset, value);
    }

    public float range
    {
        get => m_Range;
        set => Change(ref m_Range, value);
    }

    /// <param name="preserveAspect">Has no effect: the strip always fills the rectangle.</param>
    public void GenerateFilledSprite(Shape toFill, bool preserveAspect)
    {
        toFill.Clear();
        if (ActiveSprite == null)
            return;

        var (rect, uv) = (UiRect.Rect, ActiveSprite.Uv);
        var (start, end) = (Wrap(m_Offset - (m_Range / 2)), Wrap(m_Offset + (m_Range / 2)));
        if (start <= end)
        {
            Add(0, 1, start, end);
            return;
        }

        var split = m_Range > 0 ? Math.Clamp((1 - start) / m_Range, 0, 1) : 1;
        Add(0, split, start, 1);
        Add(split, 1, 0, end);

        void Add(float left, float right, float from, float to) => toFill.AddQuad(
            new Rect(rect.X + (rect.Width * left), rect.Y, rect.Width * (right - left), rect.Height),
            new Rect(uv.X + (uv.Width * from), uv.Y, uv.Width * (to - from), uv.Height),
            Color.White);
    }

    /// <summary>Adds a quad, from its lower left corner clockwise.</summary>
    public static void AddQuad(Shape vertexHelper, Vector3[] quadPositions, Color color, Vector3[] quadUVs)
    {
        var first = vertexHelper.Corners.Count;
        for (var i = 0; i < 4; i++)
            vertexHelper.AddCorner(quadPositions[i], new Vector2(quadUVs[i].X, quadUVs[i].Y), color);
        vertexHelper.AddTriangle(first, first + 3, first + 2);
        vertexHelper.AddTriangle(first + 2, first + 1, first);
    }

    protected override void Fill(Shape shape) => GenerateFilledSprite(shape, preserveAspect: true);

    private static float Wrap(float place) => place - MathF.Floor(place);
}
