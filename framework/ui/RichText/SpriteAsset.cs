using System.Numerics;
using Engine;

namespace War.UI.InlineSprites;

/// <summary>Small pictures for texts, on one texture.</summary>
public sealed class SpriteAsset : DataAsset
{
    /// <summary>The number by which texts name it.</summary>
    public int Id;

    /// <summary>Whether its pictures stand still. Others step through the cells to the right of their first one.</summary>
    public bool IsStatic;

    public Texture? TexSource;

    /// <summary>The cells of the texture, and the empty edges around them in pixels.</summary>
    public int Row;
    public int Column;
    public float PLeft;
    public float PRight;
    public float PTop;
    public float PBottom;

    /// <summary>The cells of a moving picture.</summary>
    public int frameNum;

    /// <summary>Cells a second.</summary>
    public float Speed = 10;

    public List<SpriteFrameGroup> ListSpriteGroup = [];
}

/// <summary>A picture, by its name in texts.</summary>
public sealed class SpriteFrameGroup
{
    public string Tag = "";

    /// <summary>Its cells; the first one is drawn, and the shader goes on from there.</summary>
    public List<SpriteFrameInfo> ListSpriteFrameInfo = [];

    /// <summary>As a multiple of its height.</summary>
    public float Width = 1;

    /// <summary>Its height in the text.</summary>
    public float Size = 55;
}

/// <summary>A cell of the texture.</summary>
public sealed class SpriteFrameInfo
{
    public int Id;
    public Rect Rect;
    public Rect DrawTexCoord;

    /// <summary>Its upper left, upper right, lower right and lower left corner, in fractions from the lower left of the texture.</summary>
    public Vector2[] Uv = new Vector2[4];
}
