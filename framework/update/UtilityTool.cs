using Engine;

namespace War.Base;

/// <summary>What scripts answer for the framework.</summary>
public static class UtilityTool
{
    /// <summary>Whether the screen has a notch; null until scripts set it.</summary>
    public static Func<bool>? HasNotchScreen { get => Now.HasNotchScreen; set => Now.HasNotchScreen = value; }

    private static State Now => Statics<State>.Now;

    private sealed class State { public Func<bool>? HasNotchScreen; }
}
