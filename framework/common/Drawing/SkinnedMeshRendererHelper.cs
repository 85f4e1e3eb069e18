using Engine;

/// <summary>Puts the renderers of a figure in order, while it is being made.</summary>
public class SkinnedMeshRendererHelper : Component
{
    public List<OrderConfig> list = [];
    public Renderer? select;
    public OrderConfig? Edit;
    public int SeqOrder = 200;

    public void FindAllMeshRenderer() => list = [.. Object.FindAll<Renderer>(In.AllChildren).Select(static renderer => new OrderConfig(renderer))];

    public void ChangeRenderer()
    {
        if (select != null)
            Edit = new OrderConfig(select);
    }

    public void SeqSorter()
    {
        foreach (var renderer in Object.FindAll<Renderer>(In.AllChildren))
            renderer.SortingOrder = SeqOrder;
    }

    public class OrderConfig
    {
        public Renderer? mr;
        public int order;

        public OrderConfig()
        {
        }

        internal OrderConfig(Renderer renderer) => (mr, order) = (renderer, renderer.SortingOrder);

        public void ChangeOrder()
        {
            if (mr == null || mr.SortingOrder == order)
                return;

            Log.Info($"Change order in:{mr.Object.Name} new:{order} ,old:{mr.SortingOrder}");
            mr.SortingOrder = order;
        }
    }
}
