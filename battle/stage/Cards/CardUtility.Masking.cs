using Engine;

namespace War.Battle;

/// <summary>For models that are no cards: their materials ask for it by a "ReplaceMask" of 1.</summary>
public static partial class CardUtility
{
    /// <summary>Gives the parts in these layers one material that shows them only where the stencil has the number, and all others one without a test.</summary>
    /// <param name="maskedMat">Gets the first of the two.</param>
    public static void SetupStencil(SpriteRenderer[] parts, int stencilID, LayerSet mask, List<Material> maskedMat)
    {
        var copies = new Dictionary<bool, Material>();
        foreach (var part in parts)
        {
            if (!ReplacesMask(part))
                continue;

            var isMasked = mask.Contains(part.Object.Layer);
            if (!copies.TryGetValue(isMasked, out var copy))
            {
                copies[isMasked] = copy = Assets.Copy(part.Material!);
                ReplaceMask(copy, stencilID, isMasked);
                if (isMasked)
                    maskedMat.Add(copy);
            }

            part.Material = copy;
        }
    }

    /// <param name="maskedMat">Gets the materials, in whatever layer they are.</param>
    public static void SetupStencil(Renderer[] renderers, int stencilID, LayerSet mask, List<Material> maskedMat)
    {
        foreach (var renderer in renderers)
            SetupStencil(renderer, stencilID, mask, maskedMat);
    }

    public static void SetupStencil(Renderer renderer, int stencilID, LayerSet mask, List<Material> maskedMat)
    {
        if (!ReplacesMask(renderer))
            return;

        ReplaceMask(renderer.OwnMaterial, stencilID, mask.Contains(renderer.Object.Layer));
        maskedMat.Add(renderer.OwnMaterial);
    }

    private static bool ReplacesMask(Renderer renderer) => renderer.Material != null && renderer.Material.Values.GetNumber("ReplaceMask") == 1;

    private static void ReplaceMask(Material material, int stencilID, bool isMasked)
    {
        material.Values.Set("_Grayness", 0);
        if (isMasked)
            SetStencil(material, stencilID, stencilID, (int)Compare.Equal);
        else
            ClearStencil(material);
    }
}
