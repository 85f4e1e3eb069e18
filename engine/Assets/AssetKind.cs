using System.Text.Json;

namespace Engine;

/// <summary>
/// A kind of asset: the endings of its files, and how they are read. Each kind is a class of its own, with a constructor
/// without parameters and a name that ends in "Kind", and is known by being there: nothing lists them.
/// </summary>
internal abstract class AssetKind(params string[] endings)
{
    private static readonly Dictionary<string, AssetKind> byEnding = FindAll();
    private static readonly TextAssetKind text = new();

    /// <summary>The kind of a file, by its ending.</summary>
    public static AssetKind Of(string path) => byEnding.GetValueOrDefault(Path.GetExtension(path)) ?? text;

    /// <summary>
    /// The paths in a text (JSON with comments) that may be those of other assets, so that they can be decoded beside the
    /// frame too. Any other file has none.
    /// </summary>
    public virtual List<string> FindReferences(byte[] bytes)
    {
        var found = new List<string>();
        if (bytes.AsSpan().TrimStart(" \t\r\n"u8) is not [(byte)'{' or (byte)'[' or (byte)'/', ..]) // the reader would quote all of a mesh in its error
            return found;

        var reader = new Utf8JsonReader(bytes, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        try
        {
            while (reader.Read())
                if (reader.TokenType == JsonTokenType.String && reader.GetString() is { } text && byEnding.ContainsKey(Path.GetExtension(text)))
                    found.Add(text);
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException) // reported when the asset is made
        {
        }

        return found;
    }

    /// <summary>
    /// The slow part of loading, if there is one. It may run beside the frame, so it makes no <see cref="EngineObject"/>.
    /// </summary>
    /// <returns>What <see cref="AssetFile.Content"/> will be: the bytes, unless a kind has something better.</returns>
    public virtual object Decode(string path, byte[] bytes) => bytes;

    /// <summary>Makes the asset, on the main thread. Null, with a report, if the file is too bad.</summary>
    public abstract EngineObject? Make(AssetFile file);

    private static Dictionary<string, AssetKind> FindAll()
    {
        var found = new Dictionary<string, AssetKind>(StringComparer.OrdinalIgnoreCase);
        foreach (var name in KnownClasses.NamesIn(nameof(Engine)))
        {
            if (!name.EndsWith("Kind", StringComparison.Ordinal) // looking at every class would take a tenth of the client's start
                || typeof(AssetKind).Assembly.GetType($"{nameof(Engine)}.{name}") is not { IsAbstract: false } type || !type.IsSubclassOf(typeof(AssetKind)))
                continue;

            var kind = (AssetKind)Activator.CreateInstance(type)!;
            foreach (var ending in kind.Endings)
                found.Add(ending, kind);
        }

        return found;
    }

    private string[] Endings => endings;
}

/// <summary>An asset that is being loaded.</summary>
/// <param name="Path">As it is asked for; reports about the file begin with it.</param>
/// <param name="Content">What <see cref="AssetKind.Decode"/> made of the file.</param>
/// <param name="Share">To be called with the new asset before its own references are followed, if they may lead back to it.</param>
internal sealed record AssetFile(string Path, object Content, Action<EngineObject> Share)
{
    public byte[] Bytes => (byte[])Content;
}

/// <summary>A text file with the stored members of one class, as in <c>sealed class MaterialKind() : RecordKind&lt;Material&gt;(".material");</c></summary>
internal abstract class RecordKind<T>(params string[] endings) : AssetKind(endings) where T : EngineObject, new()
{
    public override EngineObject? Make(AssetFile file)
    {
        var reader = new StoredReader(file.Path, file.Bytes);
        var node = reader.Parse();
        if (node == null)
            return null;

        var asset = new T();
        file.Share(asset);
        node.Members.RemoveAll(static member => member.Name == "namespace");
        return (T?)new RecordFormat(typeof(T)).Read(node, asset, reader);
    }
}
