using System.Diagnostics;
using Engine;
using Engine.Tests;

namespace Pack.Tests;

/// <summary>A test with a small content folder of its own, whose packed form the engine reads.</summary>
public abstract class PackTest : EngineTest
{
    private readonly string source = Directory.CreateTempSubdirectory("pack-test").FullName;
    private readonly string result = Directory.CreateTempSubdirectory("pack-test").FullName;

    protected PackTest()
    {
        Assets.Folder = result;
        WriteSource("common/palette.json", """
            {
                "sea": { "light": "#86BBFF", "base": "#3B7CEF", "shade": "#2A5DCB", "edge": "#1C3C90" },
                "sun": { "light": "#FFE27D", "base": "#FFC72C", "shade": "#F29F0F", "edge": "#A8590A" },
                "stone": { "light": "#EEF2FA", "base": "#C9D2E4", "shade": "#9EABC6", "edge": "#626F94" },
            }
            """);
    }

    public override void Dispose()
    {
        Directory.Delete(source, recursive: true);
        Directory.Delete(result, recursive: true);
        base.Dispose();
    }

    /// <param name="root">Further attributes of the root.</param>
    protected static string Square(string root = "", string color = "#3B7CEF") =>
        $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 40 20\" {root}>\n<rect width=\"40\" height=\"20\" fill=\"{color}\"/>\n</svg>";

    protected void WriteSource(string path, string text)
    {
        var file = Path.Combine(source, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    protected string ReadSource(string path) => File.ReadAllText(Path.Combine(source, path));

    protected DateTime DateOf(string path) => File.GetLastWriteTimeUtc(Path.Combine(source, path));

    protected void SetDate(string path, DateTime date) => File.SetLastWriteTimeUtc(Path.Combine(source, path), date);

    protected void DeleteSource(string path) => File.Delete(Path.Combine(source, path));

    /// <summary>A job that reads one source and is never run.</summary>
    private protected Job JobFor(string path) => new(path, [path], static _ => { }, new Folders(result, [source]));

    /// <summary>Runs the packer.</summary>
    /// <returns>Its errors.</returns>
    protected IReadOnlyList<string> Run() => Run(out _);

    /// <param name="done">The jobs that it did.</param>
    protected IReadOnlyList<string> Run(out IReadOnlyList<string> done)
    {
        var packer = new Packer(result, source);
        packer.Run();
        done = packer.Done;
        return packer.Errors;
    }

    /// <summary>Starts the packer as a program.</summary>
    protected Process Start(string result) => Process.Start(Path.Combine(AppContext.BaseDirectory, "Pack"), [result, source]);

    protected string Result => result;

    protected bool IsPacked(string path) => File.Exists(Path.Combine(result, path));

    protected byte[] ReadPacked(string path) => File.ReadAllBytes(Path.Combine(result, path));
}
