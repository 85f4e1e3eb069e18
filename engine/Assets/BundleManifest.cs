namespace Engine;

/// <summary>Tells of all bundles what they are and which others must be open with them. It lies in a bundle of its own.</summary>
public sealed class BundleManifest : DataAsset
{
    public Dictionary<string, BundleFacts> Bundles = [];

    /// <summary>The bundles that stand for another one, as in "cards.hd" for "cards".</summary>
    public List<string> Variants => [.. Bundles.Where(static bundle => bundle.Value.IsVariant).Select(static bundle => bundle.Key)];

    /// <summary>128 bits as 32 hexadecimal digits, or "" for a bundle that isn't known.</summary>
    public string HashOf(string bundle) => Bundles.GetValueOrDefault(bundle)?.Hash ?? "";

    /// <summary>The bundles to whose assets those of this one refer.</summary>
    public List<string> DirectDependencies(string bundle) => Bundles.GetValueOrDefault(bundle)?.Dependencies ?? [];

    /// <summary>As above, with the dependencies of those and so on, each once and never the bundle itself.</summary>
    public List<string> Dependencies(string bundle)
    {
        var found = new List<string>(DirectDependencies(bundle));
        for (var i = 0; i < found.Count; i++)
            found.AddRange(DirectDependencies(found[i]).Where(next => !found.Contains(next)));
        found.Remove(bundle);
        return found;
    }
}

public sealed class BundleFacts
{
    public string Hash = "";
    public List<string> Dependencies = [];
    public bool IsVariant;
}

internal sealed class ManifestKind() : RecordKind<BundleManifest>(".manifest")
{
    /// <summary>It only names bundles: whoever loads it doesn't need their assets.</summary>
    public override List<string> FindReferences(byte[] bytes) => [];
}
