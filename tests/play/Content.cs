using System.Diagnostics;
using Engine;
using Vesk.MiniGameBase;

namespace MiniGames.Tests;

/// <summary>The client's content, packed for the tests, with that of tests/play on top.</summary>
public static class Content
{
    private static readonly string root = FindRoot();
    private static readonly Lazy<string> packed = new(Pack);

    public static string Packed => packed.Value;

    /// <summary>The names of all games that there are.</summary>
    public static IEnumerable<string> Games =>
        Directory.GetDirectories(Path.Combine(Packed, "casualgame"))
            .Where(folder => File.Exists(Path.Combine(folder, "game.json")))
            .Select(folder => Path.GetFileName(folder))
            .Order();

    public static GameCard CardOf(string game) => GameCard.Read(File.ReadAllText(Path.Combine(Packed, GameCard.PathOf(game))));

    /// <summary>The game that is opened through a class.</summary>
    public static string GameOf(Type entry) =>
        Games.FirstOrDefault(game => File.ReadAllText(Path.Combine(Packed, "casualgame", game, "game.json")).Contains($"\"{entry.FullName}\""))
        ?? throw new ArgumentException($"No game.json names {entry.FullName} as its entry.");

    /// <summary>The text of a script module, wherever it lies; null if there is none.</summary>
    public static byte[]? FindScript(string name) =>
        Directory.EnumerateFiles(Path.Combine(Packed, "scripts"), name + ".lua", SearchOption.AllDirectories).FirstOrDefault() is { } file ? File.ReadAllBytes(file) : null;

    public static void SavePicture(string name, Texture picture)
    {
        var folder = Directory.CreateDirectory(Path.Combine(root, "out/pictures")).FullName;
        File.WriteAllBytes(Path.Combine(folder, name), picture.ToPng());
    }

    private static string Pack()
    {
        const string result = "out/tests";
        if (Environment.GetEnvironmentVariable("PACKED") == "yes") // by who started several test programs at once
            return Path.Combine(root, result);

        var start = new ProcessStartInfo(Path.Combine(root, "tools/pack/bin/Debug/net10.0/Pack"), [result, "content", "tests/play/content"]) { WorkingDirectory = root };
        using var packer = Process.Start(start)!;
        packer.WaitForExit();
        return packer.ExitCode == 0 ? Path.Combine(root, result) : throw new InvalidDataException("The content has errors; the packer has told them.");
    }

    private static string FindRoot()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "Game.slnx")))
            folder = folder.Parent!;
        return folder.FullName;
    }
}
