using Engine;

namespace Showcase.UI;

/// <summary>Shows each of its pictures on a card of its own.</summary>
public sealed class Gallery : Component
{
    public SceneObject Card = null!;
    public List<Sprite> Pictures = [];

    protected override void OnCreate()
    {
        foreach (var picture in Pictures)
            Scene.Create(Card, Object).GetChild("Picture").Get<Image>().Sprite = picture;
    }
}
