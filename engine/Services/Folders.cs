namespace Engine;

/// <summary>The client's places on the disk; each exists when it is asked for. In a played game they are new and go with it.</summary>
public static class Folders
{
    private const string Name = "game-client";

    private static string? persistent;
    private static string? temporary;
    private static string? package;
    private static string? scratch;

    /// <summary>What is kept for this player: preferences, downloads, records.</summary>
    public static string Persistent
    {
        get => persistent ??= Make(Path.Combine(Worker.HoldsFrames ? Scratch : Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), Name));
        set => persistent = Make(value);
    }

    /// <summary>What the system may delete between two runs.</summary>
    public static string Temporary
    {
        get => temporary ??= Make(Path.Combine(Worker.HoldsFrames ? Scratch : UsualTemporary, Name + "-temporary"));
        set => temporary = Make(value);
    }

    /// <summary>What came with the client, to be read only.</summary>
    public static string Package
    {
        get => package ?? Path.Combine(AppContext.BaseDirectory, "package");
        set => package = Path.GetFullPath(value);
    }

    private static string Scratch => scratch ??= Directory.CreateTempSubdirectory("played-").FullName;

    /// <summary>On Linux the temporary folder is everybody's, so the player's own cache serves.</summary>
    private static string UsualTemporary => !OperatingSystem.IsLinux()
        ? Path.GetTempPath()
        : Environment.GetEnvironmentVariable("XDG_CACHE_HOME") is { Length: > 0 } cache
            ? cache
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".cache");

    internal static void Reset()
    {
        if (scratch != null)
            Directory.Delete(scratch, recursive: true);
        persistent = temporary = package = scratch = null;
    }

    private static string Make(string path) => Directory.CreateDirectory(path).FullName;
}
