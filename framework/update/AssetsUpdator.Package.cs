using System.Security.Cryptography;
using System.Text.RegularExpressions;
using Engine;
using War.Base.Download;
using War.Common;

namespace War.Base;

using Utility = War.Script.Utility;

// Clients that are too old for the servers, and newer ones for the player to install.
public sealed partial class AssetsUpdator
{
    private const int MaxTry = 20;
    private const float PartPause = 1.6f;
    private const float PackagePause = 3;
    private const int LongestProof = 1 << 16;

    // They must not go back and forth in a name of a million digits.
    private static readonly Regex packageName = new(@"[\w .%+-]+?(\d+[\d.]+)(\.[a-zA-Z]+){1,2}$", RegexOptions.NonBacktracking);
    private static readonly Regex partEnding = new(@"^[\w-]+$", RegexOptions.NonBacktracking);

    private bool shouldInstallApk;
    private string cachefullfileName = "";

    /// <summary>Where newer clients are put.</summary>
    internal static string PackageFolder => Folders.Persistent + "/NewVersion";

    /// <summary>Where the newest client is to be had, an archive or a page; "" if nobody tells.</summary>
    internal static string PackageAddress => AddressIn(UpdateConfig) is { Length: > 0 } address ? address : BuildSettings.Get("StorePage");

    /// <summary>Whether the player may go on with this client though there is a newer one.</summary>
    internal static bool MaySkipPackage => IsHigher(App.Version, UpdateConfig.TextOf("skip_install_version"));

    /// <summary>Whether a newer client is here and waits for the player to start it.</summary>
    internal bool HasPackage => cachefullfileName != "";

    /// <summary>The player wants to go on with the old version.</summary>
    public void SkipUpdateJumpAppStore() => shouldInstallApk = false;

    public void ForceUpdateJumpAppStore() => LogWarning("Force update android");

    /// <summary>Fetches the newer client that servers name, whole or in parts, and tells the player where it is. What the developers haven't signed isn't fetched.</summary>
    public IEnumerator<Wait> UpdateApk(Dictionary<string, object?>? serverUpdateInfo, string basePersistentPath)
    {
        cachefullfileName = "";
        var url = AddressIn(serverUpdateInfo);
        var found = packageName.Match(url);
        if (enableLuaApk || !found.Success || !IsHigher(VersionIn(url), App.Version))
        {
            Log("Updator:downdload_url");
            yield break;
        }

        var path = Path.Combine(basePersistentPath, found.Value);
        for (var proof = FetchProof(url, path); proof.MoveNext();)
            yield return proof.Current;
        if (!File.Exists(path + PackageProof.Ending))
            yield break;

        StartDownloadApk?.Invoke(VersionIn(url));
        RemoveOtherPackages(basePersistentPath, found.Value);
        var isHere = Worker.Run(() => PackageProof.IsSigned(path));
        yield return Wait.For(isHere);
        var parts = serverUpdateInfo?.GetValueOrDefault("md5") as Dictionary<string, object?> ?? [];
        using var fetch = parts.Count > 0 ? FetchParts(url, path, parts) : DownloadApk(url, OnDownload, path);
        while (!isHere.GetAwaiter().GetResult() && fetch.MoveNext())
            yield return fetch.Current;

        var isSigned = Worker.Run(() => PackageProof.IsSigned(path));
        yield return Wait.For(isSigned);
        if (!isSigned.GetAwaiter().GetResult())
        {
            File.Delete(path);
            RaiseError(ErrCode.EDownloadPatch, url + " hasn't come, or isn't what the developers have signed.");
            yield break;
        }

        OnDownload?.Invoke(100, 100);
        SetCachedFullFileName(path);
        ShowGoToInstall(true);
    }

