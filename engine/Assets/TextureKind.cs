namespace Engine;

internal sealed class TextureKind() : AssetKind(".png", ".jpg", ".jpeg")
{
    public override object Decode(string path, byte[] bytes) => (PictureFile.Decode(bytes), bytes);

    public override EngineObject Make(AssetFile file)
    {
        var (picture, bytes) = ((PictureFile, byte[]))file.Content;
        return new Texture(picture, bytes);
    }
}
