using System.Numerics;
using Engine;

namespace BlobArena;

/// <summary>The round cake on which an arena lies, on its plate and table, with a ring of cream that nobody passes.</summary>
public sealed class Cake : Component
{
    private const float PlateSize = 1.2f; // of the cake's
    private const int RimCorners = 120;
    private const float CreamDistance = 4;
    private const int CreamsForTopping = 4;

    public float Radius = 28;
    public Sprite Cloth = null!;
    public Sprite Icing = null!;
    public SceneObject Cream = null!;

    /// <summary>Lies on some of the cream.</summary>
    public SceneObject Topping = null!;

    public SpriteRenderer Table = null!;
    public Transform Plate = null!;
    public LineRenderer Rim = null!;
    public SpriteRenderer Top = null!;
    public Transform Shape = null!;

    protected override void OnCreate()
    {
        (Table.Sprite, Top.Sprite) = (Cloth, Icing);
        Top.Size = new Vector2(2 * Radius);
        Plate.LocalScale = Shape.LocalScale = new Vector3(Radius, Radius, 1);
        for (var i = 0; i < RimCorners; i++)
            Rim.Points.Add(PointAt(i, RimCorners) * PlateSize);

        LayCream();
    }

    private void LayCream()
    {
        var count = (int)(MathF.Tau * Radius / CreamDistance);
        for (var i = 0; i < count; i++)
        {
            var place = PointAt(i, count);
            var cream = Scene.Create(Cream, Object);
            cream.Transform.LocalPosition = place;
            cream.Transform.LocalAngles = new Vector3(0, 0, i * 137);
            cream.Get<SpriteRenderer>().SortingOrder -= i & 1;
            if (i % CreamsForTopping == 1)
                Scene.Create(Topping, Object).Transform.LocalPosition += place;
        }
    }

    private Vector3 PointAt(int part, int parts)
    {
        var (sin, cos) = MathF.SinCos(part * MathF.Tau / parts);
        return new Vector3(cos, sin, 0) * Radius;
    }
}