    /// <summary>Fetches a whole package to where <see cref="UpdateApk"/> has it. It is shown to the player if the developers have signed it.</summary>
    public IEnumerator<Wait> DownloadApk(string url, UpdateProgress? progress)
    {
        var path = Path.Combine(PackageFolder, packageName.Match(url).Value);
        using var fetch = DownloadApk(url, progress, path);
        while (path != PackageFolder && fetch.MoveNext())
            yield return fetch.Current;
        if (!PackageProof.IsSigned(path))
            yield break;

        SetCachedFullFileName(path);
        ShowGoToInstall(true);
    }

    /// <summary>Fetches a whole package, with its signature.</summary>
    public static IEnumerator<Wait> DownloadApk(string url, UpdateProgress? progress, string saveName)
    {
        for (var proof = FetchProof(url, saveName); !File.Exists(saveName + PackageProof.Ending) && proof.MoveNext();)
            yield return proof.Current;
        using var fetch = FetchFile(url, saveName, 0, null, PackagePause, file => PackageProof.IsSigned(saveName, file), progress);
        while (File.Exists(saveName + PackageProof.Ending) && fetch.MoveNext())
            yield return fetch.Current;
    }

    /// <summary>Fetches one part of a package.</summary>
    /// <param name="suffix">What the part's name ends with.</param>
    /// <param name="isTail">Whether it is the last one, of any length.</param>
    public static IEnumerator<Wait> DownloadApk_md5(string url, UpdateProgress? progress, string saveName, string suffix, string md5Value, int partIndex, bool isTail)
    {
        var first = (long)partIndex * PackageProof.PartLength;
        return FetchFile(url, saveName + suffix, first, isTail ? null : first + PackageProof.PartLength - 1, PartPause, file => IsPart(file, md5Value), progress);
    }

    /// <param name="completeCallback">Gets 1 if the file isn't there, else 0, and the part's number.</param>
    /// <inheritdoc cref="DownloadApk(string, UpdateProgress?, string)"/>
    public static IEnumerator<Wait> DownloadApk_ByRoutine(string url, UpdateProgress? progress, Action<int, int>? completeCallback, string saveName)
    {
        using var fetch = DownloadApk(url, progress, saveName);
        while (fetch.MoveNext())
            yield return fetch.Current;
        completeCallback?.Invoke(File.Exists(saveName) ? 0 : 1, 0);
    }

    /// <summary>Fetches one part of a package, and the signature that the whole needs to be shown.</summary>
    /// <param name="completeCallback">Gets 1 if the file isn't there, else 0, and the part's number.</param>
    /// <inheritdoc cref="DownloadApk_md5"/>
    public static IEnumerator<Wait> DownloadApk_Md5ByRoutine(
        string url, UpdateProgress? progress, Action<int, int>? completeCallback, string saveName, string suffix, string md5Value, int partIndex, bool isTail)
    {
        for (var proof = FetchProof(url, saveName); !File.Exists(saveName + PackageProof.Ending) && proof.MoveNext();)
            yield return proof.Current;
        using var fetch = DownloadApk_md5(url, progress, saveName, suffix, md5Value, partIndex, isTail);
        while (fetch.MoveNext())
            yield return fetch.Current;
        completeCallback?.Invoke(File.Exists(saveName + suffix) ? 0 : 1, partIndex);
    }

    /// <param name="host">Whose routine it is.</param>
    /// <inheritdoc cref="DownloadApk_ByRoutine"/>
    public static void DownloadApk_Async(Component host, string url, UpdateProgress? progress, Action<int, int>? completeCallback, string saveName) =>
        host.StartRoutine(DownloadApk_ByRoutine(url, progress, completeCallback, saveName));

    /// <param name="host">Whose routine it is.</param>
    /// <inheritdoc cref="DownloadApk_Md5ByRoutine"/>
    public static void DownloadApk_Md5_Async(
        Component host, string url, UpdateProgress? progress, Action<int, int>? completeCallback, string saveName, string suffix, string md5Value, int partIndex, bool isTail) =>
        host.StartRoutine(DownloadApk_Md5ByRoutine(url, progress, completeCallback, saveName, suffix, md5Value, partIndex, isTail));

