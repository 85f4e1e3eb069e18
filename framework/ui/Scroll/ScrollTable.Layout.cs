using System.Numerics;
using Engine;

namespace War.UI;

public enum Direction
{
    Down = 0,
    Up = 1,
    Right = 2,
}

/// <summary>How an item appears.</summary>
public enum ANIM_TYPE
{
    none = 0,
    scale = 1,
    rightToLeft = 2,
    downToUp = 3,
}

// Where the items are: in one line, or in a grid whose lines follow one another in a direction.
public sealed partial class ScrollTable
{
    private const float AppearTime = 0.2f;

    /// <summary>Where the lines of a grid go. A single line runs to the right, or down if this is <see cref="Direction.Right"/>.</summary>
    public Direction direction;

    /// <summary>Items in a line; 0 for a single line.</summary>
    public int columns;

    /// <summary>The gaps between items, and around them.</summary>
    public Vector2 padding;

    /// <summary>The size of an item; 0 for its own, a width up to 1 for a part of the table's.</summary>
    public Vector3 tileSize = Vector3.UnitZ;

    public ANIM_TYPE anim;

    /// <summary>What the scroll view moves; the table itself, if it isn't named.</summary>
    public UiRect? moveContainer;

    private Vector2 start; // of the container
    private Vector2? room; // the table's size before it took that of its items

    public Rect itemRect { get; private set; }

    /// <summary>Where the container is when the first record is in sight, …</summary>
    public Vector3 beginPosition => new(start, 0);

    /// <summary>… and where it is now.</summary>
    public Vector3 currPosition => new(moveContainer != null ? moveContainer.AnchorOffset : start, 0);

    private bool IsVertical => columns > 0 ? direction != Direction.Right : direction == Direction.Right;

    /// <summary>From one line to the next.</summary>
    private float LineStep => IsVertical ? itemRect.Height + padding.Y : itemRect.Width + padding.X;

    /// <summary>Brings a record to the start of the view.</summary>
    public void ScrollTo(int index)
    {
        Prepare(); // it may not have begun yet
        var line = Math.Max(index, 0) / Math.Max(columns, 1);
        var way = line * LineStep;
        if (columns > 0)
            way += IsVertical ? padding.Y : padding.X;
        JumpTo(start + (IsVertical ? new Vector2(0, direction == Direction.Up ? -way : way) : new Vector2(-way, 0)));
        onScrollToComplete?.Invoke();
    }

    /// <summary>Gives the content the size of so many records.</summary>
    public void SetRangeSymbol(int itemCount)
    {
        recordCount = itemCount;
        if (moveContainer == null)
            return;

        var lines = (itemCount + Math.Max(columns, 1) - 1) / Math.Max(columns, 1);
        var (across, along) = (Math.Max(columns, 1), lines);
        var (right, down) = IsVertical ? (across, along) : (along, across);
        moveContainer.Size = padding + (new Vector2(right, down) * (itemRect.Size + padding));
    }

    private void PlaceContainer()
    {
        if (moveContainer == null)
            moveContainer = (UiRect)Transform;
        start = moveContainer.AnchorOffset;
        moveContainer.Pivot = new Vector2(0, direction == Direction.Up && columns > 0 ? 0 : 1);
    }

    private void ScrollBack()
    {
        JumpTo(start);
        currFirstIndex = 0;
    }

    /// <summary>Brings the container to a place, where it stays, even if it was gliding.</summary>
    private void JumpTo(Vector2 place)
    {
        if (moveContainer != null)
            moveContainer.AnchorOffset = place;
        var view = Find<ScrollView>(In.Parents);
        if (view != null)
            view.StopMovement();
    }

    /// <summary>The first record in sight, by how far the container has moved.</summary>
    private int FindHead()
    {
        if (moveContainer == null || LineStep <= 0)
            return 0;

        var moved = moveContainer.AnchorOffset - start;
        var way = !IsVertical ? -moved.X : direction == Direction.Up ? -moved.Y : moved.Y;
        return Math.Max((int)(way / LineStep), 0) * Math.Max(columns, 1);
    }

    private void MeasureItem()
    {
        if (tileItem == null || tileItem.Transform is not UiRect tile)
            return;

        room ??= ((UiRect)Transform).Size;
        if (tileSize.X is > 0 and <= 1)
            tile.SizeDelta = tile.SizeDelta with { X = tileSize.X * room.Value.X };
        var (stretch, filled) = (tile.AnchorMax - tile.AnchorMin, tile.SizeDelta + room.Value);
        var width = tileSize.X > 1 ? tileSize.X : columns == 1 && stretch.X > 0.999f ? filled.X : tile.Size.X;
        var height = tileSize.Y > 0 ? tileSize.Y : columns == 0 && stretch.Y > 0.999f ? filled.Y : tile.Size.Y;
        itemRect = new Rect(0, 0, width, height);
    }

    /// <summary>Brings an item to the place of a record.</summary>
    public void SetPosition(Transform trans, int index)
    {
        var (line, column) = columns > 0 ? Math.DivRem(index, columns) : (index, 0);
        var (right, down) = IsVertical ? (column, line) : (line, column);
        var corner = padding + (new Vector2(right, down) * (itemRect.Size + padding)) + (itemRect.Size / 2);
        var isUp = direction == Direction.Up && columns > 0;

        Tweens.Kill(trans);
        if (trans.Object.Parent != Object) // somebody has dragged it away
            trans.Object.SetParent(Object, keepWorldPose: false);
        trans.LocalPosition = new Vector3(corner.X, isUp ? corner.Y : -corner.Y, trans.LocalPosition.Z);
        Appear(trans);
    }

    private void Appear(Transform mover)
    {
        var place = mover.LocalPosition;
        switch (anim)
        {
            case ANIM_TYPE.scale:
                mover.LocalScale = new Vector3(0.8f);
                mover.ScaleTo(1, AppearTime).Ease(Ease.OutBack);
                break;
            case ANIM_TYPE.rightToLeft:
                mover.LocalPosition = place with { X = place.X - 100 };
                mover.MoveLocalXTo(place.X, AppearTime).Ease(Ease.OutQuart);
                break;
            case ANIM_TYPE.downToUp:
                mover.LocalPosition = place with { Y = place.Y - 200 };
                mover.MoveLocalYTo(place.Y, AppearTime).Ease(Ease.OutQuart);
                break;
        }
    }
}
