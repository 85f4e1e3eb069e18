namespace Engine;

/// <summary>Changes the filled shape of the graphic on its object, before it is drawn. Several work one after another.</summary>
public abstract class ShapeEffect : Component
{
    /// <summary>Changes the corners, or adds some. What comes first in the shape is drawn first.</summary>
    protected internal abstract void Apply(Shape shape);

    /// <summary>To be called when it would change the shape otherwise than last time.</summary>
    protected void SetDirty()
    {
        var graphic = Find<Graphic>();
        if (graphic != null)
            graphic.SetDirty();
    }

    /// <inheritdoc cref="Graphic.Change{T}"/>
    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        SetDirty();
    }

    private protected override void Switched() => SetDirty();
}
