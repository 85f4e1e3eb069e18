using System.Globalization;
using System.Text;
using Engine;

namespace War.Common;

/// <summary>The settings of this build, from the built-in table "bconfig"; some of its entries are scripts.</summary>
public class ResKey : DataAsset
{
    public List<KeyValuePair> keys = [];

    private readonly Dictionary<string, string> texts = [];

    /// <summary>Null if there is no such table.</summary>
    public static ResKey? Instance
    {
        get
        {
            if (Now.Instance == null)
                Now.Instance = BuiltIn.Find<ResKey>("bconfig");
            return Now.Instance;
        }
    }

    /// <summary>An entry as text, or null if there is none.</summary>
    public string? Get(string key)
    {
        lock (texts)
        {
            if (!texts.TryGetValue(key, out var text) && GetBytes(key) is { } bytes)
                texts[key] = text = Encoding.UTF8.GetString(bytes);
            return text;
        }
    }

    public byte[]? GetBytes(string key) => keys.Find(entry => entry.key == key)?.value;

    public bool GetB(string key) => Get(key) == "1";

    /// <summary>An entry as whole number; 0 if it is missing or none.</summary>
    public int GetInt(string key) => int.TryParse(Get(key), CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Turns over the bits of every so many-th byte, in place: done twice, it gives the bytes back.</summary>
    /// <param name="offset">From one such byte to the next; below 1, nothing happens.</param>
    /// <returns>The same bytes, for scripts: nothing can write to theirs.</returns>
    public static byte[] CalContent(byte[] content, int len, int offset)
    {
        for (var i = 0L; offset >= 1 && i < len; i += offset)
            content[i] = (byte)~content[i];
        return content;
    }

    public class KeyValuePair
    {
        public string key = "";
        public byte[] value = [];

        /// <summary>The value as people write it.</summary>
        [Stored]
        private string Text
        {
            get => Encoding.UTF8.GetString(value);
            set => this.value = Encoding.UTF8.GetBytes(value);
        }
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public ResKey? Instance; }
}
