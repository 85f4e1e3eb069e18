using Engine;

namespace War.Script;

/// <summary>The scripts of the content, as files in a folder. A module has the name of its file, whatever folder that is in.</summary>
internal static class ScriptFolder
{
    public static Dictionary<string, byte[]> Load()
    {
        var scripts = new Dictionary<string, byte[]>();
        var folder = Path.Combine(Assets.Folder, "scripts");
        if (!Directory.Exists(folder))
            return scripts;

        foreach (var file in Directory.GetFiles(folder, "*.lua", SearchOption.AllDirectories))
        {
            if (!scripts.TryAdd(Path.GetFileNameWithoutExtension(file), File.ReadAllBytes(file)))
                Log.Error($"{file}: another script has the same name.");
        }

        return scripts;
    }
}
