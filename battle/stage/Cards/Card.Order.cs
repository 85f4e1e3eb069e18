using Engine;

namespace War.Battle;

public sealed partial class Card
{
    /// <summary>The lowest and the highest sorting order of all parts; without any, the highest and the lowest number there is.</summary>
    public void GetSortingOrderRange(out int min, out int max)
    {
        (min, max) = (int.MaxValue, int.MinValue);
        CardUtility.GetMaxMinSortingOrder(renderers, ref min, ref max);
    }

    /// <summary>How many sorting orders the card needs.</summary>
    public int GetSortingOrderRange()
    {
        GetSortingOrderRange(out var min, out var max);
        return unchecked(max - min + 1);
    }

    /// <summary>Moves all parts by so many sorting orders, until <see cref="RevertSortingOrderOffset"/>.</summary>
    public void SetupSortingOrderOffset(int offset)
    {
        sortingOffset = offset;
        MoveSortingOrders(offset);
    }

    public void RevertSortingOrderOffset() => MoveSortingOrders(-sortingOffset);

    /// <param name="layerID">The layer's place in <see cref="SortingLayers.Names"/>.</param>
    public void SetupSortingLayerID(int layerID) => SetupSortingLayerName(SortingLayers.Names[layerID]);

    public void SetupSortingLayerName(string name)
    {
        foreach (var renderer in renderers)
            renderer.SortingLayer = name;
        foreach (var combiner in combiners)
            combiner.SortingLayer = name;
    }

    /// <summary>Shows parts in these layers only where the stencil has the number, and all others everywhere.</summary>
    public void SetupStencil(int stencilID, LayerSet mask)
    {
        foreach (var (layer, list) in materials)
        {
            if (mask.Contains(layer))
                CardUtility.SetupStencil(list, stencilID, (int)Compare.Equal);
            else
                CardUtility.ClearStencil(list);
        }
    }

    /// <summary>Shows the parts in these layers and hides all others.</summary>
    public void SetupLayer(LayerSet mask)
    {
        foreach (var renderer in renderers)
            renderer.Object.Active = mask.Contains(renderer.Object.Layer);
    }

    /// <summary>Shows or hides the parts in these layers.</summary>
    public void SetLayerActive(bool active, LayerSet mask)
    {
        foreach (var renderer in renderers)
            if (mask.Contains(renderer.Object.Layer))
                renderer.Object.Active = active;
    }

    public void SetBackgroudActive(bool enable) => SetLayerActive(enable, CardUtility.LayersNamed("BattleActorModelBg"));

    private void MoveSortingOrders(int by)
    {
        CardUtility.SetupSortingOrderOffset(renderers, by);
        foreach (var combiner in combiners)
            combiner.SortingOrder += by;
    }
}
