using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using System.Text.RegularExpressions;
using Engine;

namespace War.UI;

/// <summary>
/// A text with links, <c>&lt;a href=target&gt;words&lt;/a&gt;</c>, and pictures, <c>&lt;quad name=coin size=40 width=1/&gt;</c>,
/// which are images below it. There are two kinds, which differ in where the pictures come from.
/// </summary>
public abstract partial class LinkText : Text, IPointerClick
{
    private readonly StringBuilder builder = new();
    private string? linksOf; // the content that the output was made of, …
    private string? imagesOf; // … and the one that has its pictures

    /// <summary>What is laid out.</summary>
    [NotStored]
    public string m_OutputText = "";

    /// <summary>For scripts to keep what they like.</summary>
    public string _text = "";

    /// <summary>In the order of the text. A copy of this has copies of them.</summary>
    public List<Image> m_ImagesPool = [];

    /// <summary>The fourth corner of each picture's place.</summary>
    [NotStored]
    public List<int> m_ImagesVertexIndex = [];

    [NotStored]
    public List<HrefInfo> m_HrefInfos = [];

    /// <summary>Tells the target of a link that was clicked.</summary>
    public HrefClickEvent m_OnHrefClick = new();

    /// <summary>Finds pictures (name, size, width) and links (target, words), also for scripts that read texts themselves.</summary>
    public static Regex s_ImageRegex => ImagePattern();

    public static Regex s_HrefRegex => LinkPattern();

    /// <summary>The text with its markup.</summary>
    public string text
    {
        get => GetHook?.Invoke(this, Content) ?? Content;
        set
        {
            if (SetHook != null)
            {
                SetHook(this, value);
                return;
            }

            Content = value;
            Update();
        }
    }

    public string rawText
    {
        get => _text;
        set => _text = value;
    }

    public HrefClickEvent onHrefClick
    {
        get => m_OnHrefClick;
        set => m_OnHrefClick = value;
    }

    protected override string Shown
    {
        get
        {
            if (SetHook != null)
                return Content;

            ReadLinks();
            return m_OutputText;
        }
    }

    private protected abstract Func<LinkText, string, string>? GetHook { get; }

    private protected abstract Action<LinkText, string?>? SetHook { get; }

    private protected abstract Action<LinkText, string, Shape>? PopulateHook { get; }

    /// <summary>Whether there is somebody who knows the pictures.</summary>
    private protected virtual bool CanUpdate => true;

    public void AddLink(string name, int startIndex, int endIndex) =>
        m_HrefInfos.Add(new HrefInfo { name = name, startIndex = startIndex, endIndex = endIndex });

    public void ClearLink() => m_HrefInfos.Clear();

    public List<int> GetImageVertex() => m_ImagesVertexIndex;

    public void UpdateImageVertex(List<int> list) => m_ImagesVertexIndex = [.. list];

    public void OnPointerClick(PointerEvent eventData)
    {
        if (UiRect.LocalPoint(eventData.Position) is not { } point)
            return;

        var clicked = m_HrefInfos.Find(link => link.boxes.Exists(box => box.Contains(point)));
        if (clicked != null)
            m_OnHrefClick.Raise(clicked.name);
    }

    protected override void OnEnable() => Update();

    protected override void OnLateUpdate() => Update(); // scripts may have set the content itself

    protected override void Fill(Shape shape)
    {
        base.Fill(shape);
        for (var i = 0; i < Math.Min(m_ImagesVertexIndex.Count, m_ImagesPool.Count); i++)
            if (m_ImagesPool[i] != null)
                PutInPlace(m_ImagesPool[i], m_ImagesVertexIndex[i], CollectionsMarshal.AsSpan(shape.Corners));

        foreach (var link in m_HrefInfos)
            LinkShapes.FindBoxes(shape.Corners, link.startIndex, link.endIndex, link.boxes);
        AddUnderlines(shape);
        PopulateHook?.Invoke(this, Content, shape);
    }

    private protected virtual void AddUnderlines(Shape shape)
    {
    }

    private protected abstract void BeginImages();

    private protected abstract void ShowImage(string name, float size, int corner);

    private protected abstract void EndImages();

    private protected Image MakeImage()
    {
        var image = Scene.Create("Image", Object).Add<Image>();
        image.Object.Layer = Object.Layer;
        image.RaycastTarget = false; // clicks are for the text
        return image;
    }

    private static void PutInPlace(Image image, int corner, Span<Vertex> corners)
    {
        if (corner < 3 || corner >= corners.Length)
            return;

        var size = image.UiRect.SizeDelta;
        image.Transform.LocalPosition = corners[corner].Position + new Vector3(size * image.UiRect.Pivot, 0);
        corners[(corner - 3)..(corner + 1)].Fill(corners[corner - 3]);
    }

    [GeneratedRegex(@"<quad name=(.+?) size=(\d*\.?\d+%?) width=(\d*\.?\d+%?)/>", RegexOptions.Singleline | RegexOptions.CultureInvariant)]
    private static partial Regex ImagePattern();

    [GeneratedRegex(@"<a href=([^>\n\s]+)>(.*?)(</a>)", RegexOptions.Singleline | RegexOptions.CultureInvariant)]
    private static partial Regex LinkPattern();

    private void Update()
    {
        if (SetHook != null || !CanUpdate || (object)Content == imagesOf)
            return;

        ReadLinks();
        imagesOf = Content;
        m_ImagesVertexIndex.Clear();
        BeginImages();
        var (end, corners) = (0, 0);
        foreach (Match match in ImagePattern().Matches(m_OutputText))
        {
            corners += 4 * TextGenerator.CountQuads(m_OutputText.AsSpan(end, match.Index - end));
            ShowImage(match.Groups[1].Value, SizeOf(match.Groups[2].ValueSpan), corners + 3);
            corners += 4;
            end = match.Index + match.Length;
        }

        EndImages();
        SetDirty();
    }

    private float SizeOf(ReadOnlySpan<char> size)
    {
        var number = float.Parse(size.TrimEnd('%'), CultureInfo.InvariantCulture);
        return size.EndsWith("%") ? FontSize * number / 100 : number;
    }

    private void ReadLinks()
    {
        if (!CanUpdate || (object)Content == linksOf)
            return;

        linksOf = Content;
        m_HrefInfos.Clear();
        builder.Clear();
        var (end, corners) = (0, 0);
        foreach (Match match in LinkPattern().Matches(Content))
        {
            var before = Content.AsSpan(end, match.Index - end);
            var words = match.Groups[2].ValueSpan;
            var first = corners + (4 * TextGenerator.CountQuads(before));
            corners = first + (4 * TextGenerator.CountQuads(words));
            AddLink(match.Groups[1].Value, first, corners - 1);
            builder.Append(before).Append("<color=blue>").Append(words).Append("</color>");
            end = match.Index + match.Length;
        }

        m_OutputText = builder.Append(Content, end, Content.Length - end).ToString();
    }

    /// <summary>A link, and its first and last corner in the shape of the text.</summary>
    public sealed class HrefInfo
    {
        public int startIndex;
        public int endIndex;

        /// <summary>The target.</summary>
        public string name = "";

        /// <summary>Where it can be clicked: one for each line.</summary>
        public List<Rect> boxes = [];
    }

    public sealed class HrefClickEvent : Event<string>;

    private protected sealed class Hooks
    {
        public Func<LinkText, string, string>? Get;
        public Action<LinkText, string?>? Set;
        public Action<LinkText, string, Shape>? Populate;
    }
}
