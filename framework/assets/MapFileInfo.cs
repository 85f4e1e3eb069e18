using System.Text.Json;
using Engine;

namespace War.Base;

/// <summary>The names under which files of the package are stored, where they differ from those of their bundles.</summary>
public static class MapFileInfo
{
    public static string mapFilePath
    {
        get => Now.Path;
        set => Now.Path = value;
    }

    /// <summary>The stored names by those of the bundles.</summary>
    public static Dictionary<string, string> mapDic => Now.Names;

    private static State Now => Statics<State>.Now;

    /// <summary>The stored name of a package file; in other lists, and where nothing is mapped, the name itself.</summary>
    public static string GetFileKey(string origin, hashCheck hc)
    {
        if (!ReferenceEquals(hc, AssetBundleManager.hashPackageAssets))
            return origin;

        if (!mapDic.TryGetValue(origin, out var mapped))
            return origin;

        Log.Info($"{origin} is stored as {mapped}");
        return mapped;
    }

    /// <summary>Reads the table, whose names are written backwards. Only the first call does something.</summary>
    public static void InitMapDic() => _ = mapDic;

    /// <summary>Has the table read anew.</summary>
    internal static void Reset() => Now.Forget();

    private static Dictionary<string, string> Read()
    {
        Log.Info("InitMapDic!!");
        var read = new Dictionary<string, string>();
        var text = BuiltIn.FindText(mapFilePath);
        if (text == null)
            return read;

        if (text == "")
        {
            Log.Error("InitMapDic Error: bytes null!!");
            return read;
        }

        try
        {
            foreach (var (name, value) in JsonSerializer.Deserialize<Dictionary<string, string>>(text) ?? [])
                read[string.Concat(name.Reverse())] = value;
            Log.Info("InitMapDic:" + JsonSerializer.Serialize(read.Values));
        }
        catch (JsonException)
        {
            Log.Error("InitMapDic Error:" + text);
        }

        return read;
    }

    private sealed class State
    {
        public string Path = "m_config";

        private readonly Lock gate = new();
        private Dictionary<string, string>? names;

        public Dictionary<string, string> Names
        {
            get
            {
                lock (gate)
                    return names ??= Read();
            }
        }

        public void Forget()
        {
            lock (gate)
                names = null;
        }
    }
}
