using System.Reflection;
using System.Text;
using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;

/// <summary>Something of which the framework keeps one.</summary>
public interface IData
{
    void Init();
}

/// <summary>A record that is kept on the disk: all its public fields.</summary>
public abstract class ISerializableData : IData
{
    public int _dataVersion;

    /// <summary>To be set after a change; it is saved at the end of the frame.</summary>
    public bool IsDataDirty { get; set; }

    public string filePath => Path.Combine(ResourceLoad.GetLocalDataPath(), GetType().Namespace ?? "", $"{GetType().Name}_{GetFileMark()}.local");

    public virtual void Init()
    {
    }

    /// <summary>Records of another version are ignored.</summary>
    public virtual int GetDataVersion() => 20210715;

    /// <summary>Tells apart several records of one class.</summary>
    public virtual string GetFileMark() => "";

    public void Serialize()
    {
        _dataVersion = GetDataVersion();
        try
        {
            ResourceLoad.SaveFile(Encoding.UTF8.GetBytes(Json.Write(this)), filePath);
            IsDataDirty = false;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Serialize fail:{filePath} exception:{error.Message}");
            IsDataDirty = true; // also if nobody has said so
        }

        OnSerializeResult(!IsDataDirty);
    }

    public void Deserialize() => OnDeserializeResult(Read());

    protected virtual void OnSerializeResult(bool isSuccess)
    {
    }

    protected virtual void OnDeserializeResult(bool isSuccess)
    {
    }

    private bool Read()
    {
        try
        {
            if (!File.Exists(filePath))
                return false;

            if (Json.Read(GetType(), File.ReadAllText(filePath)) is not ISerializableData kept || kept._dataVersion != GetDataVersion())
                return false;

            foreach (var field in GetType().GetFields(BindingFlags.Public | BindingFlags.Instance))
                field.SetValue(this, field.GetValue(kept));
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            Log.Error($"Serialize fail:{filePath} exception: {error.Message}");
            return false;
        }
    }
}

/// <summary>Keeps one record of each class, and saves those that have changed.</summary>
public static class DataPool
{
    private static Dictionary<string, IData> All => Statics<State>.Now.All;

    public static T Get<T>() where T : IData, new()
    {
        if (All.TryGetValue(typeof(T).Name, out var known))
            return (T)known;

        var made = new T();
        made.Init();
        All[typeof(T).Name] = made;
        (made as ISerializableData)?.Deserialize();
        return made;
    }

    public static void CheckSerialize()
    {
        foreach (var record in All.Values)
            if (record is ISerializableData { IsDataDirty: true } changed)
                changed.Serialize();
    }

    public static void Clear() => All.Clear();

    [OutlivesGame]
    private sealed class State
    {
        public readonly Dictionary<string, IData> All = [];
    }
}
