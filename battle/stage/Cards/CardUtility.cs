using Engine;

namespace War.Battle;

/// <summary>What cards do with their materials and renderers.</summary>
public static partial class CardUtility
{
    /// <summary>Gives all parts of figures that are in one layer the same copy of a material, that of the first.</summary>
    internal static void InstantiateMaterial(SpriteRenderer[] parts, Dictionary<int, List<Material>> materials, HashSet<Material> copies)
    {
        foreach (var layer in parts.GroupBy(static part => part.Object.Layer))
        {
            var copy = CopyOf(layer.First().Material, copies);
            AddMaterial(layer.Key, copy, materials);
            foreach (var part in layer)
                part.Material = copy;
        }
    }

    /// <summary>Gives each renderer materials of its own.</summary>
    internal static void InstantiateMaterial(ReadOnlySpan<Renderer> renderers, Dictionary<int, List<Material>> materials, HashSet<Material> copies)
    {
        foreach (var renderer in renderers)
        {
            if (renderer is SpriteRenderer && renderer.Material == null)
                renderer.Material = CopyOf(null, copies);
            copies.Add(renderer.OwnMaterial);
            for (var i = 0; i < renderer.Materials.Count; i++)
            {
                renderer.Materials[i] = CopyOf(renderer.Materials[i], copies);
                AddMaterial(renderer.Object.Layer, renderer.Materials[i], materials);
            }
        }
    }

    public static void AddMaterial(int layer, Material mat, Dictionary<int, List<Material>> materials)
    {
        if (!materials.TryGetValue(layer, out var list))
            materials[layer] = list = [];
        list.Add(mat);
    }

    public static void GetMaxMinSortingOrder(Renderer[] renderers, ref int min, ref int max)
    {
        foreach (var renderer in renderers)
        {
            min = Math.Min(min, renderer.SortingOrder);
            max = Math.Max(max, renderer.SortingOrder);
        }
    }

    public static void SetupSortingOrderOffset(Renderer[] renderers, int offset)
    {
        foreach (var renderer in renderers)
            renderer.SortingOrder += offset;
    }

    public static void SetupSortingOrderOffsetForCombiner(SortingGroup[] combiners, int offset)
    {
        foreach (var combiner in combiners)
            combiner.SortingOrder += offset;
    }

    /// <param name="id">The layer's place in <see cref="SortingLayers.Names"/>.</param>
    public static void SetupSortingLayerID(Renderer[] renderers, int id)
    {
        foreach (var renderer in renderers)
            renderer.SortingLayer = SortingLayers.Names[id];
    }

    public static void SetupSortingLayerIDForCombiner(SortingGroup[] combiners, int id)
    {
        foreach (var combiner in combiners)
            combiner.SortingLayer = SortingLayers.Names[id];
    }

    /// <summary>Shows what is in these layers and hides all else.</summary>
    public static void SetupLayer(Renderer[] components, LayerSet mask)
    {
        foreach (var renderer in components)
            renderer.Object.Active = mask.Contains(renderer.Object.Layer);
    }

    /// <summary>Shows or hides what is in these layers.</summary>
    public static void SetLayerActive(Renderer[] components, LayerSet mask, bool active)
    {
        foreach (var renderer in components)
            if (mask.Contains(renderer.Object.Layer))
                renderer.Object.Active = active;
    }

    /// <param name="compare">A <see cref="Compare"/>.</param>
    public static void SetupStencil(List<Material> materials, int stencilID, int compare) =>
        materials.ForEach(material => SetStencil(material, stencilID, stencilID, compare));

    public static void ClearStencil(List<Material> materials) => materials.ForEach(ClearStencil);

    internal static Color ColorOf(ShaderValues values) => values.Has("_Color") ? values.GetColor("_Color") : Color.White;

    /// <summary>A copy, unless it is one already. Sprites without a material get one that can turn grey and burn away.</summary>
    private static Material CopyOf(Material? material, HashSet<Material> copies)
    {
        if (material != null && copies.Contains(material))
            return material;

        var copy = material == null ? new Material { Shader = "Dissolve" } : Assets.Copy(material);
        copies.Add(copy);
        return copy;
    }

    private static void ClearStencil(Material material) => SetStencil(material, 1, 255, (int)Compare.Always);

    private static void SetStencil(Material material, int number, int readMask, int compare)
    {
        material.Values.Set("_Stencil", number);
        material.Values.Set("_StencilReadMask", readMask);
        material.Values.Set("_StencilComp", compare);
    }
}
