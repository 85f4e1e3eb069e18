using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>A <see cref="LinkText"/> whose pictures get their sprites from scripts, in <see cref="LinkText.m_ImagesPool"/>.</summary>
public class LinkImageText : LinkText
{
    /// <summary>Scripts can have a look at the text that is asked for, …</summary>
    public static Func<LinkText, string, string>? textLinkImageGetHandle { get => Now.Hooks.Get; set => Now.Hooks.Get = value; }

    /// <summary>… make the links and pictures of a new one themselves, …</summary>
    public static Action<LinkText, string?>? textLinkImageSetHandle { get => Now.Hooks.Set; set => Now.Hooks.Set = value; }

    /// <summary>… and change its letters.</summary>
    public static Action<LinkText, string, Shape>? textLinkImagePopulate { get => Now.Hooks.Populate; set => Now.Hooks.Populate = value; }

    private protected override Func<LinkText, string, string>? GetHook => textLinkImageGetHandle;

    private protected override Action<LinkText, string?>? SetHook => textLinkImageSetHandle;

    private protected override Action<LinkText, string, Shape>? PopulateHook => textLinkImagePopulate;

    public void AddImage(float size, int index)
    {
        m_ImagesVertexIndex.Add(index);
        m_ImagesPool.RemoveAll(static image => image == null);
        if (m_ImagesPool.Count == 0)
            m_ImagesPool.AddRange(FindAll<Image>(In.Children));
        while (m_ImagesPool.Count < m_ImagesVertexIndex.Count)
            m_ImagesPool.Add(MakeImage());

        var image = m_ImagesPool[m_ImagesVertexIndex.Count - 1];
        image.UiRect.SizeDelta = new Vector2(size);
        image.Enabled = true;
    }

    /// <summary>Hides the images that have no place in the text.</summary>
    public void ClearImage()
    {
        for (var i = m_ImagesVertexIndex.Count; i < m_ImagesPool.Count; i++)
            if (m_ImagesPool[i] != null)
                m_ImagesPool[i].Enabled = false;
    }

    private protected override void BeginImages()
    {
    }

    private protected override void ShowImage(string name, float size, int corner) => AddImage(size, corner);

    private protected override void EndImages() => ClearImage();

    private static State Now => Statics<State>.Now;

    private sealed class State { public readonly Hooks Hooks = new(); }
}
