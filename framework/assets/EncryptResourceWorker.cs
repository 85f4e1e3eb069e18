using System.Diagnostics;
using Engine;
using War.Common;

namespace War.Base;

/// <summary>Reads bundles that can't be opened as they are stored and turns them back into plain ones, one after another, beside the frame.</summary>
/// <param name="workparam">Every so many-th byte of the package's bundles is turned over; below 1, none is.</param>
public sealed class EncryptResourceWorker(int workparam)
{
    /// <summary>The names under which bundles lie in the package.</summary>
    public ABPathKey? ins;

    private const int PieceLength = 1 << 20;

    private readonly string packageRoot = BaseLoader.GetPackedAssetRelativePath();
    private readonly string packageBundles = BaseLoader.GetPackageAssetsPath();
    private readonly Lock gate = new();
    private Task<bool> last = Task.FromResult(true);
    private volatile bool isClosed;

    public delegate byte[] DecryptorHandler(byte[] content, string assetBundleName);

    /// <summary>How bundles are decrypted. It is called beside the frame.</summary>
    public static DecryptorHandler Decryptor
    {
        set => Statics<State>.Now.Decrypt = value;
    }

    public void RequestLoad(EncryptResourceLoader node) => _ = Read(node);

    /// <summary>Drops what hasn't begun yet.</summary>
    public void Close() => isClosed = true;

    /// <summary>Writes a plain copy of a bundle into the cache, if one is asked for.</summary>
    public static void Copy_PackageAsset(EncryptResourceLoader node, string assetBundlePath)
    {
        if (node.assetBundleCachePath == null || node.bytes is not { Length: > 0 } || !Config.IsTrue("p_copy_packageasset_out", false))
            return;

        try
        {
            var padding = BundlePlaces.Now is { HasOffsets: true } places ? AssetBundleManager.GetABOffset(places.BaseOffset, places.NameMod, node.assetBundleName) : 0;
            SafeFile.Write(node.assetBundleCachePath, node.bytes[padding..^padding]);
            if (ResourceLists.Now.PackageAsOffered is { } list)
                ResourceLists.Now.Caching?.Update(node.assetBundleName, list.GetListKeyContent(node.assetBundleName));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Error($"Loading asset bundle WriteAllBytes at path[, {node.assetBundleCachePath}, {assetBundlePath}] error! , {error}");
        }
    }

    /// <returns>Completed when the bundle is there, or can't be had.</returns>
    internal Task Read(EncryptResourceLoader node)
    {
        lock (gate)
        {
            var next = last = last.ContinueWith(_ => Work(node), TaskScheduler.Default);
            return Worker.Run(() => next);
        }
    }

    private bool Work(EncryptResourceLoader node)
    {
        if (isClosed)
            return false;

        try
        {
            if (node.bytes == null)
                node.bytes = ReadFile(node);
            Copy_PackageAsset(node, node.assetBundlePath!);
            if (node.isEncry)
                node.bytes = Decrypt(node, node.bytes);
            node.isDone = true;
        }
        catch (Exception error) // whatever is wrong with one bundle, the next ones must be read
        {
            node.bytes = null;
            node.error = error.Message;
            node.isDone = !node.isEncry;
            Log.Error($"decrypt asset bundle {node.assetBundleName} error! {node.assetBundlePath} |{packageRoot} |{error.Message} |{error.StackTrace}");
        }

        return node.isDone;
    }

    private byte[] ReadFile(EncryptResourceLoader node)
    {
        var path = node.assetBundlePath!;
        if (!path.StartsWith(packageRoot, StringComparison.Ordinal))
            return ReadWhole(path);

        if (path.StartsWith(packageBundles, StringComparison.Ordinal) && ins != null && ins.Get(path[packageBundles.Length..]) is { } stored)
            path = packageBundles + stored;
        var content = ReadWhole(path);
        ResKey.CalContent(content, content.Length, workparam);
        return content;
    }

    /// <summary>As fast as the disk, since several threads fill the memory.</summary>
    private static byte[] ReadWhole(string path)
    {
        using var file = File.OpenHandle(path);
        var content = GC.AllocateUninitializedArray<byte>(checked((int)RandomAccess.GetLength(file)));
        Parallel.For(0, (content.Length + PieceLength - 1) / PieceLength, piece =>
        {
            var end = (int)Math.Min((piece + 1L) * PieceLength, content.Length);
            for (var from = piece * PieceLength; from < end;)
            {
                var count = RandomAccess.Read(file, content.AsSpan(from..end), from);
                from += count > 0 ? count : throw new EndOfStreamException(path);
            }
        });
        return content;
    }

    private static byte[] Decrypt(EncryptResourceLoader node, byte[] content)
    {
        Log.Warning("loadtextract");
        var clock = Stopwatch.StartNew();
        if (node.isSingleEncrypt)
            ResKey.CalContent(content, content.Length, FindSingleWorker());
        else
            content = Statics<State>.Now.Decrypt(content, node.assetBundleName);
        Log.Warning($"loadtextractfinish{clock.ElapsedMilliseconds} ms");
        return content;
    }

    private static int FindSingleWorker()
    {
        var names = ABPathKey.Instance;
        return names != null ? names.singleEcryptWorker : 1;
    }

    private sealed class State
    {
        public DecryptorHandler Decrypt = BundleCipher.Decrypt;
    }
}
