using System.Numerics;
using System.Text;

namespace Engine;

/// <summary>What can be typed into a <see cref="TextInput"/>.</summary>
public enum TextKind
{
    Any,
    WholeNumber,
    DecimalNumber,
    LettersAndDigits,

    /// <summary>Anything, shown as dots.</summary>
    Password,

    /// <summary>Digits, shown as dots.</summary>
    Pin,
}

/// <summary>
/// A field into which the player types. Its text and caret move when there is more than fits, so they should lie in an
/// object with a <see cref="RectMask"/>.
/// </summary>
public class TextInput : Control, IType, IDrag
{
    private const char Dot = '●';
    private const float FarAway = 100_000;

    private readonly TextEdit edit = new();
    private TextCaret? caret;
    private Vector2 home; // where the label stands if everything fits
    private string before = "";
    private string composition = "";
    private string told = "";
    private bool isWanted; // somebody has called Focus

    /// <summary>What shows the text.</summary>
    public Text? Label;

    /// <summary>What is seen while there is no text.</summary>
    public Graphic? Placeholder;

    public TextKind Kind;

    /// <summary>The most characters it takes; 0 for any number.</summary>
    public int CharacterLimit;

    /// <summary>Whether the return key begins a new line. In other fields it submits the text.</summary>
    public bool IsMultiline;

    /// <summary>Whether the text can only be selected and copied.</summary>
    public bool IsReadOnly;

    public Color CaretColor = new(0.15f, 0.18f, 0.37f);
    public Color SelectionColor = new(0.36f, 0.6f, 1, 0.4f);

    [Stored]
    public string Content
    {
        get => edit.Text;
        set
        {
            value ??= ""; // scripts may forget a text
            if (value == edit.Text)
                return;

            SetSilently(value);
            if (Object.InScene)
                Changed.Raise(value);
        }
    }

    // Below the text, so that a copy tells nobody of its first one.
    public Event<string> Changed = new();

    /// <summary>The return key was pressed. <see cref="Ended"/> follows.</summary>
    public Event<string> Submitted = new();

    /// <summary>The player has left the field.</summary>
    public Event<string> Ended = new();

    public bool IsEditing { get; private set; }

    /// <summary>Where typed text goes, counted in characters.</summary>
    public int Caret
    {
        get => edit.Caret;
        set => Select(value, value);
    }

    /// <summary>The part of the text that is selected.</summary>
    public string Selection => edit.Selection;

    internal TextEdit Edit => edit;

    private bool IsHidden => Kind is TextKind.Password or TextKind.Pin;

    private static bool IsShiftHeld => Input.IsHeld(Key.LeftShift) || Input.IsHeld(Key.RightShift);

    public void SetSilently(string text)
    {
        edit.Set(text ?? "");
        told = edit.Text;
        Show();
    }

    public void Select(int from, int to)
    {
        edit.Select(Math.Clamp(from, 0, edit.Text.Length), Math.Clamp(to, 0, edit.Text.Length));
        Show();
    }

    /// <summary>Lets the player type, as if the field had been touched.</summary>
    public void Focus()
    {
        isWanted = true;
        Pointers.Select(Object);
    }

    public override void OnSelect(PointerEvent pointer)
    {
        base.OnSelect(pointer);
        if (!IsInteractable || IsEditing)
            return;

        IsEditing = true;
        before = edit.Text;
        edit.Select(edit.Text.Length, edit.Text.Length);
        Show();
    }

    public override void OnDeselect(PointerEvent pointer)
    {
        base.OnDeselect(pointer);
        EndEditing();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!IsEditing && Pointers.Selected == Object)
            OnSelect(pointer); // it couldn't be used when it was selected
        if (!IsEditing)
            return;

