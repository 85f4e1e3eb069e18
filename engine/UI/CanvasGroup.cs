namespace Engine;

/// <summary>Fades and switches everything on its object and below it at once.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha = 1;

    /// <summary>Whether pointers find what is in it.</summary>
    public bool BlocksRaycasts = true;

    /// <summary>Whether controls in it can be used.</summary>
    [Stored]
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            Control.RefreshBelow(this);
        }
    } = true;

    /// <summary>Whether the groups around it don't count for what is in it.</summary>
    [Stored]
    public bool IgnoreParents
    {
        get;
        set
        {
            field = value;
            CanvasTree.SetDirty();
            Control.RefreshBelow(this);
        }
    }

    /// <summary>The group around it that counts too.</summary>
    internal CanvasGroup? Outer { get; set; }

    internal float TotalAlpha => Outer != null ? Alpha * Outer.TotalAlpha : Alpha;

    internal bool LetsPointersThrough => !BlocksRaycasts || (Outer != null && Outer.LetsPointersThrough);

    /// <summary>Whether all groups around a control let it be used.</summary>
    internal static bool AllowsControls(SceneObject start)
    {
        for (var above = start; above != null; above = above.Parent)
        {
            var group = above.Find<CanvasGroup>();
            if (group == null || !group.IsRunning)
                continue;
            if (!group.Interactable)
                return false;
            if (group.IgnoreParents)
                return true;
        }

        return true;
    }

    private protected override void Switched()
    {
        CanvasTree.SetDirty();
        Control.RefreshBelow(this);
    }
}
