using Engine;

namespace lib_Tarnvo;

/// <summary>Darkens corners, and the ground beside what stands on it. Its camera needs a <see cref="SetCameraDepth"/>.</summary>
[Needs(typeof(Camera))]
public sealed class OcclusionO_Transparent : Component, IImageEffect
{
    public float Intensity = 1;
    public float BlurAmount = 1;
    public float Radius = 1;
    public float Area = 1;

    /// <summary>Looks at fewer places.</summary>
    public bool FastMode;
    public Material? material;

    public void Draw(RenderTexture source, RenderTexture target)
    {
        if (material == null)
        {
            target.Draw(source);
            return;
        }

        material.Values.Set("_Intensity", Intensity);
        material.Values.Set("_BlurAmount", BlurAmount);
        material.Values.Set("_Radius", 0.5f * Radius);
        material.Values.Set("_Area", Area + 0.1f);
        material.SetKeyword("FAST", FastMode);

        var full = RenderTexture.Borrow(source.Width, source.Height);
        var half = RenderTexture.Borrow(Math.Max(source.Width / 2, 1), Math.Max(source.Height / 2, 1));
        var quarter = RenderTexture.Borrow(Math.Max(source.Width / 4, 1), Math.Max(source.Height / 4, 1));
        material.Draw(0, source, full);
        material.Draw(1, full, half);
        material.Draw(1, half, quarter);
        material.Values.Set("_BlurTex", quarter);
        material.Draw(2, source, target);
        full.Return();
        half.Return();
        quarter.Return();
    }
}

/// <summary>Has its camera tell effects how far away things are.</summary>
[Needs(typeof(Camera))]
public sealed class SetCameraDepth : Component
{
    public bool RenderDepth = true;

    /// <summary>What the camera tells otherwise.</summary>
    public DepthTextureMode depthTextureMode;

    protected override void OnEnable()
    {
        var camera = Get<Camera>();
        camera.DepthTextureMode = RenderDepth ? camera.DepthTextureMode | DepthTextureMode.Depth : depthTextureMode;
    }
}