        var place = PlaceAt(pointer.Position);
        if (pointer.ClickCount == 2)
            edit.SelectWordAt(place);
        else if (pointer.ClickCount > 2)
            edit.Select(0, edit.Text.Length);
        else
            edit.MoveTo(place, IsShiftHeld);
        Show();
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!IsEditing)
            return;

        edit.MoveTo(PlaceAt(pointer.Position), isSelecting: true);
        Show();
    }

    /// <summary>The arrow keys move the caret, not the selection of controls.</summary>
    public override void OnMove(PointerEvent pointer)
    {
        if (!IsEditing)
            base.OnMove(pointer);
    }

    public virtual void OnType(PointerEvent pointer)
    {
        if (!IsInteractable)
            Leave(); // it was switched off while it was typed into
        if (!IsEditing)
            return;

        var composed = composition;
        foreach (var stroke in Input.Keystrokes)
        {
            Input.Use(stroke.Key);
            if (!IsEditing)
                continue; // the rest of what was typed along with the return key

            if (stroke.Text != "")
                Type(stroke.Text);
            else if (composed == "") // otherwise the key was for the input method
                Press(stroke);
            Tell();
            Show(); // the next key may ask for the place of a letter
        }

        if (IsEditing && Input.Composition != composition)
            Show();
    }

    protected internal override void OnFocus(bool focused)
    {
        if (!focused && Pointers.Selected == Object)
            Pointers.Select(null);
    }

    private protected override void Switched()
    {
        base.Switched();
        if (IsRunning)
            Show();
        else
            EndEditing();
    }

    private protected override void DestroyOwn()
    {
        if (caret != null)
            caret.Object.DestroyNow();
    }

    /// <summary>Gives the label a caret, once there is a label.</summary>
    private void AddCaret(Text label)
    {
        var parent = label.Object.Parent;
        if (parent == null)
            return;

        home = label.UiRect.AnchorOffset;
        caret = parent.FindAll<TextCaret>(In.Children).Find(caret => caret.IsFree && caret.Object.Parent == parent); // a copy of a live field has one
        if (caret == null)
            caret = Scene.Create("Caret", parent).Add<TextCaret>();
        caret.Attach(this, label);
    }

    private void EndEditing()
    {
        if (!IsEditing)
            return;

        IsEditing = false;
        Input.TypingPlace = null;
        Show();
        Ended.Raise(edit.Text);
    }

    private void Press(Keystroke stroke)
    {
        var key = stroke.Key;
        switch (key)
        {
            case Key.Return when IsMultiline:
                Type("\n");
                break;
            case Key.Return:
                isWanted = false;
                Submitted.Raise(edit.Text);
                Leave();
                if (isWanted)
                    Focus(); // a listener waits for the next text, as in a chat
                break;
            case Key.Escape:
                edit.Set(before);
                Tell();
                Leave();
                break;
            case Key.Backspace or Key.Delete when !IsReadOnly:
                edit.Erase(isBack: key == Key.Backspace, stroke.HasCommand);
                break;
            case Key.Left or Key.Right:
                edit.Step(isBack: key == Key.Left, stroke.HasCommand, stroke.HasShift);
                break;
            case Key.Up or Key.Down:
                edit.MoveTo(PlaceInLine(key == Key.Up ? -1 : 1), stroke.HasShift);
                break;
            case Key.Home or Key.End:
                edit.MoveTo(EdgeOfLine(isEnd: key == Key.End), stroke.HasShift);
                break;
            case Key.A or Key.C or Key.V or Key.X when stroke.HasCommand:
                PressWithCommand(key);
                break;
        }
    }

    /// <summary>Hidden text can't be copied.</summary>
    private void PressWithCommand(Key key)
    {
        if (key == Key.A)
            edit.Select(0, edit.Text.Length);
        if (key is Key.C or Key.X && edit.HasSelection && !IsHidden)
            Clipboard.Text = edit.Selection;
        if (key == Key.X && edit.HasSelection && !IsHidden && !IsReadOnly)
            edit.Insert("");
        if (key == Key.V)
            Type(Clipboard.Text);
    }

    private void Tell()
    {
        if (told == edit.Text)
            return;

        told = edit.Text;
        Changed.Raise(told);
    }

    private void Leave()
    {
        if (Pointers.Selected == Object)
            Pointers.Select(null);
    }

    private void Type(string text)
    {
        if (IsReadOnly)
            return;

        var room = CharacterLimit > 0 ? CharacterLimit - edit.Text.Length + edit.Selection.Length : int.MaxValue;
        var taken = Filter(text);
        if (taken.Length > room)
            taken = taken[..(room > 0 && char.IsHighSurrogate(taken[room - 1]) ? room - 1 : Math.Max(room, 0))];
        if (taken != "")
            edit.Insert(taken);
    }

    private string Filter(string text)
    {
        var taken = new StringBuilder();
        var hasPoint = Kind == TextKind.DecimalNumber && edit.Text.Remove(edit.Start, edit.Selection.Length).Contains('.');
        foreach (var character in text.ReplaceLineEndings(IsMultiline ? "\n" : " "))
        {
            if ((character != '\n' && char.IsControl(character)) || !Takes(character, edit.Start + taken.Length, hasPoint))
                continue;

            taken.Append(character);
            hasPoint |= character == '.';
        }

        return taken.ToString();
    }

    private bool Takes(char character, int place, bool hasPoint) => Kind switch
    {
        TextKind.WholeNumber => char.IsAsciiDigit(character) || (character == '-' && place == 0),
        TextKind.DecimalNumber => char.IsAsciiDigit(character) || (character == '-' && place == 0) || (character == '.' && !hasPoint),
        TextKind.LettersAndDigits => char.IsLetterOrDigit(character),
        TextKind.Pin => char.IsAsciiDigit(character),
        _ => true,
    };

    /// <summary>Brings label, placeholder and caret up to date.</summary>
    private void Show()
    {
        if (Label == null || !Object.InScene)
            return;

        composition = IsEditing ? Input.Composition : "";
        var shown = composition == "" ? edit.Text : edit.Text.Insert(edit.Caret, composition);
        (Label.HasMarkup, Label.Wraps) = (false, IsMultiline);
        Label.Content = IsHidden ? new string(Dot, shown.Length) : shown;
        if (Placeholder != null)
            Placeholder.Enabled = Label.Content == "";
        if (caret == null && IsRunning)
            AddCaret(Label);
        if (caret == null)
            return;

        caret.Show(IsEditing, composition);
        Scroll(caret);
    }

    /// <summary>Moves the text so far that the caret is seen.</summary>
    private void Scroll(TextCaret caret)
    {
        var (view, place, lines) = (Label!.UiRect.Rect, caret.Place, Label.Generator.Lines);
        var (left, bottom) = (lines[0].Left, lines[^1].Top - lines[^1].Height);
        var move = IsEditing ? Label.UiRect.AnchorOffset - home : Vector2.Zero;
        if (!IsMultiline)
            move.X = Follow(move.X, (left, left + lines[0].Width + place.Width), (place.X, place.Max.X), (view.X, view.Max.X));
        move.Y = Follow(move.Y, (bottom, lines[0].Top), (place.Y, place.Max.Y), (view.Y, view.Max.Y));
        Label.UiRect.AnchorOffset = caret.UiRect.AnchorOffset = home + move;
    }

    /// <summary>On one axis: how far the text has to move so that the caret is in view, and no more is empty than need be.</summary>
    private static float Follow(float move, (float Low, float High) text, (float Low, float High) caret, (float Low, float High) view)
    {
        if (text.High - text.Low <= view.High - view.Low)
            return 0;

        move = Math.Clamp(move, view.Low - caret.Low, Math.Max(view.High - caret.High, view.Low - caret.Low));
        return Math.Clamp(move, view.High - text.High, view.Low - text.Low);
    }

    private int PlaceAt(Vector2 screenPoint)
    {
        if (Label == null || Label.UiRect.LocalPoint(screenPoint) is not { } point)
            return edit.Caret;

        var lines = Label.Generator.Lines;
        var line = 0;
        while (line < lines.Count - 1 && point.Y < lines[line].Top - lines[line].Height)
            line++;
        return PlaceInLine(line, point.X);
    }

    private int PlaceInLine(int linesDown)
    {
        if (Label == null)
            return edit.Caret;

        var here = Label.Generator.CharacterAt(edit.Caret);
        var line = here.Line + linesDown;
        if (line < 0)
            return 0;
        return line < Label.Generator.Lines.Count ? PlaceInLine(line, here.Left) : edit.Text.Length;
    }

    /// <summary>The gap between two letters of a line that is nearest to a point.</summary>
    private int PlaceInLine(int line, float x)
    {
        var characters = Label!.Generator.Characters;
        var (best, shortest) = (edit.Text.Length, float.PositiveInfinity);
        for (var place = 0; place < characters.Count && place <= edit.Text.Length; place++)
        {
            var distance = Math.Abs(characters[place].Left - x);
            if (characters[place].Line == line && distance < shortest)
                (best, shortest) = (place, distance);
        }

        return best;
    }

    private int EdgeOfLine(bool isEnd)
    {
        if (Label == null)
            return edit.Caret;

        return PlaceInLine(Label.Generator.CharacterAt(edit.Caret).Line, isEnd ? FarAway : -FarAway);
    }
}
