namespace Engine;

/// <summary>How a value compares to what is there; the numbers are those that templates and materials store.</summary>
public enum Compare
{
    Never = 1,
    Less = 2,
    Equal = 3,
    LessOrEqual = 4,
    Greater = 5,
    NotEqual = 6,
    GreaterOrEqual = 7,
    Always = 8,
}

/// <summary>What drawing does to the stencil, where it passes.</summary>
public enum StencilAction
{
    Keep = 0,
    Zero = 1,
    Replace = 2,
}

/// <summary>A test against the marks, one byte for each pixel, that masks leave in the picture.</summary>
public readonly record struct Stencil(
    int Reference = 0,
    Compare Compare = Compare.Always,
    StencilAction Pass = StencilAction.Keep,
    int ReadMask = 255,
    int WriteMask = 255)
{
    /// <summary>Whether it changes anything.</summary>
    public bool IsOff => Compare is 0 or Compare.Always && Pass == StencilAction.Keep;
}

/// <summary>What masks leave of a thing that is drawn.</summary>
/// <param name="Clip">Pixels of the screen, from the lower left; without a size, there is no limit.</param>
/// <param name="Invisible">Whether only its stencil is written.</param>
public readonly record struct Cut(Rect Clip = default, Stencil Stencil = default, bool Invisible = false);
