using System.Text;
using Engine;
using Scripting;
using War.Base;
using War.Common;

namespace War.Script;

/// <summary>
/// What scripts need beside the game itself: files, archives, texts, facts about the device, objects on the screen. Use it on
/// the main thread.
/// </summary>
public partial class Utility
{
    public static string GetPersistentDataPath() => Folders.Persistent;

    /// <summary>Whether the game runs in the program in which it is made.</summary>
    public static bool IsInEditor() => false;

    public static bool FileIsExist(string? path) => File.Exists(path);

    public static byte[]? ReadAllBytes(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;

    /// <summary>"" if there is no such file.</summary>
    public static string ReadTextFile(string path) => FileEd.ReadAllText(path) ?? "";

    public static bool WriteTextFile(string? path, string szData)
    {
        if (string.IsNullOrEmpty(path))
            return false;

        try
        {
            SafeFile.Write(path, Encoding.UTF8.GetBytes(szData));
            return true;
        }
        catch (Exception error)
        {
            SceneObjectPool.PrintError(error.ToString());
            return false;
        }
    }

    /// <summary>Finds files below a folder of the package.</summary>
    /// <param name="path">Begins with a slash.</param>
    public static string[] SearchFiles(string path, string pattern, out string[] files) =>
        files = Directory.GetFiles(Folders.Package + path, pattern, SearchOption.AllDirectories);

    public static string[] GetFiles(string path) => Directory.GetFiles(path);

    /// <summary>The files of the folder in which a path lies; none if there is no such folder.</summary>
    public static string[] GetFiles(string path, string searchPattern, SearchOption searchOption) =>
        Path.GetDirectoryName(path) is { } folder && Directory.Exists(folder) ? Directory.GetFiles(folder, searchPattern, searchOption) : [];

    /// <summary>Those bundles of a list that needn't be downloaded.</summary>
    public static HashSet<string> IsLocalFile(ScriptTable luaTable) =>
        [.. luaTable.Pairs<object, string>().Select(static entry => entry.Value).Where(AssetBundleManager.IsLocalFile)];
}
