using System.Globalization;
using System.Numerics;
using Engine;

namespace BoxRunner;

/// <summary>A picture with a number.</summary>
public abstract class BaseImage : Component
{
    public int id;

    public void UpdateId() => SetId(id + 1);

    public void SetId(int id)
    {
        this.id = id;
        Refresh();
    }

    protected abstract void Refresh();
}

/// <summary>
/// A piece of the merge board. Dragged onto an equal one, the two become one of the next level; onto another, they change places;
/// onto an empty slot, it moves there.
/// </summary>
public sealed class DragOnPic : BaseImage, IBeginDrag, IDrag, IEndDrag
{
    private static readonly Color ghostColor = new(1, 1, 1, 0.3f);

    public Text _id = null!;

    /// <summary>One for each level, again and again.</summary>
    public List<Sprite> looks = [];

    private Box myParent = null!;
    private SceneObject? ghost;
    private Box? targetObj; // over which it is held

    public void PutInto(Box box)
    {
        Object.SetParent(box.airPort, keepWorldPose: false);
        Transform.LocalPosition = Vector3.Zero;
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        myParent = Get<Box>(In.Parents);
        ghost = Scene.Create(Object, myParent.Object);
        ghost.Get<Image>().Color = ghostColor;
        ghost.Get<DragOnPic>().Destroy();
        Get<CanvasGroup>().BlocksRaycasts = false; // the slots below are looked for
        Object.SetParent(UIManager.Instance.Object);
        foreach (var box in AirportManager.Instance.CanMergePlane())
            box.bg.Active = box != myParent && box.GetId() == id;
        EventManager.Instance.TriggerEvent(EventKey.EventShowDel);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (((UiRect)Object.Parent!.Transform).LocalPoint(pointer.Position) is { } point)
            Transform.LocalPosition = new Vector3(point, 0);
        Aim(BoxBelow(pointer));
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (ghost != null)
            ghost.DestroyNow();
        Aim(null);
        foreach (var box in AirportManager.Instance.layoutBox.boxes)
            box.bg.Active = false;
        Get<CanvasGroup>().BlocksRaycasts = true;
        EventManager.Instance.TriggerEvent(EventKey.EventHideDel);

        var under = pointer.Hit.Object;
        if (Input.IsCanceled)
        {
            PutInto(myParent);
        }
        else if (under != null && under.Find<DelArea>(In.Parents) is var area && area != null)
        {
            area.Swallow();
            Object.DestroyNow();
        }
        else
        {
            Drop(BoxBelow(pointer));
        }

        AirportManager.Instance.SaveAirInfo();
    }

    protected override void Refresh()
    {
        _id.Content = id.ToString(CultureInfo.InvariantCulture);
        Get<Image>().Sprite = looks[(id - 1) % looks.Count];
    }

    private static Box? BoxBelow(PointerEvent pointer) =>
        pointer.Hit.Object is var under && under != null ? under.Find<Box>(In.Parents) : null;

    private void Aim(Box? box)
    {
        if (box == targetObj)
            return;

        if (targetObj != null)
            targetObj.Mark(false);
        targetObj = box;
        if (box != null)
            box.Mark(true);
    }

    private void Drop(Box? box)
    {
        if (box == null || box == myParent)
        {
            PutInto(myParent);
            return;
        }

        var other = box.Piece;
        if (other != null && other.id == id)
        {
            box.Merge(this);
            return;
        }

        if (other != null)
            other.PutInto(myParent);
        PutInto(box);
    }
}

/// <summary>Where pieces are thrown away. It comes forward while one is dragged.</summary>
public sealed class DelArea : Component
{
    private const float Time = 0.3f;

    public float v1 = 0.8f; // its size at rest
    public float v2 = 1;
    public Transform icon = null!;

    public void ShowDel() => Change(v2, 1);

    public void HideDel() => Change(v1, 0.7f);

    public void Swallow() => icon.PunchScale(new Vector3(0.4f, -0.3f, 0), Time, swings: 3);

    protected override void OnEnable()
    {
        EventManager.Instance.AddEvent(EventKey.EventShowDel, ShowDel);
        EventManager.Instance.AddEvent(EventKey.EventHideDel, HideDel);
        HideDel();
    }

    protected override void OnDisable()
    {
        EventManager.Instance.DelEvent(EventKey.EventShowDel, ShowDel);
        EventManager.Instance.DelEvent(EventKey.EventHideDel, HideDel);
    }

    private void Change(float size, float alpha)
    {
        Transform.ScaleTo(size, Time);
        Get<Image>().FadeTo(alpha, Time);
    }
}
