using System.Numerics;
using Engine;

namespace BlobArena;

/// <summary>
/// A piece of jelly: three discs. All edges of a jelly lie below all its shades, and those below all its faces, so many pieces
/// look like one. Each swings in its own time.
/// </summary>
public sealed class JellyDisc : Component
{
    private const float EdgeWidth = 0.2f;
    private const float Swing = 0.04f;

    private static readonly Color ink = new(0.1f, 0.125f, 0.28f);

    public SpriteRenderer Edge = null!;
    public SpriteRenderer Shade = null!;
    public SpriteRenderer Fill = null!;

    private float phase;

    public void Show(Color color, int order)
    {
        (Edge.Color, Shade.Color, Fill.Color) = (Color.Lerp(color, ink, 0.5f), (color * new Color(0.78f, 0.78f, 0.78f)) with { A = 1 }, color);
        (Edge.SortingOrder, Shade.SortingOrder, Fill.SortingOrder) = (order, order + 1, order + 2);
        Lift(0);
    }

    /// <summary>The edge is as wide around large pieces as around small ones.</summary>
    public void Fit(float size) => Edge.Transform.LocalScale = new Vector3(1 + (EdgeWidth / size), 1 + (EdgeWidth / size), 1);

    public void Lift(float height) => Transform.LocalPosition = new Vector3(0, height, 0);

    protected override void OnEnable() => phase = Chance.Range(0, MathF.Tau);

    protected override void OnUpdate()
    {
        var swing = Swing * MathF.Sin((Time.Now * 3.5f) + phase);
        Transform.LocalScale = new Vector3(1 + swing, 1 - swing, 1);
    }
}
