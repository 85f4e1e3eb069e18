namespace Engine;

/// <summary>A component that has a say in layouts: they are worked out anew when it changes.</summary>
[Needs(typeof(UiRect))]
public abstract class LayoutPart : Component
{
    private protected UiRect UiRect => (UiRect)Transform;

    private protected void Change<T>(ref T field, T value)
    {
        field = value;
        UiRect.SetLayoutDirty();
    }

    private protected override void Switched() => UiRect.SetLayoutDirty();
}
