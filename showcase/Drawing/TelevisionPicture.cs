using Engine;

namespace Showcase.Drawing;

/// <summary>Shows what the camera on the same object sees on a sprite.</summary>
public sealed class TelevisionPicture : Component
{
    public SpriteRenderer Screen = null!;

    protected override void OnCreate()
    {
        var picture = new RenderTexture(480, 360);
        Get<Camera>().Target = picture;
        Screen.Sprite = picture.Whole;
    }
}
