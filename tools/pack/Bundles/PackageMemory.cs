using System.Text.Json;
using Engine;
using War.Base;

namespace Pack.Bundles;

/// <summary>A file of the content: when it changed last, and which others it names.</summary>
/// <param name="Missing">Those that aren't there, as "(line): problem".</param>
internal sealed record FileNote(string Stamp, IReadOnlyList<string> References, IReadOnlyList<string> Missing);

/// <summary>A finished bundle.</summary>
/// <param name="Content">Another text whenever it would become another bundle.</param>
/// <param name="Entry">What the resource lists say of it.</param>
internal sealed record BundleNote(string Content, string[] Entry);

/// <summary>What the last run knew, in a file beside its results.</summary>
/// <param name="Version">Grows by one whenever a bundle changes.</param>
internal sealed record PackageMemory(string Packer, int Version, Dictionary<string, FileNote> Files, Dictionary<string, BundleNote> Bundles)
{
    public const string FileName = ".bundled";

    // Another packer may make other bundles of the same files.
    private static readonly string version = Memory.SumOf(BundleCipher.Key, "Sources", "BundleSources");

    public static PackageMemory Load(string folder)
    {
        var file = Path.Combine(folder, FileName);
        var known = File.Exists(file) ? JsonSerializer.Deserialize<PackageMemory>(File.ReadAllBytes(file)) : null;
        if (known == null)
            return new PackageMemory(version, 0, [], []);
        return known.Packer == version ? known : new PackageMemory(version, known.Version, [], known.Bundles.ToDictionary(static bundle => bundle.Key, static bundle => bundle.Value with { Content = "" }));
    }

    /// <summary>Has another folder go on counting versions.</summary>
    public static void HandOver(string folder, string other)
    {
        var known = Load(folder);
        if (known.Version > Load(other).Version)
            SafeFile.Write(Path.Combine(other, FileName), known.AsForeign().ToBytes());
    }

    /// <summary>For a folder whose bundles aren't those that this one tells of.</summary>
    public PackageMemory AsForeign() => this with { Packer = "" };

    public byte[] ToBytes() => JsonSerializer.SerializeToUtf8Bytes(this);
}
