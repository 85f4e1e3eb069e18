namespace Engine;

/// <summary>How a surface is drawn: a shader by name, and its values. Shared by all that refer to it.</summary>
public sealed class Material : DataAsset
{
    public string Shader = "Sprite";
}
