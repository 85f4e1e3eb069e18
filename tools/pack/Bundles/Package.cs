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
/// <param name="key">The developers' private key, to sign the list with; null if nobody has to know who made it.</param>
internal sealed class Package(string folder, string content, ECDsa? key = null, Platform? forPlatform = null)
{
    /// <summary>On the same machine, to try updates out: that of tools/peers.</summary>
    private const string Server = "http://127.0.0.1:7600/";

    private static readonly TimeSpan signatureLife = TimeSpan.FromDays(365);

    private static readonly string[] partEndings = [".sprite", ".png", ".clip", ".mesh", ".material", ".controller", ".shader"];

    /// <summary>Folders of which each is one bundle.</summary>
    private static readonly Dictionary<string, string> wholeFolders = new() { ["scripts"] = "luascript", ["gamescp"] = "gamescp" };

    private readonly string bundles = Path.Combine(folder, "AssetBundles", BaseLoader.GetBundlePlatformFolder(forPlatform ?? Device.Platform));
    private readonly string platform = BaseLoader.GetBundlePlatformFolder(forPlatform ?? Device.Platform);
    private readonly PackageMemory before = PackageMemory.Load(folder);
    private readonly ConcurrentDictionary<string, FileNote> files = [];
    private readonly ConcurrentDictionary<string, BundleNote> made = [];

    /// <summary>The names of the bundles that had to be made.</summary>
    public ConcurrentQueue<string> Done { get; } = [];

    private int Version => before.Version + 1;

    public void Write()
    {
        var names = Directory.GetFiles(content, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(content, file).Replace('\\', '/'))
            .Where(static name => !name.StartsWith('.')).Order(StringComparer.Ordinal).ToList();
        var known = names.ToHashSet();
        Parallel.ForEach(names, name => files[name] = Look(name, known));
        Parallel.ForEach(Partitioner.Create(names.GroupBy(BundleOf).ToList(), loadBalance: true), bundle => Make(bundle.Key, [.. bundle]));
        MakeManifest();
        if (Done.IsEmpty && made.Count == before.Bundles.Count)
        {
            Sign(before.Version);
            return;
        }

        foreach (var bundle in before.Bundles.Keys.Except(made.Keys))
            File.Delete(FileOf(bundle));
        CopyFirst();
        WriteLists();
        new PackageMemory(before.Packer, Version, new(files), new(made)).Save(folder);
        Sign(Version);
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
        if (IsFresh(name, stamps))
            return;

        var bundle = new BundleWriter();
        foreach (var asset in assets)
            bundle.Add(asset, File.ReadAllBytes(Path.Combine(content, asset)));
        Save(name, stamps, bundle);
    }

    private void MakeManifest()
    {
        var manifest = new Dictionary<string, object>();
        foreach (var assets in files.GroupBy(static file => BundleOf(file.Key)).OrderBy(static assets => assets.Key, StringComparer.Ordinal))
        {
            var needed = assets.SelectMany(static file => file.Value.References).Select(BundleOf).Distinct().Order(StringComparer.Ordinal);
            manifest[assets.Key] = new { Hash = made[assets.Key].Entry[1], Dependencies = needed.Where(other => other != assets.Key) };
        }

        var text = JsonSerializer.SerializeToUtf8Bytes(new { Bundles = manifest });
        var stamp = Convert.ToHexStringLower(MD5.HashData(text));
        if (IsFresh(platform, stamp))
            return;

        var bundle = new BundleWriter();
        bundle.Add(platform + ".manifest", text);
        Save(platform, stamp, bundle);
    }

    private bool IsFresh(string name, string content)
    {
        if (before.Bundles.GetValueOrDefault(name) is not { } note || note.Content != content || !File.Exists(FileOf(name)))
            return false;

        made[name] = note;
        return true;
    }

