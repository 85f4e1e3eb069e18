using BraskG;

namespace Bridges;

/// <summary>The main object of a bridge game, and the way to its managers.</summary>
public sealed class BraskGame : BraskGame<BraskGame>
{
    public Edition edition = new();

    protected override bool KeepsFirstHandler => true;

    internal static Edition Edition => Instance!.edition;

    internal static ProgressMgr Flow => GetMgr<ProgressMgr>()!;

    internal static ConfigMgr Config => GetMgr<ConfigMgr>()!;

    internal static SpanLevelMgr Levels => GetMgr<SpanLevelMgr>()!;

    internal static GridMgr Grid => GetMgr<GridMgr>()!;

    internal static SupportsMgr Bridge => GetMgr<SupportsMgr>()!;

    internal static SnapshotMgr Snapshots => GetMgr<SnapshotMgr>()!;

    internal static BarCreatorUIMgr Creator => GetMgr<BarCreatorUIMgr>()!;

    internal static SpanUIMgr Controls => GetMgr<SpanUIMgr>()!;

    internal static CopyMgr Copies => GetMgr<CopyMgr>()!;

    internal static CameraMgr Cameras => GetMgr<CameraMgr>()!;

    internal static void PlaySound(string name, float seconds = 1)
    {
        var sounds = GetMgr<SpanSfxMgr>();
        if (sounds != null)
            sounds.PlaySfxForAWhile(name, seconds);
    }

    internal static void ShowEffect(string name, System.Numerics.Vector3 place, float seconds = 1)
    {
        var effects = GetMgr<SpanVfxMgr>();
        if (effects != null)
            effects.PlayVfxForAWhile(name, seconds, place);
    }

    internal static void Vibrate(HapticType preset)
    {
        if (Edition.Vibrates)
            VibrationMgr.Vibrate(preset);
    }
}

/// <summary>What the games do differently. As it stands, it is the extended one; the templates of the others name the differences.</summary>
public sealed class Edition
{
    /// <summary>Whether points lie on a grid. If not, they lie where they were drawn.</summary>
    public bool HasGrid = true;

    /// <summary>Whether a lost run is the end. If not, the player builds on.</summary>
    public bool ReportsLoss = true;

    /// <summary>Whether a bridge outlives the game.</summary>
    public bool KeepsBridges;

    public bool Vibrates = true;

    /// <summary>Whether longer bars weigh more. If not, they weigh what their template says.</summary>
    public bool MassByLength = true;

    /// <summary>Whether ropes and steel come with later levels.</summary>
    public bool UnlocksKinds = true;

    /// <summary>Whether the kind that was chosen last stays chosen after a run.</summary>
    public bool KeepsKind = true;

    /// <summary>Whether a line on each bar tells its load.</summary>
    public bool ShowsLoads;

    /// <summary>Whether broken pieces of road lie about until the run is over.</summary>
    public bool KeepsBrokenRoads = true;

    /// <summary>The length from one part of a rope to the next, and how long their joints are of that.</summary>
    public float RopeStep = 5;
    public float RopeJoint = 0.9f;

    /// <summary>How far from their ends bars may run through others when they connect by themselves.</summary>
    public float ClearEnds = 0.75f;

    /// <summary>How long cars below something that moves in wait for it, as a part of its own wait.</summary>
    public float CarsWait = 1 / 3f;

    /// <summary>The shortest run before the view goes back.</summary>
    public float ShortestRun = 0.5f;
}
