using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>What cards do with their materials and renderers.</summary>
public static class CardUtility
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

    /// <param name="compare">A <see cref="Compare"/>.</param>
    public static void SetupStencil(List<Material> materials, int stencilID, int compare) =>
        SetStencil(materials, stencilID, stencilID, compare);

    public static void ClearStencil(List<Material> materials) => SetStencil(materials, 1, 255, (int)Compare.Always);

    /// <summary>The offset that brings the card's upper right corner to that of the box.</summary>
    public static Vector2 GetOffsetUpperRight(Box bound, CardConfig card, float scale, Transform space) =>
        ToLocal(bound.Max, space) - ((card.center + (card.size / 2)) * scale);

    public static Vector2 GetOffsetLowerLeft(Box bound, CardConfig card, float scale, Transform space) =>
        ToLocal(bound.Min, space) - ((card.center - (card.size / 2)) * scale);

    public static Vector2 GetOffsetMiddleCenter(Box bound, CardConfig card, float scale, Transform space) =>
        ToLocal(bound.Center, space) - (card.center * scale);

    public static Vector2 GetOffsetHeadCenter(Box bound, CardConfig card, float scale, Transform space) =>
        ToLocal(bound.Center, space) - (card.anchor * scale);

    /// <summary>Brings the head as near to the middle as it can while the card still covers the box.</summary>
    public static Vector2 GetOffsetHeadCenterFixed(Box bound, CardConfig card, float scale, Transform space)
    {
        var head = GetOffsetHeadCenter(bound, card, scale, space);
        var low = GetOffsetUpperRight(bound, card, scale, space);
        var high = GetOffsetLowerLeft(bound, card, scale, space);
        return new Vector2(Limit(head.X, low.X, high.X), Limit(head.Y, low.Y, high.Y));

        // Of a card smaller than the box, the limits are the wrong way round.
        static float Limit(float value, float low, float high) => value < low ? low : value > high ? high : value;
    }

    /// <summary>Where a card stands in a space, and how large, to fit into a box of the world.</summary>
    internal static (Vector2 Place, float Scale) Fit(Box bounds, CardConfig card, Transform space)
    {
        var alignment = card.aligment;
        if (alignment is <= CardConfig.Alignment.Auto or > CardConfig.Alignment.FitHead)
            alignment = bounds.Size.X / bounds.Size.Y > card.size.X / card.size.Y ? CardConfig.Alignment.HeadFit : CardConfig.Alignment.FitHead;

        var byWidth = alignment is <= CardConfig.Alignment.LowerFit or CardConfig.Alignment.HeadFit;
        var scale = byWidth ? bounds.Size.X / space.Scale.X / card.size.X : bounds.Size.Y / space.Scale.Y / card.size.Y;
        var corner = GetOffsetUpperRight(bounds, card, scale, space);
        var head = GetOffsetHeadCenterFixed(bounds, card, scale, space);
        var place = alignment switch
        {
            CardConfig.Alignment.UpperFit or CardConfig.Alignment.FitRight => corner,
            CardConfig.Alignment.MiddleFit or CardConfig.Alignment.FitCenter => GetOffsetMiddleCenter(bounds, card, scale, space),
            CardConfig.Alignment.LowerFit or CardConfig.Alignment.FitLeft => GetOffsetLowerLeft(bounds, card, scale, space),
            CardConfig.Alignment.HeadFit => new Vector2(corner.X, head.Y),
            _ => new Vector2(head.X, corner.Y),
        };
        return (place, scale);
    }

    internal static Color ColorOf(ShaderValues values) => values.Has("_Color") ? values.GetColor("_Color") : Color.White;

    /// <summary>Those of the layers that the game has.</summary>
    internal static LayerSet LayersNamed(params string[] names)
    {
        var set = LayerSet.None;
        foreach (var name in names)
            if (Layers.Find(name) is var layer and >= 0)
                set |= LayerSet.Of(layer);
        return set;
    }

    /// <summary>A copy, unless it is one already. Figures without a material get one that can turn grey and burn away.</summary>
    private static Material CopyOf(Material? material, HashSet<Material> copies)
    {
        if (material != null && copies.Contains(material))
            return material;

        var copy = material == null ? new Material { Shader = "Dissolve" } : Assets.Copy(material);
        copies.Add(copy);
        return copy;
    }

    private static void SetStencil(List<Material> materials, int number, int readMask, int compare)
    {
        foreach (var material in materials)
        {
            material.Values.Set("_Stencil", number);
            material.Values.Set("_StencilReadMask", readMask);
            material.Values.Set("_StencilComp", compare);
        }
    }

    private static Vector2 ToLocal(Vector3 point, Transform space)
    {
        var local = space.PointToLocal(point);
        return new Vector2(local.X, local.Y);
    }
}
