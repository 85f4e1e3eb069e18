namespace Engine;

/// <summary>
/// Layers of the picture, by name: all of one is drawn before anything of the next. The content's "engine.json" lists
/// them, from back to front, under "SortingLayers".
/// </summary>
public static class SortingLayers
{
    public const string Default = "Default";

    internal const int Most = 64;

    private static readonly List<string> names = [];
    private static ContentSettings? settings; // those that listed them

    /// <summary>From back to front.</summary>
    public static ListView<string> Names
    {
        get
        {
            if (settings != ContentSettings.Current)
                Read();
            return new ListView<string>(names);
        }
    }

    /// <summary>The place of a layer; -1 if nobody has named it.</summary>
    public static int Find(string name)
    {
        _ = Names;
        return names.IndexOf(name);
    }

    /// <summary>Like the above, but of an unknown layer it reports that and gives the default one.</summary>
    internal static int Get(string name)
    {
        var place = Find(name);
        if (place >= 0)
            return place;

        Log.Error($"There is no sorting layer \"{name}\".");
        return Find(Default);
    }

    private static void Read()
    {
        settings = ContentSettings.Current;
        names.Clear();
        names.AddRange(settings.SortingLayers);
        if (!names.Contains(Default))
            names.Insert(0, Default);
    }
}
