using System.Numerics;
using BraskG.Pool;
using Engine;
using Scripting;
using Vesk.MiniGameBase;

namespace lib_Tarnvo;

public sealed class SerializedObjValue
{
    public string key = "";
    public EngineObject? value;
}

public sealed class SerializedValue
{
    public string key = "";
    public string jsonStr = "";
}

/// <summary>
/// The values that a template gives an object's script: references, and all others as text. The script lists in its
/// "_DefineList" what it knows: <c>{ { name = "speed", type = Client.System.Single } }</c>
/// </summary>
[Needs(typeof(LuaNode))]
public sealed class LuaData : Component
{
    private const string DefineList = "_DefineList";

    public LuaNode? luaNode;
    public List<SerializedObjValue> SerializedObjValues = [];
    public List<SerializedValue> SerializedValues = [];

    /// <summary>The table that got the values last.</summary>
    [NotStored]
    public ScriptTable? luaInstance;

    /// <summary>What the script knows, and of which type it is.</summary>
    [NotStored]
    public Dictionary<string, Type>? infoDict;

    /// <summary>The wrapper in which each type becomes JSON. Classes are added when they are first met.</summary>
    public static Dictionary<Type, Type> wrapTypeDict => Statics<Wrappers>.Now.Known;

    /// <summary>Gives a table all values that it lists.</summary>
    public void InitLua(ScriptTable instance)
    {
        luaInstance = instance;
        var listed = instance.Find<ScriptTable>(DefineList);
        if (listed == null)
        {
            Log.Info("_DefineList null");
            return;
        }

        infoDict = [];
        foreach (var (_, value) in listed.Pairs<object, object>().Where(static pair => pair.Key is long).OrderBy(static pair => (long)pair.Key)) // there may be gaps
            if (value is ScriptTable entry && entry.Find<string>("name") is { } name && entry.Find<Type>("type") is { } type)
                infoDict[name] = type;

        foreach (var entry in SerializedObjValues)
            if (infoDict.ContainsKey(entry.key) && entry.value != null)
                instance.Set(entry.key, entry.value);
        foreach (var entry in SerializedValues)
            if (infoDict.TryGetValue(entry.key, out var type))
                instance.Set(entry.key, JsonToValue(entry.jsonStr, type));
    }

    /// <summary>Gives the table the values of one key again.</summary>
    public void SyncToLua(string key)
    {
        if (infoDict == null || luaInstance == null)
            return;

        foreach (var entry in SerializedObjValues)
            if (entry.key == key)
                luaInstance.Set(key, entry.value);
        foreach (var entry in SerializedValues)
            if (entry.key == key)
                luaInstance.Set(key, JsonToValue(entry.jsonStr, infoDict[key]));
    }

    /// <summary>Leaves one text for each key, the last.</summary>
    public void SerializedValuesRemoveSameKey()
    {
        if (SerializedValues == null)
            return;

        var last = DictionaryPool<BraskGame, string, SerializedValue>.New();
        foreach (var entry in SerializedValues)
        {
            last.Remove(entry.key);
            last.Add(entry.key, entry);
        }

        SerializedValues = [.. last.Values];
        DictionaryPool<BraskGame, string, SerializedValue>.Free(last);
    }

    public static object? JsonToValue(string text, Type type)
    {
        if (!wrapTypeDict.TryGetValue(type, out var wrapper))
        {
            if (type.IsValueType)
            {
                Log.Error($"msut register {type.FullName} in wrapTypeDict, because it is value type!");
                return null;
            }

            wrapTypeDict[type] = wrapper = typeof(ObjWrap<>).MakeGenericType(type);
        }

        if (ValueText.Read(text, type) is { } plain)
            return plain;
        if (Json.Read(wrapper, text) is IObjWrap wrap)
            return wrap.GetObj();

        var error = new FormatException("The text is neither plain nor JSON.");
        Log.Error($"{error.Message} : {type} : {text}");
        throw error;
    }

    public static string ValueToJson(object value)
    {
        if (ValueText.Write(value) is { } plain)
            return plain;

        var wrap = (IObjWrap)Activator.CreateInstance(typeof(ObjWrap<>).MakeGenericType(value.GetType()))!;
        wrap.SetObj(value);
        return Json.Write(wrap);
    }

    public static bool V2ConvertFromString(string text, out Vector2 value) => Convert(text, out value);

    public static bool V3ConvertFromString(string text, out Vector3 value) => Convert(text, out value);

    public static bool V4ConvertFromString(string text, out Vector4 value) => Convert(text, out value);

    public static bool V2IntConvertFromString(string text, out Vector2Int value) => Convert(text, out value);

    public static bool V3IntConvertFromString(string text, out Vector3Int value) => Convert(text, out value);

    public static bool ColorConvertFromString(string text, out Color value) => Convert(text, out value);

    public static bool Color32ConvertFromString(string text, out Color32 value) => Convert(text, out value);

    protected override void OnCreate()
    {
        if (luaNode == null)
            luaNode = Get<LuaNode>();
    }

    /// <summary>The table mostly knows the object: they would keep each other for ever.</summary>
    protected override void OnDestroy() => luaInstance = null;

    private static bool Convert<T>(string text, out T value) where T : struct
    {
        var read = ValueText.Read(text, typeof(T));
        value = (T?)read ?? default;
        return read != null;
    }

    [OutlivesGame]
    private sealed class Wrappers
    {
        private static readonly Type[] first =
        [
            typeof(int), typeof(long), typeof(float), typeof(double), typeof(bool), typeof(string),
            typeof(Vector2), typeof(Vector3), typeof(Vector2Int), typeof(Vector3Int), typeof(Color), typeof(Color32), typeof(Vector4), typeof(Rect), typeof(Box),
            typeof(Gradient), typeof(List<int>), typeof(List<string>), typeof(List<Vector3>), typeof(List<Color>),
        ];

        public readonly Dictionary<Type, Type> Known = first.ToDictionary(type => type, type => typeof(ObjWrap<>).MakeGenericType(type));
    }
}

/// <summary>Reads files for scripts.</summary>
public static class LuaDataLoader
{
    /// <summary>There are no scripts but those of the host.</summary>
    public static byte[]? CustomLoader(string path) => null;

    /// <returns>Null if there is no such file, or it can't be read.</returns>
    public static byte[]? SafeReadAllBytes(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllBytes(path) : null;
        }
        catch (Exception error)
        {
            Log.Error($"SafeReadAllBytes failed! path = {path} with err = {error.Message}");
            return null;
        }
    }
}
