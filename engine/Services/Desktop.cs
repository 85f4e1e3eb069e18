using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Engine;

/// <summary>What the client does on the player's desktop outside its window. A played game only keeps it in mind.</summary>
public static class Desktop
{
    /// <summary>The address opened last.</summary>
    public static string OpenedAddress { get; private set; } = "";

    /// <summary>Whether code plays the game instead of a player: then nothing may start outside it.</summary>
    public static bool IsPlayed => Worker.HoldsFrames;

    /// <summary>Shows a page in the player's browser.</summary>
    /// <returns>False if the address isn't one of http or https, since others could start a program.</returns>
    public static bool Open(string address)
    {
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || (uri.Scheme != Uri.UriSchemeHttp && uri.Scheme != Uri.UriSchemeHttps))
        {
            Log.Warning($"\"{address}\" isn't opened: it is no http or https address.");
            return false;
        }

        OpenedAddress = uri.AbsoluteUri;
        return Worker.HoldsFrames || SDL_OpenURL(uri.AbsoluteUri);
    }

    /// <summary>Shows a folder to the player, in whatever shows files there.</summary>
    /// <returns>False if there is no such folder.</returns>
    public static bool OpenFolder(string path)
    {
        if (!Directory.Exists(path))
            return false;

        OpenedAddress = new Uri(Path.GetFullPath(path)).AbsoluteUri;
        return Worker.HoldsFrames || SDL_OpenURL(OpenedAddress);
    }

    /// <summary>Tells why there is nothing to play: on the console, and on Windows, where players see none, in a window.</summary>
    public static unsafe void TellTrouble(string title, string trouble)
    {
        Console.Error.WriteLine(trouble);
        if (OperatingSystem.IsWindows() && !Worker.HoldsFrames)
            SDL_ShowSimpleMessageBox(SDL.SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, trouble, null);
    }

    internal static void Reset() => OpenedAddress = "";

    /// <summary>The language that the player likes best, as in "zh-CN".</summary>
    internal static unsafe string FindLanguage()
    {
        using var locales = SDL_GetPreferredLocales();
        if (locales == null || locales.Count == 0)
            return "en";

        var language = Marshal.PtrToStringUTF8((nint)locales[0].language) ?? "en";
        var country = Marshal.PtrToStringUTF8((nint)locales[0].country);
        return country != null ? $"{language}-{country}" : language;
    }
}
