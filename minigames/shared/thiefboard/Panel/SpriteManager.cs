using Engine;

namespace ThiefBoard;

/// <summary>The pictures of all that stands on boards. Each list has one for each set that levels can choose.</summary>
public sealed class SpriteManager : SingletonNode<SpriteManager>
{
    public List<Sprite> grandmaSprites = [];
    public List<Sprite> boxSprites = [];

    /// <summary>Boxes with the thief inside.</summary>
    public List<Sprite> hideBoxSprites = [];

    /// <summary>Those of a light, green, red and yellow, in the second set.</summary>
    public List<Sprite> lightsSprites = [];

    /// <summary>The ground in the second set, if a game has another there.</summary>
    public Sprite? part2Bk;
}
