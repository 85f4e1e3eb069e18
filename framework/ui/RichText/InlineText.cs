using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using Engine;
using War.Common;

namespace War.UI.InlineSprites;

/// <summary>
/// A text with small pictures and links in its lines: <c>[0&amp;smile]</c> shows the group "smile" of the atlas 0,
/// <c>[-3&amp;Ann:shop]</c> the link "[Ann]", which tells ":shop" and 3. An <see cref="InlineManager"/> above it knows the
/// atlases and draws the pictures; a tag that it doesn't know is shown as written.
/// </summary>
[Order(int.MaxValue - 1)] // when everybody has moved, and before the manager
public partial class InlineText : Text, IPointerClick
{
    private readonly StringBuilder builder = new();
    private readonly List<SpriteTagInfo> sprites = [];
    private readonly List<HrefInfo> links = [];
    private readonly List<int> shownAtlases = []; // those that have got sprites of this text
    private readonly List<SpriteTagInfo> spritesOfAtlas = [];
    private Matrix4x4 spritePose;

    public InlineManager? _inlineManager;

    /// <summary>The text with its tags.</summary>
    public string _text = "";

    /// <summary>Tells the value of a link that was clicked, with the colon before it, and its number.</summary>
    public HrefClickEvent OnHrefClick = new();

    /// <summary>Scripts can have a look at the text that is asked for, …</summary>
    public static Func<InlineText, string, string>? textInlineGetHandle { get => Now.Get; set => Now.Get = value; }

    /// <summary>… make the records of a new text themselves, …</summary>
    public static Action<InlineText, string?>? textInlineSetHandle { get => Now.Set; set => Now.Set = value; }

    /// <summary>… change its letters, …</summary>
    public static Action<InlineText, string, Shape>? textInlinePopulateHandle { get => Now.Populate; set => Now.Populate = value; }

    /// <summary>… and say how much room it needs.</summary>
    public static Func<InlineText, float>? getInlinePreferredWidthHandle { get => Now.Width; set => Now.Width = value; }

    public static Func<InlineText, float>? getInlinePreferredHeightHandle { get => Now.Height; set => Now.Height = value; }

    /// <summary>Takes a text with tags, and gives the one that is laid out.</summary>
    public string text
    {
        get => textInlineGetHandle?.Invoke(this, Content) ?? Content;
        set
        {
            if (textInlineSetHandle != null)
                textInlineSetHandle(this, value);
            else if (!string.IsNullOrEmpty(value))
                Show(AdjustThai(value));
            else if (Content != "")
                Show("");
        }
    }

    public string rawText => _text;

    public float preferredWidth => PreferredWidth;

    public float preferredHeight => PreferredHeight;

    public override float PreferredWidth
    {
        get
        {
            if (getInlinePreferredWidthHandle != null)
                return getInlinePreferredWidthHandle(this);
            return Wraps ? Math.Min(base.PreferredWidth, UiRect.SizeDelta.X) : base.PreferredWidth;
        }
    }

    public override float PreferredHeight
    {
        get
        {
            if (getInlinePreferredHeightHandle != null)
                return getInlinePreferredHeightHandle(this);
            return CutsOff ? Math.Min(base.PreferredHeight, UiRect.SizeDelta.Y) : base.PreferredHeight;
        }
    }

    internal IReadOnlyList<SpriteTagInfo> Sprites => sprites;

    internal IReadOnlyList<HrefInfo> Links => links;

    /// <summary>Only keeps the text; for scripts that make its records.</summary>
    public void SetRawText(string text) => _text = text ?? "";

    /// <summary>Makes the records of a text, and what is to be laid out.</summary>
    public string GetOutputTextExtern(string? inputText) => GetOutputText(inputText);

    /// <summary>The markup that keeps room for a sprite; empty if nobody knows it.</summary>
    public string GetSquadContent(int tempId, string tempTag) =>
        FindGroup(tempId, tempTag) is { } group ? string.Create(CultureInfo.InvariantCulture, $"<quad size={group.Size} width={group.Width} />") : "";

    public void AddSpriteTagInfo(int tempId, string tempTag, int index)
    {
        if (FindGroup(tempId, tempTag) is { } group)
            AddSprite(tempId, group, length: 0, index);
    }

