using System.Reflection;

namespace Engine;

/// <summary>
/// The fonts that the engine's settings name, each opened when a text first needs it: those of this computer, or of the folder
/// "fonts" beside the program.
/// </summary>
internal static class SystemFonts
{
    private const string SettingsName = "engine.json";

    private static readonly List<FontFace> opened = [];
    private static readonly Lazy<Queue<string>> unopened = new(FindFiles);

    /// <summary>The next face, or null if there are no more.</summary>
    public static FontFace? Get(int number)
    {
        while (number >= opened.Count && unopened.Value.TryDequeue(out var file))
            Open(file);
        return number < opened.Count ? opened[number] : null;
    }

    private static void Open(string file)
    {
        try
        {
            opened.Add(new FontFace(file, File.ReadAllBytes(file)));
        }
        catch (Exception error) when (error is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            Log.Error(error, file);
        }
    }

    private static Queue<string> FindFiles()
    {
        var settings = ReadSettings();
        var fonts = OperatingSystem.IsWindows() ? settings.Windows : OperatingSystem.IsMacOS() ? settings.MacOS : settings.Linux;
        var files = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        var everywhere = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        foreach (var folder in fonts.Folders.Select(InHome).Append(Path.Combine(AppContext.BaseDirectory, "fonts")).Where(Directory.Exists))
            foreach (var file in Directory.EnumerateFiles(folder, "*", everywhere))
                files.TryAdd(Path.GetFileName(file), file);

        var found = new Queue<string>(fonts.Files.Where(files.ContainsKey).Select(name => files[name]));
        if (found.Count == 0)
            Log.Error("None of the fonts in " + SettingsName + " is installed, so texts stay empty.");
        return found;
    }

    private static string InHome(string folder) =>
        folder.StartsWith('~') ? Environment.GetFolderPath(Environment.SpecialFolder.UserProfile) + folder[1..] : folder;

    /// <summary>The content's own settings, or those that the engine was built with.</summary>
    private static FontSettings ReadSettings()
    {
        var own = Assets.Find<TextAsset>(SettingsName);
        using var builtIn = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream(SettingsName)!);
        return Json.Read<Settings>(own != null ? own.Text : builtIn.ReadToEnd())?.Fonts ?? new FontSettings();
    }

    private sealed class Settings
    {
        public FontSettings Fonts = new();
    }

    private sealed class FontSettings
    {
        public FontPlaces Linux = new();
        public FontPlaces Windows = new();
        public FontPlaces MacOS = new();
    }

    private sealed class FontPlaces
    {
        public List<string> Folders = [];
        public List<string> Files = [];
    }
}
