using System.Text;

namespace Engine;

/// <summary>A file as it is: scripts, tables, settings.</summary>
public sealed class TextAsset(byte[] bytes) : EngineObject
{
    private string? text;

    public byte[] Bytes => bytes;

    public string Text => text ??= new StreamReader(new MemoryStream(bytes), Encoding.UTF8).ReadToEnd();
}

/// <summary>All files with endings that no other kind knows.</summary>
internal sealed class TextAssetKind : AssetKind
{
    /// <summary>What a text names, its reader asks for itself.</summary>
    public override List<string> FindReferences(byte[] bytes) => [];

    public override EngineObject Make(AssetFile file) => new TextAsset(file.Bytes);
}
