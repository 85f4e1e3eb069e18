namespace Engine;

/// <summary>What the "engine.json" of the content says of layers.</summary>
internal sealed class ContentSettings
{
    private static readonly ContentSettings none = new();
    private static ContentSettings current = none;
    private static string? folder; // whose settings they are

    /// <summary>From back to front.</summary>
    public List<string> SortingLayers = [];

    /// <summary>The names of some of the 32 layers, by their numbers.</summary>
    public Dictionary<int, string> Layers = [];

    /// <summary>Those of the present content: another object whenever the content has changed.</summary>
    public static ContentSettings Current
    {
        get
        {
            if (folder != Assets.Folder)
            {
                folder = Assets.Folder;
                current = Read(Path.Combine(folder, "engine.json"));
            }

            return current;
        }
    }

    private static ContentSettings Read(string file) =>
        File.Exists(file) ? Json.Read<ContentSettings>(File.ReadAllText(file)) ?? none : none;
}
