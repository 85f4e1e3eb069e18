using Engine;

namespace HoleGame;

/// <summary>The base of the game's parts, which know each other.</summary>
public abstract class HolePart : Component
{
    protected static GameManager Manager => GameManager.Getinstance;
}
