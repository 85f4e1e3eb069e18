namespace Engine;

public enum SizeFit
{
    /// <summary>As it is set elsewhere.</summary>
    Free,

    /// <summary>As small as the content allows.</summary>
    Least,

    /// <summary>As the content likes it.</summary>
    Preferred,
}

/// <summary>Makes its object as large as what is in it: a text, an image or a layout.</summary>
public sealed class ContentSize : LayoutPart
{
    [Stored]
    public SizeFit Width
    {
        get;
        set => Change(ref field, value);
    }

    [Stored]
    public SizeFit Height
    {
        get;
        set => Change(ref field, value);
    }

    internal void Fit(Axis axis)
    {
        var fit = axis == Axis.Horizontal ? Width : Height;
        if (fit == SizeFit.Free)
            return;

        var wish = Layout.WishOf(UiRect, axis);
        var size = UiRect.Size;
        size[(int)axis] = fit == SizeFit.Least ? wish.Least : wish.Preferred;
        UiRect.Size = size;
    }
}
