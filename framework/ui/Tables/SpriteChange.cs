using Engine;

namespace War.UI;

/// <summary>Goes round a few sprites on its image.</summary>
public class SpriteChange : Component
{
    public Sprite[] spriteList = [];

    /// <summary>The sprite to begin with.</summary>
    public int offset;

    [NotStored]
    public Image? m_Image;

    [NotStored]
    public int m_SpriteListLength;

    [NotStored]
    public int m_Current;

    /// <param name="i">How many sprites to go on, or back.</param>
    public void Change(int i)
    {
        m_Current += i;
        Show();
    }

    protected override void OnStart()
    {
        (m_SpriteListLength, m_Image, m_Current) = (spriteList.Length, Find<Image>(), 0);
        Show();
    }

    private void Show()
    {
        if (m_Image != null && spriteList.Length > 0)
            m_Image.Sprite = spriteList[(((m_Current + offset) % spriteList.Length) + spriteList.Length) % spriteList.Length];
    }
}

/// <summary>Shows one of a few sprites.</summary>
public class SpriteSwitcher : Component
{
    public Sprite[] SpriteList = [];

    /// <summary>The one that is shown; -1 leaves the object as it is.</summary>
    public int UseIndex = -1;

    public void Switch(int nIndex)
    {
        if (nIndex < 0 || nIndex >= SpriteList.Length)
            return;

        UseIndex = nIndex;
        if (Find<Image>() is var image && image != null)
            image.Sprite = SpriteList[nIndex];
    }

    /// <summary>The same in the world.</summary>
    public void SwitchSpriteRenderer(int nIndex)
    {
        if (nIndex < 0 || nIndex >= SpriteList.Length)
            return;

        UseIndex = nIndex;
        if (Find<SpriteRenderer>() is var renderer && renderer != null)
            renderer.Sprite = SpriteList[nIndex];
    }

    public void SwitchSpriteByName(string name)
    {
        var sprite = Array.Find(SpriteList, sprite => sprite != null && Assets.NameOf(sprite) == name);
        if (sprite != null && Find<Image>() is var image && image != null)
            image.Sprite = sprite;
    }

    protected override void OnCreate() => Switch(UseIndex);
}
