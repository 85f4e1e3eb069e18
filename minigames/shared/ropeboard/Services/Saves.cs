using System.Text;
using Engine;
using Vesk.MiniGameBase;

namespace RopeBoard;

/// <summary>A small record that is kept on this device, in a file named after its class.</summary>
public abstract class Serializable<T> where T : Serializable<T>, new()
{
    /// <summary>Read when it is first needed.</summary>
    public static T instance => Statics<Kept>.Now.Record ??= FileManager.Open<T>();

    public void Save() => FileManager.Save((T)this);

    [OutlivesGame]
    private sealed class Kept
    {
        public T? Record;
    }
}

public static class FileManager
{
    private const string Extension = ".quarn";

    /// <returns>A new record if there is none, or one that can't be read.</returns>
    public static T Open<T>() where T : class, new()
    {
        var path = PathOf<T>();
        T? record;
        try
        {
            record = File.Exists(path) ? Json.Read<T>(File.ReadAllText(path)) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) // it may be in use, or somebody else's
        {
            Log.Error(error, path);
            return new T();
        }

        Log.Info($"Opened Path: {path}");
        if (record != null)
            return record;

        record = new T();
        Save(record);
        return record;
    }

    public static void Save<T>(T record) where T : class
    {
        try
        {
            SafeFile.Write(PathOf<T>(), Encoding.UTF8.GetBytes(Json.Write(record)));
            Log.Info($"Saved Path: {PathOf<T>()}");
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) // the disk may be full
        {
            Log.Error(error, PathOf<T>());
        }
    }

    private static string PathOf<T>() => Path.Combine(Folders.Persistent, $"({typeof(T).Name}){Extension}");
}
