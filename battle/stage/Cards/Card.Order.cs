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
    public void SetupSortingLayerID(int layerID)
    {
        CardUtility.SetupSortingLayerID(renderers, layerID);
        CardUtility.SetupSortingLayerIDForCombiner(combiners, layerID);
    }

    public void SetupSortingLayerName(string name)
    {
        var layer = SortingLayers.Find(name);
        if (layer >= 0)
            SetupSortingLayerID(layer);
        else
            Log.Error($"There is no sorting layer \"{name}\".");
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
    public void SetupLayer(LayerSet mask) => CardUtility.SetupLayer(renderers, mask);

    /// <summary>Shows or hides the parts in these layers.</summary>
    public void SetLayerActive(bool active, LayerSet mask) => CardUtility.SetLayerActive(renderers, mask, active);

    public void SetBackgroudActive(bool enable) => SetLayerActive(enable, LayerSet.Of("BattleActorModelBg"));

    private void MoveSortingOrders(int by)
    {
        CardUtility.SetupSortingOrderOffset(renderers, by);
        CardUtility.SetupSortingOrderOffsetForCombiner(combiners, by);
    }
}
