namespace Engine;

internal sealed class FontKind() : AssetKind(".ttf", ".ttc", ".otf")
{
    public override EngineObject? Make(AssetFile file)
    {
        try
        {
            return new Font(new FontFace(file.Path, file.Bytes));
        }
        catch (InvalidDataException error)
        {
            Log.Error(error, file.Path);
            return null;
        }
    }
}