    public void AddHrefInfo(int id, string name, string hrefValue, int startIndex, int endIndex)
    {
        var link = Pool<HrefInfo>.Get();
        (link.Id, link.Name, link.HrefValue) = (id, name, hrefValue);
        (link.StartIndex, link.EndIndex, link.NewStartIndex, link.NewEndIndex) = (0, 0, startIndex, endIndex);
        links.Add(link);
    }

    /// <summary>Moves sprites to other corners of the text.</summary>
    public void UpdateIndex(Dictionary<int, int> indexDic)
    {
        foreach (var sprite in sprites)
            sprite.NewIndex = indexDic.GetValueOrDefault(sprite.NewIndex, sprite.NewIndex);
    }

    public void ReleaseSpriteTageInfo()
    {
        foreach (var sprite in sprites)
            Pool<SpriteTagInfo>.Release(sprite);
        sprites.Clear();
    }

    public void ReleaseSpriteTageInfoExtern() => ReleaseSpriteTageInfo();

    public void ReleaseHrefInfosExtern()
    {
        foreach (var link in links)
            Pool<HrefInfo>.Release(link);
        links.Clear();
    }

    public void OnPointerClick(PointerEvent eventData)
    {
        if (UiRect.LocalPoint(eventData.Position) is not { } point)
            return;

        var clicked = links.Find(link => link.Boxes.Exists(box => box.Contains(point)));
        if (clicked != null)
            OnHrefClick.Raise(clicked.HrefValue, clicked.Id);
    }

    protected override void OnEnable()
    {
        HasMarkup = true;
        FindManager();
        UpdateDrawSprite(true);
    }

    protected override void OnStart()
    {
        FindManager();
        if (textInlineSetHandle == null)
            Content = GetOutputText(_text);
        SetDirty();
        UiRect.SetLayoutDirty();
    }

    /// <summary>Sprites are drawn by somebody else, so they have to follow when the text moves.</summary>
    protected override void OnLateUpdate()
    {
        if (sprites.Count > 0 && UiRect.ToWorld != spritePose)
            PlaceSprites();
    }

    protected override void OnDisable() => UpdateDrawSprite(false);

    protected override void OnDestroy()
    {
        ReleaseSpriteTageInfo();
        UpdateDrawSprite(false);
        ReleaseHrefInfosExtern();
    }

    protected override void Fill(Shape shape)
    {
        base.Fill(shape);
        foreach (var sprite in sprites)
            for (var i = 0; i < 4; i++)
                sprite.LocalPos[i] = sprite.NewIndex >= 0 && sprite.NewIndex + 4 <= shape.Corners.Count ? shape.Corners[sprite.NewIndex + i].Position : default;
        PlaceSprites();

        var underlined = shape.Corners.Count;
        foreach (var link in links)
            LinkShapes.FindBoxes(shape.Corners, link.NewStartIndex, Math.Min(link.NewEndIndex, underlined - 1), link.Boxes);
        foreach (var link in links)
            foreach (var box in link.Boxes)
                LinkShapes.AddUnderline(shape, this, box, box.Y, box.Y + (0.2f * FontSize));

        textInlinePopulateHandle?.Invoke(this, Content, shape);
    }

    [GeneratedRegex(@"\[(-?\d*)&(.+?)(:(.+?))?\]", RegexOptions.Singleline | RegexOptions.CultureInvariant)]
    private static partial Regex TagPattern();

    /// <summary>Gives Thai marks the forms that fit, but not in what links tell.</summary>
    private static string AdjustThai(string text)
    {
        if (!ThaiFontUtility.IsThaiString(text))
            return text;

        var (adjusted, start) = (new StringBuilder(), 0);
        foreach (Match tag in TagPattern().Matches(text))
        {
            var value = tag.Groups[3];
            if (!value.Success)
                continue;

            adjusted.Append(ThaiFontUtility.Adjust(text[start..value.Index])).Append(value.ValueSpan);
            start = value.Index + value.Length;
        }

        return adjusted.Append(ThaiFontUtility.Adjust(text[start..])).ToString();
    }

    private void Show(string raw)
    {
        if (raw == _text && raw != "")
            return;

        _text = raw;
        Content = GetOutputText(raw);
        SetDirty(); // other sprites may need the same room
        UiRect.SetLayoutDirty();
    }

    private void FindManager()
    {
        if (_inlineManager == null)
            _inlineManager = Find<InlineManager>(In.Parents);
    }

