namespace Engine;

internal sealed class TextureKind() : AssetKind(".png", ".jpg")
{
    public override EngineObject Make(AssetFile file) => Texture.Decode(file.Bytes);
}
