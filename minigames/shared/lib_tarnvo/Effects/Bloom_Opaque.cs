using System.Numerics;
using Engine;

namespace lib_Tarnvo;

/// <summary>
/// Lets bright solid things glow. Its picture becomes smaller and smaller, and then large again, each size added to the next
/// larger one.
/// </summary>
[Needs(typeof(Camera))]
public sealed class Bloom_Opaque : Component, IImageEffect
{
    private const int MostLevels = 9;

    /// <summary>Whether <see cref="BloomIterations"/> counts; else there are as many levels as the picture needs.</summary>
    public bool SetBloomIterations;
    public int BloomIterations = 5;

    /// <summary>How far the glow spreads, from 0 to 1.</summary>
    public float BloomDiffusion = 1;
    public Color BloomColor = Color.White;
    public float BloomAmount = 1;

    /// <summary>How bright a thing must be to glow.</summary>
    public float BloomThreshold = 1;

    /// <summary>How softly the glow begins, from 0 to 1.</summary>
    public float BloomSoftness;
    public Material? material;

    private readonly List<RenderTexture> down = [];
    private readonly List<RenderTexture> up = [];

    public bool IsForSolid => true;

    /// <summary>How many levels a picture needs.</summary>
    public static int LevelsFor(int width, int height) =>
        Math.Clamp((int)MathF.Floor(MathF.Log2(Math.Max(width / 2, height / 2)) - 1), 1, MostLevels);

    public void Draw(RenderTexture source, RenderTexture target)
    {
        if (material == null || (BloomDiffusion == 0 && BloomAmount == 0))
        {
            target.Draw(source);
            return;
        }

        SetValues(material);
        var levels = SetBloomIterations ? Math.Clamp(BloomIterations, 2, MostLevels) : LevelsFor(source.Width, source.Height);
        var (width, height) = (source.Width, source.Height);
        for (var i = 0; i < levels; i++)
        {
            (width, height) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1));
            down.Add(RenderTexture.Borrow(width, height));
            up.Add(RenderTexture.Borrow(width, height));
        }

        material.Draw(0, source, down[0]);
        for (var i = 0; i < levels - 1; i++)
            material.Draw(1, down[i], down[i + 1]);
        for (var i = levels - 2; i >= 0; i--)
        {
            material.Values.Set("_BloomTex", i == levels - 2 ? down[^1] : up[i + 1]);
            material.Draw(2, down[i], up[i]);
        }

        material.Values.Set("_BloomTex", levels > 1 ? up[0] : down[0]);
        material.Draw(3, source, target);
        ReturnAll(down);
        ReturnAll(up);
    }

    private static void ReturnAll(List<RenderTexture> textures)
    {
        foreach (var texture in textures)
            texture.Return();
        textures.Clear();
    }

    private void SetValues(Material material)
    {
        var tint = ToLinear(BloomColor);
        var luminance = Vector3.Dot(tint, new Vector3(0.2126f, 0.7152f, 0.0722f));
        tint = (luminance > 0 ? tint / luminance : Vector3.One) * BloomAmount;
        var threshold = ToLinear(BloomThreshold);
        var knee = threshold * BloomSoftness;
        material.Values.Set("_BlurAmount", 0.05f + (0.9f * Math.Clamp(BloomDiffusion, 0, 1)));
        material.Values.Set("_BloomColor", new Vector4(tint, 1));
        material.Values.Set("_BloomData", new Vector4(threshold, threshold - knee, 2 * knee, 1 / ((4 * knee) + 0.0001f)));
        material.SetKeyword("_USE_RGBM", true); // these textures hold no values above 1
    }

    private static Vector3 ToLinear(Color color) => new(ToLinear(color.R), ToLinear(color.G), ToLinear(color.B));

    private static float ToLinear(float value) => value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f);
}
