using System.Numerics;
using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Behaviour;

/// <summary>Lays things out along lines in space, and scrolls them.</summary>
public sealed class ScrollBehaviour : Component
{
    /// <summary>Between two things.</summary>
    public float spaceDis = 0.1f;

    /// <summary>How much of a line is seen.</summary>
    public float visibleDis = 0.5f;

    /// <summary>Where each line begins.</summary>
    public List<Vector3> lines = [];
    public Vector3 touchSize = Vector3.One;

    private readonly List<Transform> items = [];
    private Vector3 startPos;
    private float scrolled;

    /// <summary>Fills the place of a thing: its number, or -1 and false if it is not needed.</summary>
    public Action<int, Transform, bool>? itemRenderer { get; set; }

    public int numItems
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    }

    private int PerLine => lines.Count == 0 ? Math.Min(1, numItems) : (numItems + lines.Count - 1) / lines.Count;

    private float MaxScroll => MathF.Max(0, (spaceDis * PerLine) - visibleDis);

    public void SetScrollPer(float value)
    {
        scrolled = Math.Clamp(value, 0, MaxScroll);
        Transform.LocalPosition = startPos - (scrolled * Transform.Right);
    }

    public Transform? GetItemTrans(int index) => items.ElementAtOrDefault(index);

    protected override void OnCreate() => startPos = Transform.LocalPosition;

    private void Refresh()
    {
        for (var i = 0; i < Math.Max(numItems, items.Count); i++)
        {
            if (i == items.Count)
                items.Add(Make());
            var item = items[i];
            var (wasShown, isShown) = (item.Object.Active, i < numItems);
            item.Object.Active = isShown;
            if (isShown)
                item.LocalPosition = lines.ElementAtOrDefault(i / PerLine) + new Vector3((i % PerLine + 0.5f) * spaceDis, 0, 0);
            if (isShown || wasShown)
                itemRenderer?.Invoke(isShown ? i : -1, item, isShown);
        }

        SetScrollPer(0);
    }

    private Transform Make()
    {
        var box = Scene.Create("Item", Object).Add<BoxCollider3D>();
        (box.Size, box.Offset) = (touchSize, new Vector3(0, touchSize.Y / 2, 0));
        return box.Transform;
    }
}