    private SpriteFrameGroup? FindGroup(int atlas, ReadOnlySpan<char> tag) =>
        _inlineManager != null && _inlineManager.IndexSpriteInfo.TryGetValue(atlas, out var groups)
            && groups.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(tag, out var group) ? group : null;

    private string GetOutputText(string? inputText)
    {
        ReleaseSpriteTageInfo();
        ReleaseHrefInfosExtern();
        if (string.IsNullOrEmpty(inputText))
            return "";

        builder.Clear().EnsureCapacity(2 * inputText.Length); // in one piece, which is kept for the next text
        var (start, corners) = (0, 0);
        foreach (var match in TagPattern().EnumerateMatches(inputText))
        {
            if (!InlineTag.TryRead(inputText.AsSpan(match.Index, match.Length), out var tag))
                continue;
            var group = tag.Number < 0 ? null : FindGroup(tag.Number, tag.Name);
            if (tag.Number >= 0 && group == null)
                continue;

            var before = inputText.AsSpan(start, match.Index - start);
            builder.Append(before);
            corners += 4 * TextGenerator.CountQuads(before);
            if (group == null)
                corners = AddLink(tag, corners);
            else
                corners = AddSprite(tag.Number, group, corners);
            start = match.Index + match.Length;
        }

        return builder.Append(inputText, start, inputText.Length - start).ToString();
    }

    /// <returns>The first corner behind it.</returns>
    private int AddLink(in InlineTag tag, int corner)
    {
        builder.Append("<color=blue>");
        var first = builder.Length;
        builder.Append('[').Append(tag.Name).Append(']');
        var end = corner + (4 * (TextGenerator.CountQuads(tag.Name) + 2));

        AddHrefInfo(-tag.Number, tag.Name.ToString(), tag.Value.ToString(), corner, end - 1);
        (links[^1].StartIndex, links[^1].EndIndex) = (4 * first, (4 * builder.Length) - 1);
        builder.Append("</color>");
        return end;
    }

    private int AddSprite(int atlas, SpriteFrameGroup group, int corner)
    {
        AddSprite(atlas, group, builder.Length, corner);
        builder.Append(CultureInfo.InvariantCulture, $"<quad size={group.Size} width={group.Width} />");
        return corner + 4;
    }

    private void AddSprite(int atlas, SpriteFrameGroup group, int length, int corner)
    {
        var sprite = Pool<SpriteTagInfo>.Get();
        (sprite.Id, sprite.Tag, sprite.Index, sprite.NewIndex) = (atlas, group.Tag, 4 * length, corner);
        (sprite.Size, sprite.UVs) = (new Vector2(group.Size * group.Width, group.Size), group.ListSpriteFrameInfo[0].Uv);
        Array.Clear(sprite.LocalPos);
        sprites.Add(sprite);
    }

    private void PlaceSprites()
    {
        spritePose = UiRect.ToWorld;
        foreach (var sprite in sprites)
            for (var i = 0; i < 4; i++)
                sprite.Pos[i] = Vector3.Transform(sprite.LocalPos[i], spritePose);
        UpdateDrawSprite(IsRunning);
    }

    /// <summary>Hands the sprites to those who draw them.</summary>
    private void UpdateDrawSprite(bool visable)
    {
        if (_inlineManager == null)
            return;

        foreach (var sprite in sprites)
            if (!shownAtlases.Contains(sprite.Id))
                shownAtlases.Add(sprite.Id);

        for (var i = shownAtlases.Count - 1; i >= 0; i--)
        {
            spritesOfAtlas.Clear();
            foreach (var sprite in sprites)
                if (sprite.Id == shownAtlases[i])
                    spritesOfAtlas.Add(sprite);

            var isShown = spritesOfAtlas.Count > 0;
            _inlineManager.UpdateTextInfo(this, shownAtlases[i], isShown ? spritesOfAtlas : null, visable);
            if (!isShown)
                shownAtlases.RemoveAt(i);
        }
    }

    private static State Now => Statics<State>.Now;

    public sealed class HrefClickEvent : Event<string, int>;

    private sealed class State
    {
        public Func<InlineText, string, string>? Get;
        public Action<InlineText, string?>? Set;
        public Action<InlineText, string, Shape>? Populate;
        public Func<InlineText, float>? Width;
        public Func<InlineText, float>? Height;
    }
}
