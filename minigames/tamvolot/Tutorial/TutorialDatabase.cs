using Engine;

namespace TamvoLot;

public enum SwipeDirection
{
    Left,
    Top,
    Right,
    Down,
}

/// <summary>The levels that begin with a lesson.</summary>
public sealed class TutorialDatabase : DataAsset
{
    public List<TutorialInfo> tutorials = [];
}

/// <summary>The first moves of a level, which the player is shown.</summary>
public sealed class TutorialInfo
{
    public Level? level;
    public List<TutorialStep> steps = [];

    public struct TutorialStep
    {
        /// <summary>The number of the car, in the order in which they are spawned.</summary>
        public int carId;

        public SwipeDirection direction;
    }
}
