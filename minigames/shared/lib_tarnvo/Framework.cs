using System.Numerics;
using BraskG;
using Engine;

namespace lib_Tarnvo;

// The framework's classes, made those of all games whose objects are scripts. Only one of these games is open at a time.
public sealed class BraskGame : BraskGame<BraskGame>;

public sealed class BraskGameEntry : BraskGameEntry<BraskGame>;

public sealed class BraskGameEntryGenFromTemplate : BraskGameEntryGenFromTemplate<BraskGame>;

public sealed class BraskGamePath : BraskGamePath<BraskGame>
{
    /// <summary>That of the open game.</summary>
    public static BraskGamePath? instance => Instance as BraskGamePath;
}

/// <summary>For scripts that build a level, and tell the game which it is.</summary>
public sealed class BraskLevel : BraskLevel<BraskGame>
{
    public BraskLevel() => levelPrefix = "level";
}

public sealed class BraskPoolMgr : BraskPoolMgr<BraskGame>;

public sealed class BraskSfxMgr : BraskSfxMgr<BraskGame>
{
    protected override bool SharesPlayers => true;
}

public sealed class BraskVfxMgr : VfxMgr<BraskGame>;

public sealed class VibrationMgr : VibrationMgr<BraskGame>;

public sealed class FpsMgr : FpsMgr<BraskGame>;

public sealed class BraskLocalizeMgr : BraskLocalizeMgr<BraskGame>;

public sealed class BraskLocalizer : BraskLocalizer<BraskGame>;

/// <summary>Reads tables for the scripts.</summary>
public sealed class ConfigMgr : ConfigMgr<BraskGame>;

/// <summary>Shows all canvases through the main camera.</summary>
public sealed class UIMgr : UIMgr<BraskGame>
{
    protected override Camera? ScreenView => WorldView;
}

/// <summary>The scripts move the cameras themselves.</summary>
public sealed class CameraMgr : CameraMgr<BraskGame>
{
    /// <summary>Where the main camera stood at first.</summary>
    [NotStored]
    public Vector3 initPos;

    /// <summary>Where it shall go.</summary>
    [NotStored]
    public Vector3 targetPos;

    protected override void OnCreate()
    {
        base.OnCreate();
        initPos = targetPos = mainCam!.Transform.Position;
    }
}
