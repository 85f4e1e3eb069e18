using static SDL.SDL3;

namespace Engine;

/// <summary>The text that the player has copied, here or in another program. Without a window, only here.</summary>
public static class Clipboard
{
    private static string own = "";

    public static string Text
    {
        get => Picture.Drawing is Window ? SDL_GetClipboardText() ?? "" : own;
        set
        {
            own = value;
            if (Picture.Drawing is Window)
                SDL_SetClipboardText(value);
        }
    }

    internal static void Reset() => own = "";
}
