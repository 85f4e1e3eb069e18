using System.Text.RegularExpressions;
using Engine;
using ICSharpCode.SharpZipLib.Zip;
using War.Script;
using Patience = War.Base.Download.Patience;

namespace War.Base;

// Archives with the changes from one version to the next, for scripts that want them.
public sealed partial class AssetsUpdator
{
    private const int PatchRetries = 3;
    private const float PatchRetryPause = 3;

    private int totalZip;
    private int unpackedZip;

    /// <summary>Fetches the archives of all versions behind one up to another, unpacks them, and starts the game anew.</summary>
    public IEnumerator<Wait> HandlePatchsFromServer(string patchUrl, long minVersion, long maxVersion)
    {
        IsUpdateDll?.Invoke(true);
        var patches = new SortedList<long, Dictionary<string, object?>>();
        var names = new HashSet<string>();
        for (var version = maxVersion; version > minVersion; version--)
        {
            CurrStatus = Status.RequestingPatchInfo;
            using var request = WebRequest.Get(GetUrlByPlatform(patchUrl, version));
            yield return Wait.For(request.Send());
            if (request.Error != null || JsonTable.Parse(request.Text) is not { } patch)
                RaiseError(ErrCode.ERequestPatchList, request.Address + request.Error);
            else if ((patch.GetValueOrDefault("list") as Dictionary<string, object?>)?.Keys.Count(names.Add) > 0)
                patches[version] = patch; // others have only what newer ones bring as well
        }

        foreach (var (version, patch) in patches)
        {
            foreach (var url in patch.TextsOf("patch_list").Select(url => GetUrlByPlatform(url, version)))
            {
                StartDownloadApk?.Invoke(PatchName().Match(url).Groups[1].Value);
                CurrStatus = Status.DownloadingPatch;
                var isThere = false;
                yield return Wait.For(StartRoutine(FetchPatch(url, (int)(patch.NumberOf("total_size") ?? 0), () => isThere = true)));
                if (!isThere)
                    yield break;
            }
        }

        var size = (int)Math.Min(patches.Values.Sum(static patch => patch.NumberOf("total_size") ?? 0), int.MaxValue);
        OnProgress?.Invoke(size > 0 ? size : 100, size > 0 ? size : 100);
        CurrStatus = Status.WaitingForExtraction;
        yield return Wait.Until(() => unpackedZip >= totalZip);
        Log("Updator:PatchZipFinish");
        Android.JavaObject.CurrentActivity.Call("toastMessage", GameUp.I18NManager.GetText("reboot_app"));
        yield return Wait.For(StartRoutine(OnUpdateCompleted()));
        Android.JavaObject.CurrentActivity.Call("reboot");
    }

    [GeneratedRegex(@"(\d+/[^/]*)\.zip$")]
    private static partial Regex PatchName();

    /// <summary>Unpacks an archive with bundles beside the frame. Only what the server's list names is taken.</summary>
    public void UnpackResToPersistentDataPath(byte[] data, Action? callBack) => _ = Unpack(data, callBack);

    private IEnumerator<Wait> FetchPatch(string url, int size, Action done)
    {
        for (var attempt = 0; attempt <= PatchRetries; attempt++)
        {
            Log($"Downloading patch from [{url}]");
            using var request = WebRequest.Get(url);
            request.Send();
            for (var patience = new Patience(StallTime); !request.IsDone;)
            {
                if (patience.IsLost(request.Received))
                    request.Abort();
                OnProgress?.Invoke(size > 0 ? (int)request.Received : (int)(request.Progress * 100), size > 0 ? size : 100);
                yield return Wait.RealSeconds(0.1f);
            }

            if (request.Error == null)
            {
                totalZip++;
                UnpackResToPersistentDataPath(request.Bytes, () => unpackedZip++);
                done();
                yield break;
            }

            Log($"Retry downloading patch from [{url}]");
            yield return Wait.RealSeconds(PatchRetryPause);
        }

        RaiseError(ErrCode.EDownloadPatch, $"Retry download path from [{url}] failed");
    }

    private static async Task Unpack(byte[] archive, Action? callBack)
    {
        try
        {
            await Worker.Run(() => Unpack(archive));
        }
        catch (Exception error) // the library throws all kinds of them, and the caller must not wait for ever
        {
            Engine.Log.Error(error, "a patch");
        }

        Guarded.Call(callBack);
    }

    private static void Unpack(byte[] archive)
    {
        using var zip = new ZipInputStream(new MemoryStream(archive));
        while (zip.GetNextEntry() is { } entry)
        {
            if (!entry.IsFile)
                continue;

            var stored = entry.Name.Replace('\\', '/');
            var name = BundlePlaces.NameOfStored(stored);
            var file = new byte[Lists.Remote?.GetSize(stored) ?? 0];
            if (!hashCheck.IsBundleName(name) || zip.ReadAtLeast(file, file.Length, throwOnEndOfStream: false) < file.Length || !AssetBundleManager.IsAsListed(name, file))
            {
                Engine.Log.Warning($"\"{entry.Name}\" of a patch is refused: the server's list has no such file.");
                continue;
            }

            SafeFile.Write(AssetBundleManager.GetEncryPath(AssetBundleManager.BaseDownloadingPath + name, false, name), file);
            AssetBundleManager.SaveLocalHash(name);
        }
    }
}
