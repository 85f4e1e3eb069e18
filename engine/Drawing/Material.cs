namespace Engine;

/// <summary>How new colours join those of the picture.</summary>
public enum Blend
{
    /// <summary>As the shader is meant: solid things replace what is there, all others let it shine through.</summary>
    Usual,
    None,
    Alpha,
    Add,
    Multiply,

    /// <summary>Like alpha, for colours that are multiplied with their opacity already.</summary>
    Premultiplied,
}

/// <summary>Which sides of a surface are drawn. From the front, the corners of its triangles go clockwise.</summary>
public enum Sides
{
    /// <summary>The front of meshes that write depths, both of all others.</summary>
    Usual,
    Both,
    Front,
    Back,
}

/// <summary>A switch that may be left to the rest of the settings.</summary>
public enum Switch
{
    Usual,
    On,
    Off,
}

/// <summary>How a surface is drawn: a shader by name, and its values. Shared by all that refer to it.</summary>
public sealed class Material : DataAsset
{
    public string Shader = Engine.Shader.Default;
    public Blend Blend;
    public Sides Sides;

    /// <summary>How near a surface must be, compared to what is there, to be seen.</summary>
    public Compare DepthTest = Compare.LessOrEqual;

    /// <summary>Whether it hides what is drawn later, but lies behind it. Solid things do.</summary>
    public Switch DepthWriting;

    /// <summary>By the shader's own names. "_Stencil", "_StencilComp", "_StencilOp", "_StencilReadMask" and "_StencilWriteMask" set the stencil.</summary>
    public ShaderValues Values = new();

    /// <summary>Switches for the code of the shader.</summary>
    public List<string> Keywords = [];

    private Shader? found;
    private string? foundName;

    /// <summary>What sprites look like that have no material.</summary>
    internal static Material Sprite { get; } = new();

    /// <summary>What meshes look like that have no material.</summary>
    internal static Material Lit { get; } = new() { Shader = "Lit" };

    /// <summary>The blend that it comes to.</summary>
    internal Blend BlendInUse => Blend == Blend.Usual ? Found.UsualBlend : Blend;

    /// <summary>Whether nothing shines through it. Such things are drawn before all others, in any order.</summary>
    internal bool IsSolid => BlendInUse == Blend.None && WritesDepth;

    internal bool WritesDepth => DepthWriting == Switch.Usual ? BlendInUse == Blend.None : DepthWriting == Switch.On;

    internal Shader Found
    {
        get
        {
            if (found == null || foundName != Shader)
                (found, foundName) = (Engine.Shader.Get(Shader), Shader);
            return found;
        }
    }

    internal Stencil Stencil => Values.IsEmpty || !Values.Has("_StencilComp")
        ? default
        : new Stencil(
            (int)Values.GetNumber("_Stencil"),
            (Compare)Values.GetNumber("_StencilComp"),
            (StencilAction)Values.GetNumber("_StencilOp"),
            GetMask("_StencilReadMask"),
            GetMask("_StencilWriteMask"));

    /// <summary>Has its shader built now, which would take the time of a few frames when it is first seen.</summary>
    public void WarmUp() => Picture.Drawing?.WarmUp(this);

    /// <summary>Switches a keyword of the shader on or off.</summary>
    public void SetKeyword(string keyword, bool on)
    {
        if (!on)
            Keywords.Remove(keyword);
        else if (!Keywords.Contains(keyword))
            Keywords.Add(keyword);
    }

    private int GetMask(string name) => Values.Has(name) ? (int)Values.GetNumber(name) : 255;
}

internal sealed class MaterialKind() : RecordKind<Material>(".material");