    private void Save(string name, string content, BundleWriter bundle)
    {
        var plain = bundle.ToBytes();
        var stored = AssetBundleManager.IsEncryptType(name) ? BundleCipher.Encrypt(plain, name) : plain;
        Directory.CreateDirectory(Path.GetDirectoryName(FileOf(name))!);
        if (!File.Exists(FileOf(name)) || !File.ReadAllBytes(FileOf(name)).AsSpan().SequenceEqual(stored)) // another folder may share it
            Folders.Replace(FileOf(name), stored);

        string[] facts = [Convert.ToHexStringLower(MD5.HashData(plain)), $"{stored.Length}", $"{Crc32.Of(stored)}", $"{Crc32.Of(plain)}"];
        var known = before.Bundles.GetValueOrDefault(name)?.Entry;
        made[name] = new BundleNote(content, known != null && facts.SequenceEqual(known[1..]) ? known : [$"{Version}", .. facts]);
        Done.Enqueue(name);
    }

    /// <summary>What is shown before the first bundle is open lies in the package as files: the scenes, the folder "startup", and all that they refer to.</summary>
    private List<string> FindFirst()
    {
        var found = files.Keys.Where(static name => name == "engine.json" || name.StartsWith("startup/", StringComparison.Ordinal) || (name.EndsWith(".scene", StringComparison.Ordinal) && !name.Contains('/'))).ToList();
        for (var i = 0; i < found.Count; i++)
            found.AddRange(files[found[i]].References.Except(found));
        return found;
    }

    private void CopyFirst()
    {
        var first = FindFirst();
        foreach (var name in first)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(folder, name))!);
            File.Delete(Path.Combine(folder, name));
            File.Copy(Path.Combine(content, name), Path.Combine(folder, name));
        }

        // The engine prefers files to bundles, so an old one would hide its successor.
        foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            if (Path.GetRelativePath(folder, file).Replace('\\', '/') is var name && name[0] != '.' && !name.StartsWith("AssetBundles/", StringComparison.Ordinal) && !first.Contains(name))
                File.Delete(file);
    }

    private void WriteLists()
    {
        var entries = made.OrderBy(static bundle => bundle.Key, StringComparer.Ordinal);
        var list = new hashCheck { list = entries.ToDictionary(static bundle => AssetBundleManager.GetEncryAssetBundleName(bundle.Key), static bundle => (string?[])bundle.Value.Entry) };
        foreach (var name in new[] { "files.txt", "files2.txt" })
            SafeFile.Write(Path.Combine(bundles, name), list.ToBytes());

        // A server offers the same folder, so the same texts tell where it is.
        var info = JsonSerializer.SerializeToUtf8Bytes(new
        {
            version = Version,
            vision = Version,
            wholepackage = true,
            use_local_update_json_new = "true",
            p_copy_packageasset_out = "false", // on a desktop, the package is as quick as any other folder
            update_url = $"{Server}{platform}/update.json",
            files_url = $"{Server}{platform}/resource/{Version}/files.txt",
            resource_url = $"{Server}$platform/resource/$file_ver/",
        });
        foreach (var name in new[] { "update.json", "package.json" })
            SafeFile.Write(Path.Combine(bundles, name), info);
    }

    /// <summary>Signs the list and all bundles, for clients that know the other half of the key.</summary>
    private void Sign(int version)
    {
        var file = Path.Combine(bundles, ListProof.FileName);
        if (key == null)
        {
            File.Delete(file);
            return;
        }

        var sums = new ConcurrentDictionary<string, string>();
        Parallel.ForEach(made.Keys, bundle => sums[AssetBundleManager.GetEncryAssetBundleName(bundle)] = ListProof.SumOf(File.ReadAllBytes(FileOf(bundle))));
        var list = ListProof.SumOf(File.ReadAllBytes(Path.Combine(bundles, "files2.txt")));
        SafeFile.Write(file, new ListProof(version, DateTime.UtcNow + signatureLife, list, new(sums)).Sign(key));
    }

    private string FileOf(string bundle) => Path.Combine(bundles, AssetBundleManager.GetEncryAssetBundleName(bundle));
}
