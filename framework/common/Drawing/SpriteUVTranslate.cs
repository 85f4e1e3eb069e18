using System.Numerics;
using Engine;

namespace Render;

/// <summary>Tells a sprite's shader where in its texture the sprite is: x, y, width and height, in fractions.</summary>
public sealed class SpriteUVTranslate : Component
{
    /// <summary>That of its own object, unless told.</summary>
    public SpriteRenderer? m_SpriteRenderer;
    public string m_PropertyName = "_Rect";

    public void SetData()
    {
        if (m_SpriteRenderer == null)
            m_SpriteRenderer = Get<SpriteRenderer>();
        if (m_SpriteRenderer.Sprite == null)
            return;

        var area = m_SpriteRenderer.Sprite.Uv;
        m_SpriteRenderer.Values.Set(m_PropertyName, new Vector4(area.X, area.Y, area.Width, area.Height));
    }

    protected override void OnStart() => SetData();
}
