namespace Levels;

/// <summary>Makes levels of one game out of ideas, keeps those that can be won by thinking, and writes them into its content.</summary>
internal abstract class LevelMaker
{
    /// <summary>The name of the game's folder.</summary>
    public abstract string Game { get; }

    /// <param name="arguments">What the maker itself says that it takes, such as the levels to be made anew.</param>
    public abstract void Make(string[] arguments);
}