    /// <summary>Writes a whole file behind what is there.</summary>
    /// <param name="buffer">Is used again if it is long enough.</param>
    /// <returns>The one that was used.</returns>
    public static byte[] AppendFile(FileStream writer, string path, byte[]? buffer)
    {
        using var part = File.OpenRead(path);
        if (buffer == null || buffer.Length < part.Length)
            buffer = new byte[part.Length];
        var length = (int)part.Length;
        part.ReadExactly(buffer, 0, length);
        writer.Write(buffer, 0, length);
        return buffer;
    }

    public void SetCachedFullFileName(string path) => cachefullfileName = path;

    /// <summary>Shows or hides where the newer client is.</summary>
    public static void ShowGoToInstall(bool show)
    {
        var root = Scene.Find("ConfirmRoot");
        if (root != null && root.Children.Count > 1)
            root.Children[1].Active = show;
    }

    public void CallInstall()
    {
        Log("CallInstall");
        InstallApk(cachefullfileName);
    }

    /// <summary>Shows the player the folder of a package that the developers have signed. He unpacks and starts it himself.</summary>
    /// <returns>False if there is none.</returns>
    public static bool InstallApk(string apkPath)
    {
        if (string.IsNullOrEmpty(apkPath))
            return false;
        if (!PackageProof.IsSigned(apkPath))
        {
            Engine.Log.Error($"{apkPath} isn't shown: the developers haven't signed it.");
            return false;
        }

        Log("install apk:" + apkPath);
        Android.JavaObject.CurrentActivity.Call("installApk", apkPath);
        return true;
    }

    /// <summary>Compares versions that servers have written. What is none isn't higher.</summary>
    internal static bool IsHigher(string left, string right)
    {
        try
        {
            return left != "" && right != "" && Utility.VersionIsHigher(left, right);
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            Log($"\"{left}\" or \"{right}\" is no version.");
            return false;
        }
    }

    private static string VersionIn(string url) => packageName.Match(url).Groups[1].Value.TrimEnd('.');

    private static string AddressIn(Dictionary<string, object?>? information)
    {
        var build = global::GameConfig.Instance();
        var (abroad, atHome) = (information.TextOf("downdload_url"), information.TextOf("downdload_url_china"));
        var address = build.TryGetString("VERSION_TYPE", "0") == "0" && atHome != "" ? atHome : abroad;
        return address.Replace("$CHANNEL_ID", ChannelStr);
    }

    /// <summary>Stops a client that must be installed anew, and one for which there is a newer package until the player has decided.</summary>
    private IEnumerator<Wait> AskForNewPackage()
    {
        var resources = assetsUpdateInfo.TextOf("version");
        if (UpdateConfig.TextsOf("reinstall_versions").Contains(resources))
        {
            shouldInstallApk = true;
            RaiseError(ErrCode.EReinstall, resources);
            yield return Wait.Until(static () => false);
        }

        var isObsolete = UpdateConfig.TextsOf("must_reinstall_versions").Contains(App.Version);
        var newer = VersionIn(UpdateConfig.TextOf("downdload_url"));
        if (!isObsolete && !IsHigher(newer, App.Version))
            yield break;
        if (enableLuaApk)
            yield break;

        StartDownloadApk?.Invoke(newer);
        shouldInstallApk = true;
        RaiseError(ErrCode.EShowAppStoreUI, newer);
        yield return Wait.Until(() => !shouldInstallApk);
    }

    private static IEnumerator<Wait> FetchProof(string url, string path)
    {
        using var request = WebRequest.Get(url + PackageProof.Ending);
        (request.TimeLimit, request.MostBytes) = (RaceTimeLimit, LongestProof);
        yield return Wait.For(request.Send());
        if (request.Error != null || !PackageProof.IsFor(Path.GetFileName(path), request.Bytes))
        {
            Engine.Log.Warning($"The developers haven't signed {url}, so nobody is shown it. {request.Error}");
            yield break;
        }

        try
        {
            SafeFile.Write(path + PackageProof.Ending, request.Bytes);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Error(error, path);
        }
    }

