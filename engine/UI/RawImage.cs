namespace Engine;

/// <summary>Any texture, or a part of it, in its rectangle.</summary>
public class RawImage : Graphic
{
    /// <summary>The part of the texture that is shown, in fractions.</summary>
    [Stored]
    public Rect UvRect
    {
        get;
        set => Change(ref field, value);
    } = new(0, 0, 1, 1);

    /// <summary>Null for a plain colour.</summary>
    public Texture? Picture;

    protected override Texture? Texture => Picture;

    protected override void Fill(Shape shape) => shape.AddQuad(UiRect.Rect, UvRect, Color);
}
