using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>
/// A <see cref="LinkText"/> whose pictures are the sprites that a <see cref="SpritePools"/> on its object has by their names;
/// without one, nothing is updated. Its links are underlined.
/// </summary>
public class LinkImageTextEx : LinkText
{
    /// <summary>Images that may be used again until the text is drawn.</summary>
    [NotStored]
    public Stack<Image> m_DirtyImagePool = [];

    /// <inheritdoc cref="LinkImageText.textLinkImageGetHandle"/>
    public static Func<LinkText, string, string>? textLinkImageGetHandle { get => Now.Hooks.Get; set => Now.Hooks.Get = value; }

    /// <inheritdoc cref="LinkImageText.textLinkImageSetHandle"/>
    public static Action<LinkText, string?>? textLinkImageSetHandle { get => Now.Hooks.Set; set => Now.Hooks.Set = value; }

    /// <inheritdoc cref="LinkImageText.textLinkImagePopulate"/>
    public static Action<LinkText, string, Shape>? textLinkImagePopulate { get => Now.Hooks.Populate; set => Now.Hooks.Populate = value; }

    private protected override Func<LinkText, string, string>? GetHook => textLinkImageGetHandle;

    private protected override Action<LinkText, string?>? SetHook => textLinkImageSetHandle;

    private protected override Action<LinkText, string, Shape>? PopulateHook => textLinkImagePopulate;

    private protected override bool CanUpdate => Find<SpritePools>() != null;

    /// <summary>Adds a picture. If nobody knows the sprite, its place stays empty.</summary>
    public void AddImage(float size, int index, string spriteName)
    {
        Image? image = null;
        while (image == null && m_DirtyImagePool.TryPop(out var spare)) // some may have been destroyed
            image = spare;
        if (image == null)
            image = MakeImage();

        (image.Transform.LocalAngles, image.Transform.LocalScale) = (Vector3.Zero, Vector3.One); // scripts may have moved it in the last text
        image.Sprite = Get<SpritePools>().GetByName(spriteName);
        image.UiRect.SizeDelta = new Vector2(size);
        image.Enabled = image.Sprite != null;
        m_ImagesVertexIndex.Add(index);
        m_ImagesPool.Add(image);
    }

    public void ClearImage()
    {
        foreach (var image in m_ImagesPool)
        {
            if (image == null)
                continue;

            image.Enabled = false; // who copies the text now has it, too, and doesn't know it
            m_DirtyImagePool.Push(image);
        }

        m_ImagesPool.Clear();
        m_ImagesVertexIndex.Clear();
    }

    public bool CheckSpriteNameExist(string spriteName) => Get<SpritePools>().GetByName(spriteName) != null;

    public void DestroyDirtyImageExtern()
    {
        while (m_DirtyImagePool.TryPop(out var image))
            if (image != null)
                image.Object.Destroy();
    }

    public void UpdateUnderlineQuad(Rect box, Shape toFill)
    {
        var half = Math.Min(3, 0.2f * FontSize) / 2;
        LinkShapes.AddUnderline(toFill, this, box, box.Y - half, box.Y + half);
    }

    protected override void Fill(Shape shape)
    {
        if (SetHook == null)
            DestroyDirtyImageExtern();
        base.Fill(shape);
    }

    private protected override void AddUnderlines(Shape shape)
    {
        foreach (var link in m_HrefInfos)
            foreach (var box in link.boxes)
                UpdateUnderlineQuad(box, shape);
    }

    private protected override void BeginImages() => ClearImage();

    private protected override void ShowImage(string name, float size, int corner) => AddImage(size, corner, name);

    private protected override void EndImages()
    {
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public readonly Hooks Hooks = new(); }
}

/// <summary>Sprites by their names.</summary>
public class SpritePools : Component
{
    public List<Sprite> m_SpriteList = [];

    public Sprite? GetByName(string name) => m_SpriteList.Find(sprite => sprite != null && Assets.NameOf(sprite) == name);

    public Sprite? GetByIndex(int index) => index >= 0 && index < m_SpriteList.Count ? m_SpriteList[index] : null;
}
