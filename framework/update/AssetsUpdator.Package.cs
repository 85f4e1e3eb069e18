using System.Text.RegularExpressions;
using Engine;

namespace War.Base;

using Utility = War.Script.Utility;

// Clients that are too old for the servers.
public sealed partial class AssetsUpdator
{
    // It must not go back and forth in a name of a million digits.
    private static readonly Regex versionInName = new(@"[^/\\]+?(\d+[\d.]+)\.[a-zA-Z]+$", RegexOptions.NonBacktracking);

    private bool shouldInstallApk;

    /// <summary>The player wants to go on with the old version.</summary>
    public void SkipUpdateJumpAppStore() => shouldInstallApk = false;

    public void ForceUpdateJumpAppStore() => LogWarning("Force update android");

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

        var package = UpdateConfig.TextOf("downdload_url");
        var isObsolete = UpdateConfig.TextsOf("must_reinstall_versions").Contains(App.Version);
        var newer = versionInName.Match(package).Groups[1].Value.TrimEnd('.');
        if (!isObsolete && !IsHigher(newer, App.Version))
            yield break;
        if (enableLuaApk)
            yield break;

        StartDownloadApk?.Invoke(newer);
        shouldInstallApk = true;
        RaiseError(ErrCode.EShowAppStoreUI, newer);
        yield return Wait.Until(() => !shouldInstallApk);
    }
}
