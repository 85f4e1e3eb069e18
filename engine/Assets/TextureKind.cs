namespace Engine;

internal sealed class TextureKind() : AssetKind(".png", ".jpg", ".jpeg")
{
    public override object Decode(string path, byte[] bytes) => PictureFile.Decode(bytes);

    public override EngineObject Make(AssetFile file)
    {
        var picture = (PictureFile)file.Content;
        return new Texture(picture.Width, picture.Height, picture.Pixels);
    }
}
