using System.Numerics;
using Engine;
using War.UI;

namespace War.Battle;

/// <summary>What all bars have in common.</summary>
public sealed class BattleHudStyle : DataAsset
{
    public Direction direction = Direction.Horizontal;

    /// <summary>How fast bars follow: so much of a full one in a second.</summary>
    public float animatSpeed = 0.5f;

    /// <summary>How fast all bars appear, in opacity a second.</summary>
    public float fadeSpeed = 0.5f;

    /// <summary>The bar of a large foe follows so many layers in a second, but never takes longer than the time below.</summary>
    public float bossHpAnimSpeed = 0.5f;
    public float bossHpAnimMaxTime = 1;
    public float bossMpAnimSpeed = 0.5f;
    public float bossMpAnimMaxTime = 1;

    /// <summary>How much life and shield together show the shield's whole bar.</summary>
    public float spAnimateMaxLimit = 2;

    /// <summary>The icon of a buff, and the pictures for it.</summary>
    public SceneObject? buffTemplate;
    public SpriteAssets? buffIcons;

    /// <summary>Seen at those whose power is full.</summary>
    public SceneObject? mpEffect;
    public Vector3 mpEffectOffset;

    /// <summary>Seen at those who have less than this part of their life.</summary>
    public SceneObject? hpWarningEffect;
    public Vector3 hpWarningEffectOffset;
    public float hpWarningMinLimit = 0.3f;
    public bool enableHpWarningBlink;

    /// <summary>How bars change: their width, their height, or how far their picture is filled.</summary>
    public enum Direction
    {
        Default = 0,
        Horizontal = 1,
        Vertical = 2,
        Fill = 3,
    }
}
