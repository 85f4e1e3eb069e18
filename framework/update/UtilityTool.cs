namespace War.Base;

/// <summary>What scripts answer for the framework.</summary>
public static class UtilityTool
{
    /// <summary>Whether the screen has a notch; null until scripts set it.</summary>
    public static Func<bool>? HasNotchScreen;

    static UtilityTool() => Engine.Game.Ended += static () => HasNotchScreen = null;
}
