using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Changes the sprite of an image, a sprite renderer or both.</summary>
public sealed class SpriteSwitcher : Component
{
    public Image? image;
    public SpriteRenderer? sp;
    public List<Sprite> spriteList = [];

    public Sprite? GetSpriteByIndex(int index) => Choice.ByIndex(spriteList, index);

    public Sprite? GetSpriteByName(string name) => Choice.ByName(spriteList, name);

    public void SwitchByIndex(int index) => Switch(GetSpriteByIndex(index));

    public void SwitchByName(string name) => Switch(GetSpriteByName(name));

    protected override void OnCreate()
    {
        if (image == null)
            image = Object.Find<Image>();
        if (sp == null)
            sp = Object.Find<SpriteRenderer>();
    }

    private void Switch(Sprite? sprite)
    {
        if (image != null)
            image.Sprite = sprite;
        if (sp != null)
            sp.Sprite = sprite;
    }
}

/// <summary>Changes the sprite of a sprite renderer.</summary>
public sealed class SpriteRendererSwitcher : Component
{
    public SpriteRenderer? image;
    public List<Sprite> spriteList = [];

    /// <summary>Takes the renderer on its own object, unless there is another.</summary>
    public void Check()
    {
        if (image == null)
            image = Object.Find<SpriteRenderer>();
    }

    public Sprite? GetSpriteByIndex(int index) => Choice.ByIndex(spriteList, index);

    public Sprite? GetSpriteByName(string name) => Choice.ByName(spriteList, name);

    public void SwitchByIndex(int index) => Switch(GetSpriteByIndex(index));

    public void SwitchByName(string name) => Switch(GetSpriteByName(name));

    private void Switch(Sprite? sprite)
    {
        Check();
        if (image != null)
            image.Sprite = sprite;
    }
}
