namespace Engine;

/// <summary>A record of any class that derives from <see cref="DataAsset"/>; the file names it.</summary>
internal sealed class DataKind() : AssetKind(".data")
{
    public override EngineObject? Make(AssetFile file)
    {
        var reader = new StoredReader(file.Path, file.Bytes);
        var node = reader.Parse();
        var name = node?.Find("type");
        var type = node == null || name == null ? null : reader.FindType(name.Text, name, typeof(DataAsset));
        if (type == null)
            return null;

        var asset = (DataAsset)Activator.CreateInstance(type)!;
        file.Share(asset);
        node!.Members.RemoveAll(static member => member.Name is "type" or "namespace");
        return (DataAsset?)new RecordFormat(type).Read(node, asset, reader);
    }
}
