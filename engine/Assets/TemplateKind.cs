namespace Engine;

internal sealed class TemplateKind() : AssetKind(".template", ".scene")
{
    public override EngineObject Make(AssetFile file)
    {
        var reader = new TemplateReader(file.Path, file.Bytes);
        var template = reader.Build();
        file.Share(template);
        reader.Fill();
        return template;
    }
}
