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

    public static readonly TimeSpan SignatureLife = TimeSpan.FromDays(365);

    /// <summary>What lies among the bundles and is none.</summary>
    public static readonly string[] ListFiles = ["files.txt", "files2.txt", "update.json", "package.json", ListProof.FileName];

    private static readonly string[] partEndings = [".sprite", ".png", ".clip", ".mesh", ".material", ".controller", ".shader"];

    /// <summary>What the game changes while it runs, as volumes, and so must be one object for everybody.</summary>
    private static readonly string[] changingEndings = [".mixer", ".material", ".data"];

    /// <summary>Folders of which each is one bundle.</summary>
    private static readonly Dictionary<string, string> wholeFolders = new() { ["scripts"] = "luascript", ["gamescp"] = "gamescp" };

    private readonly FolderChange result = new(folder);
    private readonly string platform = BaseLoader.GetBundlePlatformFolder(forPlatform ?? Device.Platform);
    private readonly PackageMemory before = PackageMemory.Load(folder);
    private readonly ConcurrentDictionary<string, FileNote> files = [];
    private readonly ConcurrentDictionary<string, BundleNote> made = [];
    private HashSet<string> unbundled = [];

    /// <summary>The names of the bundles that had to be made.</summary>
    public ConcurrentQueue<string> Done { get; } = [];

    /// <summary>Assets that are named and aren't there, as "file(line): problem".</summary>
    public IEnumerable<string> Missing => files.SelectMany(static file => file.Value.Missing.Select(problem => file.Key + problem)).Order(StringComparer.Ordinal);

    private int Version => before.Version + 1;

    public void Write()
    {
        var names = Directory.GetFiles(content, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(content, file).Replace('\\', '/'))
            .Where(static name => !name.StartsWith('.')).Order(StringComparer.Ordinal).ToList();
        var known = names.ToHashSet();
        var hasNew = !known.IsSubsetOf(before.Files.Keys); // others may have named them already
        var references = new References(known);
        Parallel.ForEach(names, name => files[name] = Look(name, known, hasNew, references));
        var first = FindFirst();
        unbundled = [.. first.Where(static name => changingEndings.Contains(Path.GetExtension(name)))];
        Parallel.ForEach(Partitioner.Create(names.Except(unbundled).GroupBy(BundleOf).ToList(), loadBalance: true), bundle => Make(bundle.Key, [.. bundle]));
        MakeManifest();
        var version = before.Version;
        if (CopyFirst(first) | !Done.IsEmpty | made.Count != before.Bundles.Count)
        {
            version = Version;
            foreach (var bundle in before.Bundles.Keys.Except(made.Keys))
                result.Remove(FileOf(bundle));
            WriteLists();
            result.Write(PackageMemory.FileName, new PackageMemory(before.Packer, version, new(files), new(made)).ToBytes());
        }

        Sign(version);
        result.Commit();
    }

    private static string BundleOf(string name)
    {
        var slash = name.IndexOf('/');
        if (slash > 0 && wholeFolders.TryGetValue(name[..slash], out var whole))
            return whole;
        return slash > 0 && partEndings.Contains(Path.GetExtension(name)) ? $"{name[..name.LastIndexOf('/')]}/{AssetBundleManager.SharedBundle}" : name;
    }

    private FileNote Look(string name, HashSet<string> known, bool hasNew, References references)
    {
        var file = new FileInfo(Path.Combine(content, name));
        var stamp = $"{file.LastWriteTimeUtc.Ticks}-{file.Length}";
        if (before.Files.GetValueOrDefault(name) is { } note && note.Stamp == stamp && !hasNew && note.References.All(known.Contains))
            return note;

        var (found, missing) = references.Find(File.ReadAllBytes(file.FullName));
        return new FileNote(stamp, found, missing);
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
        foreach (var assets in files.Where(file => !unbundled.Contains(file.Key)).GroupBy(static file => BundleOf(file.Key)).OrderBy(static assets => assets.Key, StringComparer.Ordinal))
        {
            var needed = assets.SelectMany(static file => file.Value.References).Except(unbundled).Select(BundleOf).Distinct().Order(StringComparer.Ordinal);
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
        if (before.Bundles.GetValueOrDefault(name) is not { } note || note.Content != content || !result.Has(FileOf(name)))
            return false;

        made[name] = note;
        return true;
    }

    private void Save(string name, string content, BundleWriter bundle)
    {
        var plain = bundle.ToBytes();
        var stored = AssetBundleManager.IsEncryptType(name) ? BundleCipher.Encrypt(plain, name) : plain;
        if (!result.Has(FileOf(name)) || !result.Read(FileOf(name)).AsSpan().SequenceEqual(stored)) // another folder may share it
            result.Write(FileOf(name), stored);

        string[] facts = [Convert.ToHexStringLower(MD5.HashData(plain)), $"{stored.Length}", $"{Crc32.Of(stored)}", $"{Crc32.Of(plain)}"];
        var known = before.Bundles.GetValueOrDefault(name)?.Entry;
        made[name] = new BundleNote(content, known != null && facts.SequenceEqual(known[1..]) ? known : [$"{Version}", .. facts]);
        Done.Enqueue(name);
    }

    /// <summary>
    /// What is needed before the first bundle is open lies in the package as files: the scenes, the folder "startup", all that they
    /// refer to, and what a game with updates of its own has in "pkg".
    /// </summary>
    private List<string> FindFirst()
    {
        var found = files.Keys.Where(static name => name is "engine.json" or "gameconfig.json" || name.Contains("/pkg/") || name.StartsWith("startup/", StringComparison.Ordinal) || (name.EndsWith(".scene", StringComparison.Ordinal) && !name.Contains('/'))).ToList();
        for (var i = 0; i < found.Count; i++)
            found.AddRange(files[found[i]].References.Except(found));
        return found;
    }

    /// <returns>Whether any of them has changed.</returns>
    private bool CopyFirst(List<string> first)
    {
        var changed = first.FindAll(name => before.Files.GetValueOrDefault(name)?.Stamp != files[name].Stamp || !result.Has(name));
        foreach (var name in changed)
            result.Write(name, File.ReadAllBytes(Path.Combine(content, name)));

        // The engine prefers files to bundles, so an old one would hide its successor.
        var old = result.OldFiles.Where(static name => name[0] != '.' && !name.StartsWith("AssetBundles/", StringComparison.Ordinal)).Except(first).ToList();
        old.ForEach(result.Remove);
        return changed.Count + old.Count > 0;
    }

    private void WriteLists()
    {
        var entries = made.OrderBy(static bundle => bundle.Key, StringComparer.Ordinal);
        var list = new hashCheck { list = entries.ToDictionary(static bundle => AssetBundleManager.GetEncryAssetBundleName(bundle.Key), static bundle => (string?[])bundle.Value.Entry) };
        foreach (var name in new[] { "files.txt", "files2.txt" })
            result.Write(InBundles(name), list.ToBytes());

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
            result.Write(InBundles(name), info);
    }

    /// <summary>Signs the list and all bundles, for clients that know the other half of the key.</summary>
    private void Sign(int version)
    {
        if (key == null)
        {
            result.Remove(InBundles(ListProof.FileName));
            return;
        }

        var sums = new ConcurrentDictionary<string, string>();
        Parallel.ForEach(made.Keys, bundle => sums[AssetBundleManager.GetEncryAssetBundleName(bundle)] = ListProof.SumOf(result.Read(FileOf(bundle))));
        var list = ListProof.SumOf(result.Read(InBundles("files2.txt")));
        result.Write(InBundles(ListProof.FileName), new ListProof(version, DateTime.UtcNow + SignatureLife, list, new(sums)).Sign(key));
    }

    private string FileOf(string bundle) => InBundles(AssetBundleManager.GetEncryAssetBundleName(bundle));

    private string InBundles(string name) => $"AssetBundles/{platform}/{name}";
}
