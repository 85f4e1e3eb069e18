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
        if (root == "" || !ScriptSignature.HasKeyFor("Scripts from " + root))
            yield break;

        using var list = WebRequest.Get(root + "/CopyFileList.txt");
        yield return Wait.For(list.Send());
        if (list.Error != null)
        {
            Log.Warning($"{list.Address}: {list.Error}");
            yield break;
        }

        foreach (var path in list.Text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            using var script = WebRequest.Get($"{root}/{path}");
            using var signature = WebRequest.Get($"{root}/{path}{ScriptSignature.Ending}");
            yield return Wait.For(Task.WhenAll(script.Send(), signature.Send()));
            if (script.Error != null)
                Log.Warning($"{script.Address} won't run: {script.Error}");
            else if (ScriptSignature.IsGood(script.Address, script.Bytes, signature.Error == null ? signature.Bytes : null))
                modules[Path.GetFileNameWithoutExtension(path)] = script.Bytes;
        }
    }
}
