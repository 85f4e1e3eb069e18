using System.Numerics;

namespace Engine;

/// <summary>
/// An unseen shape, made by a sprite, that shows or hides parts of sprites with a <see cref="MaskInteraction"/>: of all
/// in the world or, if it belongs to a sorting group, of those in the group.
/// </summary>
public sealed class SpriteMask : Renderer
{
    private const int Mark = 128; // UI masks use the lower bits

    public Sprite? Sprite;

    /// <summary>The opacity that a pixel of the sprite needs to belong to the shape.</summary>
    public float AlphaCutoff = 0.2f;

    public override Box Bounds => Sprite == null ? Box.Empty : BoundsOf(Place);

    private Rect Place => new(-Sprite!.Pivot * Sprite.Size, Sprite.Size);

    internal static Stencil Test(bool inside) =>
        new(Mark, inside ? Compare.Equal : Compare.NotEqual, StencilAction.Keep, Mark, 0);

    protected internal override void Draw(DrawList list) => Draw(list, StencilAction.Replace);

    /// <summary>Takes the shape away again.</summary>
    internal void Erase(DrawList list) => Draw(list, StencilAction.Zero);

    private Box BoundsOf(Rect place) =>
        new Box(new Vector3(place.Min, 0), new Vector3(place.Max, 0)).Moved(Transform.ToWorld);

    private void Draw(DrawList list, StencilAction action)
    {
        if (Sprite == null)
            return;

        Values.Set("_Cutoff", AlphaCutoff);
        list.Values = Values;
        list.Cut = new Cut(Stencil: new Stencil(Mark, Compare.Always, action, Mark, Mark), Invisible: true);
        list.AddQuad(Sprite.Texture, Sprite.Uv, Place, Transform.ToWorld, Color.White);
        list.Cut = default;
    }
}
