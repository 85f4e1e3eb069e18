using System.Security.Cryptography;
using Engine;
using War.Base;
using War.Common;

namespace Pack.Bundles;

/// <summary>
/// The bundles with which a client is installed, as its settings say in client/builtin/bconfig.data: they may be turned over in part, or
/// begin somewhere inside their files. Servers offer them as they are, so then these lie in a folder of their own.
/// </summary>
internal static class StoredPackage
{
    /// <summary>What the folder for servers is called, instead of ".package".</summary>
    private const string OfferedEnding = ".server";

    /// <returns>What the content names and hasn't got, as "file(line): problem".</returns>
    public static IEnumerable<string> Write(string folder, string content, ECDsa? key, Platform platform)
    {
        var (step, offset, mod) = (SettingOf("worker"), SettingOf("abBaseOffset"), SettingOf("abNameMod"));
        if (step < 1 && (offset < 1 || mod < 1))
        {
            var plain = new Package(folder, content, key, platform);
            plain.Write();
            return plain.Missing;
        }

        var offered = Path.ChangeExtension(folder, OfferedEnding);
        PackageMemory.HandOver(folder, offered);
        var package = new Package(offered, content, key, platform);
        package.Write();

        var result = new FolderChange(folder);
        var names = Directory.GetFiles(offered, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(offered, file).Replace('\\', '/')).ToHashSet();
        Parallel.ForEach(names, name => result.Write(name, Store(name, File.ReadAllBytes(Path.Combine(offered, name)))));
        foreach (var old in result.OldFiles.Except(names))
            result.Remove(old);
        result.Write(PackageMemory.FileName, PackageMemory.Load(offered).AsForeign().ToBytes());
        result.Commit();
        return package.Missing;

        byte[] Store(string file, byte[] bytes)
        {
            var bundles = $"AssetBundles/{BaseLoader.GetBundlePlatformFolder(platform)}/";
            var stored = file.StartsWith(bundles, StringComparison.Ordinal) ? file[bundles.Length..] : "";
            if (stored == "" || Package.ListFiles.Contains(stored))
                return bytes;

            var name = BundlePlaces.NameOfStored(stored);
            if (offset > 0 && mod > 0 && !AssetBundleManager.IsEncryptType(name))
            {
                var padding = new byte[AssetBundleManager.GetABOffset(offset, mod, name)];
                return [.. padding, .. bytes, .. padding];
            }

            ResKey.CalContent(bytes, bytes.Length, step);
            return bytes;
        }
    }

    private static int SettingOf(string name)
    {
        var settings = ResKey.Instance;
        return settings != null ? settings.GetInt(name) : 0;
    }
}
