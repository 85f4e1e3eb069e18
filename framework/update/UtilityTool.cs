using Engine;

namespace War.Base;

/// <summary>What scripts answer for the framework; null until they do.</summary>
public static class UtilityTool
{
    /// <summary>Whether the screen has a notch.</summary>
    public static Func<bool>? HasNotchScreen { get => Now.HasNotchScreen; set => Now.HasNotchScreen = value; }

    /// <summary>The text of a number, in the player's language.</summary>
    public static Func<int, string>? GetLanguage { get => Now.GetLanguage; set => Now.GetLanguage = value; }

    /// <summary>Gives the texts of an object the game's font.</summary>
    public static Func<SceneObject, string>? SetLuaFont { get => Now.SetLuaFont; set => Now.SetLuaFont = value; }

    public static void SetFont(SceneObject sceneObject) => SetLuaFont?.Invoke(sceneObject);

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public Func<bool>? HasNotchScreen;
        public Func<int, string>? GetLanguage;
        public Func<SceneObject, string>? SetLuaFont;
    }
}
