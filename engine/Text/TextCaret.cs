using System.Numerics;

namespace Engine;

/// <summary>The caret of a text field, the ground of what is selected, and the line under a text that isn't finished.</summary>
internal sealed class TextCaret : Graphic
{
    private const float Width = 3;
    private const double BlinkTime = 0.5;

    private TextInput input = null!;
    private Text label = null!;
    private double shownSince;
    private bool isEditing;
    private bool isLit;

    public string Composition { get; private set; } = "";

    /// <summary>Whether no field has it: it came with a copy, or its field is gone.</summary>
    public bool IsFree => input == null;

    /// <summary>Where the caret is, in the label's coordinates.</summary>
    public Rect Place
    {
        get
        {
            var character = label.Generator.CharacterAt(input.Caret + Composition.Length); // code may have given the label another text
            var line = label.Generator.Lines[character.Line];
            return new Rect(character.Left - 1, line.Top - line.Height, Width, line.Height);
        }
    }

    /// <summary>Takes the place just behind the label.</summary>
    public void Attach(TextInput input, Text label)
    {
        (this.input, this.label) = (input, label);
        RaycastTarget = false;
        var (rect, place) = (UiRect, label.UiRect);
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (place.AnchorMin, place.AnchorMax, place.Pivot);
        (rect.AnchorOffset, rect.SizeDelta) = (place.AnchorOffset, place.SizeDelta);
        Object.SiblingIndex = label.Object.SiblingIndex;
    }

    public void Show(bool isEditing, string composition)
    {
        (this.isEditing, Composition, shownSince) = (isEditing, composition, Time.ExactRealNow);
        SetDirty();
    }

    protected internal override void OnLateUpdate()
    {
        if (!isEditing)
            return;

        var shouldBeLit = (int)((Time.ExactRealNow - shownSince) / BlinkTime) % 2 == 0;
        if (shouldBeLit != isLit)
            SetDirty();
        isLit = shouldBeLit;

        var place = Place;
        var corner = UiRect.PointToWorld(new Vector3(place.Min, 0));
        var end = UiRect.PointToWorld(new Vector3(place.Max, 0));
        var camera = Canvas != null ? Canvas.EventCamera : null;
        if (camera != null)
            (corner, end) = (camera.WorldToScreen(corner), camera.WorldToScreen(end));
        Input.TypingPlace = new Rect(corner.X, corner.Y, end.X - corner.X, end.Y - corner.Y);
    }

    protected override void Fill(Shape shape)
    {
        if (!isEditing)
            return;

        AddGround(shape, input.Edit.Start, input.Edit.End, 1, input.SelectionColor);
        AddGround(shape, input.Caret, input.Caret + Composition.Length, 0.06f, input.CaretColor);
        if (isLit)
            shape.AddQuad(Place, default, input.CaretColor);
    }

    /// <param name="part">How much of the line's height it takes.</param>
    private void AddGround(Shape shape, int start, int end, float part, Color color)
    {
        var characters = label.Generator.Characters;
        for (var i = start; i < end && i < characters.Count; i++)
        {
            var line = label.Generator.Lines[characters[i].Line];
            shape.AddQuad(new Rect(characters[i].Left, line.Top - line.Height, characters[i].Width, line.Height * part), default, color);
        }
    }
}
