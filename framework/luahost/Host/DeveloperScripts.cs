using Engine;
using War.Base;

namespace War.Script;

/// <summary>
/// Modules from a server of the developers, whose address is the preference "CopyFileServer". It offers a list of paths, and
/// for each the script and its signature. They take precedence over the modules of the package.
/// </summary>
internal static class DeveloperScripts
{
    private const int TimeLimit = 30; // for each file

    public static IEnumerator<Wait> Load(Dictionary<string, byte[]> modules)
    {
        var root = Preferences.GetText("CopyFileServer");
        if (root == "" || !ScriptSignature.HasKeyFor("Scripts from " + root))
            yield break;

        using var list = new WebLoad(root + "/CopyFileList.txt", TimeLimit);
        yield return Wait.For(list.Done);
        if (list.error != null)
        {
            Log.Warning($"{list.url}: {list.error}");
            yield break;
        }

        foreach (var path in list.text.Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            using var script = new WebLoad($"{root}/{path}", TimeLimit);
            using var signature = new WebLoad($"{root}/{path}{ScriptSignature.Ending}", TimeLimit);
            yield return Wait.For(Task.WhenAll(script.Done, signature.Done));
            if (script.error != null)
                Log.Warning($"{script.url} won't run: {script.error}");
            else if (ScriptSignature.IsGood(script.url, script.bytes, signature.error == null ? signature.bytes : null))
                modules[Path.GetFileNameWithoutExtension(path)] = script.bytes;
        }
    }
}
