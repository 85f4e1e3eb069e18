using Engine;
using Microsoft.Data.Sqlite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02;

namespace VeskBrainTeaser.Scripts.CSharp.Data.Static;

/// <summary>Makes database files of those tables that the game reads as such. They come with it as texts; an update may have brought newer ones.</summary>
public static class Databases
{
    private const string Folder = "Release/DB/";

    private static readonly string[] names = ["global_config", "sign", "store"];

    public static string PathOf(string name) => $"{Folder}{name}.db";

    /// <param name="done">Called when all are there.</param>
    public static void Install(Action done)
    {
        var folder = ResourceLoad.GetUpdateResPath();
        var own = Array.FindAll(names, static name => !IsUpdated(name));
        foreach (var place in new[] { "Release", "Release/DB" })
            if (File.Exists(Path.Combine(folder, place))) // a server has put it where the tables' folder belongs
                File.Delete(Path.Combine(folder, place));
        var missing = own.Length;
        if (missing == 0)
            done();
        foreach (var name in own)
            ResMgr.Instance.LoadAsync<TextAsset>(name, text =>
            {
                if (text != null && !IsUpdated(name)) // an update may go on meanwhile
                    Write(Path.Combine(folder, PathOf(name)), name, text);
                if (--missing == 0)
                    done();
            });
    }

    private static bool IsUpdated(string name) =>
        File.Exists(Path.Combine(ResourceLoad.GetUpdateResPath(), PathOf(name))) && AssetBundleManager.GetLocalAssetInfo().needReleaseAsset.Exists(file => file.bundleName == PathOf(name));

    /// <summary>If the disk is full or can't be written, riddles are played without the table.</summary>
    private static void Write(string path, string name, TextAsset text)
    {
        try
        {
            DatabaseFile.Write(path, name, MyReadCSV.ReadAB(text));
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Error(error, path);
        }
    }
}
