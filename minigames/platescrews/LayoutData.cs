using Engine;

namespace PlateScrews;

/// <summary>The file of a level. Its names are those of the fields, in this order.</summary>
public sealed class LayoutData
{
    public const int Version = 3;

    private const string LastSaveFile = "CasualGame/PlateScrews/Data/Level{0}.json";

    public int version = 1;
    public int layoutTime = 100;
    public List<LayoutGuide> layoutGuides = [];
    public List<LayoutPlate> layoutPlates = [];
    public List<LayoutSlot> layoutSlots = [];
    public List<LayoutKey> layoutKeys = [];

    /// <summary>Forgets everything but the steps of the tutorial.</summary>
    public void Clear()
    {
        layoutKeys.Clear();
        layoutSlots.Clear();
        layoutPlates.Clear();
        (version, layoutTime) = (1, 100);
    }

    /// <summary>Writes it into the folder for the player's data.</summary>
    public void Save(int level, int time)
    {
        (version, layoutTime) = (Version, time);
        var path = PathOf(level);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        SafeFile.Write(path, System.Text.Encoding.UTF8.GetBytes(Json.Write(this)));
        LogCounts("Saved");
    }

    /// <summary>Reads a level that <see cref="Save"/> has written.</summary>
    public void Load(int level)
    {
        layoutGuides.Clear();
        var path = PathOf(level);
        if (!File.Exists(path))
        {
            Log.Error("File does not exist: " + path);
            return;
        }

        var read = Json.Read<LayoutData>(File.ReadAllText(path));
        if (read == null)
            return; // and it has been reported

        (layoutGuides, layoutPlates, layoutSlots, layoutKeys) = (read.layoutGuides, read.layoutPlates, read.layoutSlots, read.layoutKeys);
        (layoutTime, version) = (read.layoutTime, read.version);
        LogCounts("Loaded");
    }

    internal static string PathOf(int level) =>
        Path.Combine(Folders.Persistent, LastSaveFile).Replace('\\', '/').Replace("{0}", $"{level}", StringComparison.Ordinal);

    private void LogCounts(string done)
    {
        Log.Info($"{done} layoutKeys count: {layoutKeys.Count}");
        Log.Info($"{done} layoutSlots count: {layoutSlots.Count}");
        Log.Info($"{done} layoutPlates count: {layoutPlates.Count}");
        Log.Info($"{done} layoutGuides count: {layoutGuides.Count}");
    }
}

/// <summary>A step of the tutorial.</summary>
public sealed class LayoutGuide
{
    /// <summary>Whether nothing else can be done meanwhile.</summary>
    public bool IsForce;
    public int SlotID;
    public string Text = "";
}

public sealed class LayoutPlate
{
    public int ID;
    public int Layer;
    public int Shape;

    /// <summary>How fast it turns at first; 0 leaves that to its template.</summary>
    public float Velocity;
    public LayoutTurn Rotation = new();
    public LayoutPoint Position = new();
    public LayoutPoint Scale = new() { x = 1, y = 1 };
}

public sealed class LayoutSlot
{
    public int ID;

    /// <summary>The plate on which it was put; -1 for the desk.</summary>
    public int PlateIndex = -1;
    public int InitState;
    public LayoutPoint Position = new();
}

public sealed class LayoutKey
{
    public int ID;
    public LayoutPoint Position = new();
}

public sealed class LayoutPoint
{
    public float x;
    public float y;
}

/// <summary>A quaternion.</summary>
public sealed class LayoutTurn
{
    public float x;
    public float y;
    public float z;
    public float w = 1;
}
