namespace Engine;

/// <summary>Sprites that code asks for by name.</summary>
public sealed class SpriteAtlas : DataAsset
{
    public List<Sprite> Sprites = [];

    /// <summary>The sprite whose file has that name, without folder and ending, or null.</summary>
    public Sprite? Find(string name) => Sprites.Find(sprite => Assets.NameOf(sprite) == name);
}

internal sealed class SpriteAtlasKind() : RecordKind<SpriteAtlas>(".atlas");
