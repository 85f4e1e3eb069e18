using Engine;

namespace War.UI;

/// <summary>
/// Leafs through a book: one mesh turns a page, another one shows the page below it. Events of the animation tell when a page
/// has turned, and when the animation begins anew.
/// </summary>
public class FlipBookController : Component
{
    /// <summary>For scripts.</summary>
    public Material? cover_material;

    /// <summary>The pages: two at least.</summary>
    public List<Material> page_material = [];

    /// <summary>The page that turns, and the one below.</summary>
    public MeshRenderer? mesh;
    public MeshRenderer? di_mesh;

    /// <summary>How many rounds there are still after <see cref="Stop"/>.</summary>
    public int minLoop;

    [NotStored]
    public int di_index;

    [NotStored]
    public int loopCount;

    /// <summary>Seen while pages turn.</summary>
    public Image? image;

    /// <summary>Told once, when the book lies open.</summary>
    [NotStored]
    public FlipBookEventHandler? onFlipEnd;

    [NotStored]
    public FlippingState state;

    public delegate void FlipBookEventHandler();

    public enum FlippingState
    {
        Flipping = 0,
        WaitForLast = 1,
        Lastpage = 2,
    }

    /// <summary>A page has turned.</summary>
    public void OnFlip()
    {
        FlipToNext();
        if (state == FlippingState.Lastpage)
            End();
    }

    /// <summary>The animation begins anew.</summary>
    public void OnFlipLast()
    {
        if (state == FlippingState.Flipping)
        {
            FlipToNext();
        }
        else if (state == FlippingState.Lastpage)
        {
            End();
        }
        else if (loopCount >= minLoop)
        {
            Show(mesh, di_index);
            ShowBelow(false);
            End();
        }
        else
        {
            loopCount++;
            FlipToNext();
        }
    }

    public void FlipToNext()
    {
        Show(mesh, di_index);
        di_index = (di_index + 1) % Math.Max(page_material.Count, 1);
        Show(di_mesh, di_index);
    }

    public void Stop(FlipBookEventHandler? handler) => (onFlipEnd, state) = (handler, FlippingState.WaitForLast);

    public void CallBack()
    {
        var told = onFlipEnd;
        onFlipEnd = null;
        told?.Invoke();
    }

    protected override void OnEnable()
    {
        (state, loopCount, di_index) = (FlippingState.Flipping, 0, 1);
        ShowBelow(true);
        Show(mesh, 0);
        Show(di_mesh, 1);
    }

    protected override void OnDestroy() => onFlipEnd = null;

    private void End()
    {
        state = FlippingState.Flipping;
        CallLater(nameof(CallBack), 0);
    }

    private void Show(MeshRenderer? page, int number)
    {
        if (page != null && number < page_material.Count)
            page.Material = page_material[number];
    }

    private void ShowBelow(bool shown)
    {
        if (di_mesh != null)
            di_mesh.Object.Active = shown;
        if (image != null)
            image.Object.Active = shown;
    }
}
