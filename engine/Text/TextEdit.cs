using System.Globalization;

namespace Engine;

/// <summary>A text that is being changed: what typing does to it. Places count characters from its start.</summary>
internal sealed class TextEdit
{
    public string Text { get; private set; } = "";

    /// <summary>Where typed text goes.</summary>
    public int Caret { get; private set; }

    /// <summary>Where the selection began; its other end is the caret.</summary>
    public int Anchor { get; private set; }

    public int Start => Math.Min(Caret, Anchor);

    public int End => Math.Max(Caret, Anchor);

    public bool HasSelection => Caret != Anchor;

    public string Selection => Text[Start..End];

    public void Set(string text)
    {
        Text = text;
        Select(Math.Min(Anchor, text.Length), Math.Min(Caret, text.Length));
    }

    public void Select(int anchor, int caret) => (Anchor, Caret) = (BehindWhole(anchor), BehindWhole(caret));

    /// <param name="isSelecting">Whether the selection grows or shrinks with the caret; otherwise it ends.</param>
    public void MoveTo(int place, bool isSelecting) => Select(isSelecting ? Anchor : place, place);

    /// <summary>One step of the caret. Without a wish to select, the first step only leaves the selection.</summary>
    public void Step(bool isBack, bool byWord, bool isSelecting)
    {
        if (HasSelection && !isSelecting)
            MoveTo(isBack ? Start : End, isSelecting: false);
        else
            MoveTo(isBack ? Before(Caret, byWord) : After(Caret, byWord), isSelecting);
    }

    public void SelectWordAt(int place)
    {
        var end = place;
        while (end < Text.Length && char.IsLetterOrDigit(Text[end]))
            end++;
        while (place > 0 && char.IsLetterOrDigit(Text[place - 1]))
            place--;
        Select(place, end);
    }

    /// <summary>Puts a text in place of the selection.</summary>
    public void Insert(string text)
    {
        var start = Start;
        Text = string.Concat(Text.AsSpan(0, start), text, Text.AsSpan(End));
        MoveTo(start + text.Length, isSelecting: false);
    }

    /// <summary>Removes the selection or, without one, what is next to the caret.</summary>
    public void Erase(bool isBack, bool byWord)
    {
        if (!HasSelection)
            Anchor = isBack ? Before(Caret, byWord) : After(Caret, byWord);
        Insert("");
    }

    /// <summary>A letter and its marks, or the two halves of a rare character, are one step.</summary>
    private int After(int place, bool byWord)
    {
        if (place >= Text.Length)
            return Text.Length;

        var next = place + StringInfo.GetNextTextElementLength(Text.AsSpan(place));
        while (byWord && next < Text.Length && !(char.IsWhiteSpace(Text[next - 1]) && !char.IsWhiteSpace(Text[next])))
            next++;
        return next;
    }

    /// <summary>A place within such a step means its end.</summary>
    private int BehindWhole(int place)
    {
        var whole = 0;
        while (whole < place)
            whole = After(whole, byWord: false);
        return whole;
    }

    private int Before(int place, bool byWord)
    {
        var last = 0;
        for (var next = After(0, byWord); next < place; next = After(next, byWord))
            last = next;
        return last;
    }
}
