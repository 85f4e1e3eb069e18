using System.ComponentModel;
using Engine;

namespace BraskG;

public static class JsonHelper
{
    public static string ToJson(object obj) => Json.Write(obj);

    /// <summary>Tells the object that it is complete, if it wants to know.</summary>
    public static T? FromJson<T>(string str)
    {
        var read = Json.Read(typeof(T), str);
        (read as ISupportInitialize)?.EndInit();
        return (T?)(read ?? default(T));
    }

    /// <summary>Reads several objects, with any of these characters between them.</summary>
    public static T[] FromJsonArr<T>(string value, char[] toSplit) =>
        [.. value.Split(toSplit, StringSplitOptions.RemoveEmptyEntries).Select(FromJson<T>).OfType<T>()];
}
