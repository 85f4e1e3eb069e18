using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text.Json;
using Engine;
using War.Base;

namespace Pack.Bundles;

/// <summary>
/// Puts packed content into bundles and lists them: what the client is installed with. An asset is the main asset of the
/// bundle of its name; the parts of which templates are put together share one bundle for each folder.
/// </summary>
internal sealed class Package(string folder, string content)
{
    private const string Version = "1";

    private static readonly string[] partEndings = [".sprite", ".png", ".clip", ".mesh", ".material", ".controller", ".shader"];

    /// <summary>Folders of which each is one bundle.</summary>
    private static readonly Dictionary<string, string> wholeFolders = new() { ["scripts"] = "luascript", ["gamescp"] = "gamescp" };

    private readonly string bundles = Path.Combine(folder, "AssetBundles", BaseLoader.GetBundlePlatformFolder());
    private readonly PackageMemory before = PackageMemory.Load(folder);
    private readonly ConcurrentDictionary<string, FileNote> files = [];
    private readonly ConcurrentDictionary<string, BundleNote> made = [];

    /// <summary>The names of the bundles that had to be made.</summary>
    public ConcurrentQueue<string> Done { get; } = [];

    public void Write()
    {
        var names = Directory.GetFiles(content, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(content, file).Replace('\\', '/'))
            .Where(static name => !name.StartsWith('.')).Order(StringComparer.Ordinal).ToList();
        var known = names.ToHashSet();
        Parallel.ForEach(names, name => files[name] = Look(name, known));
        Parallel.ForEach(Partitioner.Create(names.GroupBy(BundleOf).ToList(), loadBalance: true), bundle => Make(bundle.Key, [.. bundle]));
        MakeManifest();
        var first = FindFirst();
        if (Done.IsEmpty && made.Count == before.Bundles.Count)
            return;

        foreach (var bundle in before.Bundles.Keys.Except(made.Keys))
            File.Delete(FileOf(bundle));
        foreach (var name in first)
            SafeFile.Write(Path.Combine(folder, name), File.ReadAllBytes(Path.Combine(content, name)));
        WriteLists();
        new PackageMemory(before.Packer, new(files), new(made)).Save(folder);
    }

    private static string BundleOf(string name)
    {
        var slash = name.IndexOf('/');
        if (slash > 0 && wholeFolders.TryGetValue(name[..slash], out var whole))
            return whole;
        return slash > 0 && partEndings.Contains(Path.GetExtension(name)) ? $"{name[..name.LastIndexOf('/')]}/{AssetBundleManager.SharedBundle}" : name;
    }

    private FileNote Look(string name, HashSet<string> known)
    {
        var file = new FileInfo(Path.Combine(content, name));
        var stamp = $"{file.LastWriteTimeUtc.Ticks}-{file.Length}";
        return before.Files.GetValueOrDefault(name) is { } note && note.Stamp == stamp && note.References.All(known.Contains)
            ? note
            : new FileNote(stamp, References.Find(File.ReadAllBytes(file.FullName), known));
    }

    private void Make(string name, List<string> assets)
    {
        var stamps = string.Join('|', assets.Select(asset => $"{asset}:{files[asset].Stamp}"));
        if (before.Bundles.GetValueOrDefault(name) is { } note && note.Content == stamps && File.Exists(FileOf(name)))
        {
            made[name] = note;
            return;
        }

        var bundle = new BundleWriter();
        foreach (var asset in assets)
            bundle.Add(asset, File.ReadAllBytes(Path.Combine(content, asset)));
        Save(name, stamps, bundle);
    }

    private void MakeManifest()
    {
        var manifest = new Dictionary<string, object>();
        foreach (var bundle in files.GroupBy(static file => BundleOf(file.Key)).OrderBy(static bundle => bundle.Key, StringComparer.Ordinal))
        {
            var needed = bundle.SelectMany(static file => file.Value.References).Select(BundleOf).Distinct().Order(StringComparer.Ordinal);
            manifest[bundle.Key] = new { Hash = made[bundle.Key].Entry[1], Dependencies = needed.Where(other => other != bundle.Key) };
        }

        var name = BaseLoader.GetBundlePlatformFolder();
        var text = JsonSerializer.SerializeToUtf8Bytes(new { Bundles = manifest });
        var stamp = Convert.ToHexStringLower(MD5.HashData(text));
        if (before.Bundles.GetValueOrDefault(name) is { } note && note.Content == stamp && File.Exists(FileOf(name)))
        {
            made[name] = note;
            return;
        }

        var writer = new BundleWriter();
        writer.Add(name + ".manifest", text);
        Save(name, stamp, writer);
    }

    private void Save(string name, string stamp, BundleWriter bundle)
    {
        var plain = bundle.ToBytes();
        var stored = AssetBundleManager.IsEncryptType(name) ? BundleCipher.Encrypt(plain, name) : plain;
        SafeFile.Write(FileOf(name), stored);
        made[name] = new BundleNote(stamp, [Version, Convert.ToHexStringLower(MD5.HashData(plain)), $"{stored.Length}", $"{Crc32.Of(stored)}", $"{Crc32.Of(plain)}"]);
        Done.Enqueue(name);
    }

    /// <summary>What is shown before the first bundle is open lies in the package as files: the scenes, and all that they refer to.</summary>
    private List<string> FindFirst()
    {
        var found = files.Keys.Where(static name => name == "engine.json" || (name.EndsWith(".scene", StringComparison.Ordinal) && !name.Contains('/'))).ToList();
        for (var i = 0; i < found.Count; i++)
            found.AddRange(files[found[i]].References.Except(found));
        return found;
    }

    private void WriteLists()
    {
        var entries = made.OrderBy(static bundle => bundle.Key, StringComparer.Ordinal);
        var list = new hashCheck { list = entries.ToDictionary(static bundle => AssetBundleManager.GetEncryAssetBundleName(bundle.Key), static bundle => (string?[])bundle.Value.Entry) };
        SafeFile.Write(Path.Combine(bundles, "files.txt"), list.ToBytes());
    }

    private string FileOf(string bundle) => Path.Combine(bundles, AssetBundleManager.GetEncryAssetBundleName(bundle));
}