    private static void RemoveOtherPackages(string folder, string kept)
    {
        foreach (var proof in Directory.GetFiles(folder, "*" + PackageProof.Ending))
        {
            var name = Path.GetFileName(proof)[..^PackageProof.Ending.Length];
            if (name == kept || !packageName.IsMatch(name))
                continue;

            foreach (var old in Directory.GetFiles(folder, name + "*"))
                File.Delete(old);
        }
    }

    /// <param name="parts">The MD5 of each, by the ending of its name.</param>
    private static IEnumerator<Wait> FetchParts(string url, string path, Dictionary<string, object?> parts)
    {
        string[] endings = [.. parts.Keys.Where(static ending => partEnding.IsMatch(ending)).Order(StringComparer.Ordinal)];
        for (var i = 0; i < endings.Length; i++)
        {
            var before = i * 100;
            using var part = DownloadApk_md5(url, (done, total) => OnDownload?.Invoke((before + (done * 100 / total)) / endings.Length, 100), path, endings[i], parts.TextOf(endings[i]), i, i == endings.Length - 1);
            while (part.MoveNext())
                yield return part.Current;
            if (!File.Exists(path + endings[i]))
                yield break;
        }

        yield return Wait.For(Worker.Run(() => Join(path, endings)));
    }

    private static void Join(string path, string[] endings)
    {
        try
        {
            File.Delete(path); // or a link would lead elsewhere
            using (var whole = File.Create(path))
            {
                byte[]? buffer = null;
                foreach (var ending in endings)
                    buffer = AppendFile(whole, path + ending, buffer);
            }

            foreach (var ending in endings)
                File.Delete(path + ending);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Error(error, path); // it lacks its end, and so isn't what was signed
        }
    }

    private static bool IsPart(string path, string md5)
    {
        if (!File.Exists(path))
            return false;

        using var file = File.OpenRead(path);
        return Convert.ToHexString(MD5.HashData(file)).Equals(md5, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Fetches a file, or a part of one, until it is right. Only then it gets its name. Who goes through these steps disposes of them, which ends the download.</summary>
    private static IEnumerator<Wait> FetchFile(string url, string path, long first, long? last, float pause, Func<string, bool> isRight, UpdateProgress? progress)
    {
        var coming = path + DownloadData.PartEnding;
        var check = Worker.Run(() => isRight(path) || TryKeep(coming, path, isRight)); // all of it may have come when the client ended
        yield return Wait.For(check);
        if (check.GetAwaiter().GetResult())
            Log(path + " exist!!!");
        for (var attempt = 0; !check.GetAwaiter().GetResult() && attempt <= MaxTry; attempt++)
        {
            if (attempt > 0)
                yield return Wait.RealSeconds(pause);

            using (var download = new FileDownload(url, coming, first, last))
            {
                for (var patience = new Patience(StallTime); !download.IsDone;)
                {
                    if (patience.IsLost(download.Received))
                        download.Abort();
                    progress?.Invoke(download.Percent, 100);
                    yield return Wait.RealSeconds(0.1f);
                }

                if (download.Error != null)
                    Log($"{url} {download.Error}");
                if (download.IsHopeless)
                    yield break;
                if (download.Error != null)
                    continue;
            }

            check = Worker.Run(() => TryKeep(coming, path, isRight));
            yield return Wait.For(check);
            if (!check.GetAwaiter().GetResult())
                File.Delete(coming);
        }
    }

    private static bool TryKeep(string coming, string path, Func<string, bool> isRight)
    {
        if (!isRight(coming))
            return false;

        File.Move(coming, path, overwrite: true);
        return true;
    }
}
