using Engine;

namespace War.Battle;

/// <summary>What all bars have in common.</summary>
public sealed class BattleHudStyle : DataAsset
{
    /// <summary>How fast bars follow: so much of a full one in a second.</summary>
    public float animatSpeed = 0.5f;

    /// <summary>The icon of a buff, and its pictures by their names.</summary>
    public SceneObject? buffTemplate;
    public Dictionary<string, Sprite?> buffIcons = [];
}
