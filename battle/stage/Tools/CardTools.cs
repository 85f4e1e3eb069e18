using Engine;
using War.Battle;

/// <summary>Lets an animation fade a card.</summary>
public class AniAlpha : Component
{
    public float alpha = 1;
    public Card? card;

    protected override void OnUpdate()
    {
        if (card != null)
            card.SetSpriteAlpha(alpha, LayerSet.All);
    }
}

/// <summary>Lets an animation tint a figure that is no card.</summary>
public class CardAnimationHelper : Component
{
    public Color color = Color.White;
    public Card? card;
    public List<SpriteRenderer?> sprites = [];

    protected override void OnCreate()
    {
        card = Find<Card>();
        if (card == null)
            sprites = [.. FindAll<SpriteRenderer>(In.AllChildren).Where(BoneSpriteAccess.IsPart)];
    }

    protected override void OnUpdate()
    {
        foreach (var sprite in sprites)
            if (sprite != null)
                BoneSpriteAccess.SetColor(sprite, color);
    }
}

/// <summary>Shows actors on a layout as a still picture.</summary>
public class BattleLayoutPreview : Component
{
    /// <param name="useTemp">Whether the actor stands still.</param>
    public void ChangeMaterial(Card card, bool useTemp)
    {
        card.Initialize();
        if (card.animator != null)
            card.animator.Speed = useTemp ? 0 : 1;
    }
}
