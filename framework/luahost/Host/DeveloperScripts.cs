using Engine;

namespace War.Script;

/// <summary>
/// Modules from a server of the developers, whose address is the preference "CopyFileServer". It offers a list of paths, and
/// for each the script and its signature. They take precedence over the modules of the package.
/// </summary>
internal static class DeveloperScripts
{
    public static IEnumerator<Wait> Load(Dictionary<string, byte[]> modules)
    {
        var root = Preferences.GetText("CopyFileServer");
        if (root == "" || !ScriptSignature.HasKey)
            yield break;

        using var list = WebRequest.Get(root + "/CopyFileList.txt");
        yield return Wait.For(list.Send());
        if (list.Error != null)
            yield break;

        foreach (var path in list.Text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            using var script = WebRequest.Get($"{root}/{path}");
            using var signature = WebRequest.Get($"{root}/{path}{ScriptSignature.Ending}");
            yield return Wait.For(Task.WhenAll(script.Send(), signature.Send()));
            if (script.Error != null)
                continue;

            if (signature.Error == null && ScriptSignature.IsGood(script.Bytes, signature.Bytes))
                modules[Path.GetFileNameWithoutExtension(path)] = script.Bytes;
            else
                Log.Warning($"{script.Address} isn't signed by the developers and won't run.");
        }
    }
}
