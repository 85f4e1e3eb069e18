using System.Reflection;

namespace Engine;

/// <summary>What happens to the application as a whole. Components get the same by <see cref="Component.OnPause"/> and the like.</summary>
public static class App
{
    private const string DefaultIdentifier = "game.client";

    /// <summary>It goes to the background, or comes back.</summary>
    public static event Action<bool>? Paused;

    /// <summary>Its window gets or loses the keyboard.</summary>
    public static event Action<bool>? Focused;

    /// <summary>The system asks for memory: let go of what can be loaded again.</summary>
    public static event Action? MemoryLow;

    /// <summary>The last call before everything is destroyed.</summary>
    public static event Action? Quitting;

    public static bool HasFocus { get; private set; } = true;

    public static string Version { get; set; } = FindVersion();

    /// <summary>Tells this application from all others, as in "com.company.game".</summary>
    public static string Identifier { get; set; } = DefaultIdentifier;

    /// <summary>Tells everybody that memory is low.</summary>
    public static void ReportLowMemory() => Raise(MemoryLow);

    internal static void Pause(bool paused)
    {
        Scene.Tell(component => component.OnPause(paused));
        Raise(Paused, listener => ((Action<bool>)listener)(paused));
        if (paused)
            Preferences.Save();
    }

    internal static void Focus(bool focused)
    {
        HasFocus = focused;
        Scene.Tell(component => component.OnFocus(focused));
        Raise(Focused, listener => ((Action<bool>)listener)(focused));
    }

    internal static void Quit()
    {
        Scene.Tell(static component => component.OnQuit());
        Raise(Quitting);
        Preferences.Save();
    }

    internal static void Reset()
    {
        Paused = Focused = null;
        MemoryLow = Quitting = null;
        HasFocus = true;
        Version = FindVersion();
        Identifier = DefaultIdentifier;
    }

    /// <summary>Calls all who listen, though one of them fail.</summary>
    internal static void Raise(Action? listeners) => Raise(listeners, static listener => ((Action)listener)());

    private static void Raise(Delegate? listeners, Action<Delegate> call)
    {
        foreach (var listener in listeners?.GetInvocationList() ?? [])
        {
            try
            {
                call(listener);
            }
            catch (Exception error)
            {
                Log.Error(error, "a listener to the application's events");
            }
        }
    }

    private static string FindVersion() => Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "1.0.0";
}
