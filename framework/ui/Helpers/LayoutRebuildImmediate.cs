using Engine;

namespace UI;

/// <summary>Works out the layout of its object in each frame, whether something has told of a change or not.</summary>
[Needs(typeof(UiRect))]
public class LayoutRebuildImmediate : Component
{
    /// <summary>For scripts: set when <see cref="UpdateLayout"/> has ended.</summary>
    public bool bNeedsUpdate = true;

    /// <summary>For scripts to start: works out a layout until it has a width.</summary>
    public IEnumerator<Wait> UpdateLayout(UiRect rect)
    {
        do
        {
            rect.RebuildLayout();
            yield return Wait.EndOfFrame;
        }
        while (rect.Size.X == 0);

        bNeedsUpdate = true;
    }

    protected override void OnUpdate() => ((UiRect)Transform).RebuildLayout();
}
