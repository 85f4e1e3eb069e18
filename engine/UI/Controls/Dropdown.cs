using System.Numerics;

namespace Engine;

/// <summary>One of the things to choose from.</summary>
public sealed class DropdownOption
{
    public string Text = "";
    public Sprite? Picture;
}

/// <summary>Shows what is chosen and, when it is pressed, a list of all that can be.</summary>
public class Dropdown : Control, IPointerClick, ISubmit, ICancel
{
    private const int ListOrder = 30_000; // above everything else

    private int value;
    private SceneObject? openList;
    private SceneObject? backdrop;

    public List<DropdownOption> Options = [];

    /// <summary>Shows the chosen text.</summary>
    public Text? Caption;

    /// <summary>Shows the chosen picture.</summary>
    public Image? CaptionPicture;

    /// <summary>
    /// What the list is copied from, an inactive object. The first toggle in it is an entry; the entry's first text, and the
    /// image on an object named "Picture", show the option.
    /// </summary>
    public UiRect? List;

    public Event<int> Changed = new();

    /// <summary>The number of the chosen option, from 0.</summary>
    [Stored]
    public int Value
    {
        get => Math.Clamp(value, 0, Math.Max(Options.Count - 1, 0));
        set
        {
            var before = Value;
            SetSilently(value);
            if (Value != before && Object.InScene)
                Changed.Raise(Value);
        }
    }

    public bool IsOpen => openList != null;

    /// <summary>Chooses without raising <see cref="Changed"/>.</summary>
    public void SetSilently(int newValue)
    {
        value = newValue;
        ShowChosen();
    }

    /// <summary>To be called when the options have changed.</summary>
    public void ShowChosen()
    {
        var chosen = Options.Count > 0 ? Options[Value] : null;
        if (Caption != null)
            Caption.Content = chosen?.Text ?? "";
        if (CaptionPicture == null)
            return;

        CaptionPicture.Sprite = chosen?.Picture;
        CaptionPicture.Enabled = CaptionPicture.Sprite != null;
    }

    public void Open()
    {
        if (IsOpen || List == null || !IsInteractable)
            return;

        // Any press beside the list closes it.
        backdrop = Scene.Create("Backdrop", Object.Get<Canvas>(In.Parents).Root.Object);
        backdrop.Add<Image>().Color = Color.Clear;
        var (all, none) = (Vector2.One, Vector2.Zero);
        var rect = backdrop.Get<UiRect>();
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (none, all, none);
        backdrop.Add<Button>().Clicked.Add(Close);
        PutInFront(backdrop, ListOrder - 1);

        openList = Scene.Create(List.Object, List.Object.Parent);
        openList.Active = true;
        PutInFront(openList, ListOrder);
        var entry = openList.Get<Toggle>(In.AllChildren);
        for (var i = 0; i < Options.Count; i++)
            AddEntry(entry, i);
        entry.Object.Active = false;
        KeepInside((UiRect)openList.Transform);
    }

    public void Close()
    {
        if (openList != null)
            openList.Destroy();
        if (backdrop != null)
            backdrop.Destroy();
        openList = backdrop = null;
    }

    public virtual void OnPointerClick(PointerEvent pointer) => Open();

    public virtual void OnSubmit(PointerEvent pointer) => Open();

    public virtual void OnCancel(PointerEvent pointer)
    {
        if (!IsOpen)
            return;

        Input.Use(Key.Escape);
        Close();
    }

    private protected override void Switched()
    {
        base.Switched();
        if (IsRunning)
            ShowChosen();
        else
            Close();
    }

    private void AddEntry(Toggle original, int number)
    {
        var entry = Scene.Create(original, original.Object.Parent);
        entry.Object.Name = $"Entry {number}";
        entry.Object.Active = true;
        entry.SetSilently(number == Value);
        entry.Changed.Add(_ =>
        {
            Value = number;
            Close();
            Pointers.Select(Object);
        });

        var text = entry.Find<Text>(In.AllChildren);
        if (text != null)
            text.Content = Options[number].Text;
        var picture = entry.Object.FindChild("Picture");
        if (picture != null)
            picture.Get<Image>().Sprite = Options[number].Picture;
    }

    /// <summary>Where there is no room below, the list opens upwards.</summary>
    private static void KeepInside(UiRect list)
    {
        list.RebuildLayout();
        var canvas = (UiRect)list.Object.Get<Canvas>().Root.Transform;
        if (canvas.PointToLocal(list.PointToWorld(new Vector3(list.Rect.Min, 0))).Y >= canvas.Rect.Y)
            return;

        (list.AnchorMin, list.AnchorMax) = (list.AnchorMin with { Y = 1 - list.AnchorMax.Y }, list.AnchorMax with { Y = 1 - list.AnchorMin.Y });
        list.Pivot = list.Pivot with { Y = 1 - list.Pivot.Y };
        list.AnchorOffset *= new Vector2(1, -1);
    }

    private static void PutInFront(SceneObject target, int order)
    {
        target.Add<GraphicRaycaster>(); // brings the canvas along
        var canvas = target.Get<Canvas>();
        (canvas.OverrideSorting, canvas.SortingOrder) = (true, order);
    }
}
