using Engine;

namespace War.UI;

/// <summary>Gives all renderers of an object their sorting order.</summary>
public class ParticalOrder : Component
{
    public int order;

    /// <summary>Whether it is added to the order that each of them had.</summary>
    public bool useIncrement;

    /// <summary>Those orders, as they were the first time.</summary>
    [NotStored]
    public int[]? m_originalOrder;

    public void SetOrder(int nOrder)
    {
        order = nOrder;
        ApplyOrder();
    }

    public void SetUseIncrement(bool bValue) => useIncrement = bValue;

    public void ApplyOrder()
    {
        var renderers = FindAll<Renderer>(In.Children);
        if (renderers.Count > 0)
            m_originalOrder ??= [.. renderers.Select(static renderer => renderer.SortingOrder)];
        for (var i = 0; i < renderers.Count; i++)
            renderers[i].SortingOrder = order + (useIncrement && i < m_originalOrder!.Length ? m_originalOrder[i] : 0);
    }
}
