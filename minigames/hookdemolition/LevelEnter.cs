using System.Globalization;
using Engine;
using Vesk.MiniGameBase;

namespace HookDemolition;

/// <summary>A row of the table of buildings: which one a level has, and how hard it must be pressed to break.</summary>
public readonly record struct LvellBuilderData(int builderId, int builderDifficultyId, float destroyForceRope, float destroyForceGround, float destroyForceDebris);

/// <summary>What all levels share: the camera and where it stands, the sounds, the tables. A level has the row of its number, counted from 1.</summary>
public sealed class LevelEnter : Component
{
    public Camera gameCamera = null!;

    /// <summary>Behind the hook, when its flight begins.</summary>
    public Transform moveHookCamera = null!;

    /// <summary>Before the building.</summary>
    public Transform dragCamera = null!;

    /// <summary>The same for the first levels, nearer.</summary>
    public Transform tutorialCamera = null!;

    public SoundSource CarMoveAudio = null!;
    public SoundSource HookDownAudio = null!;
    public SoundSource RopeMoveAudio = null!;
    public SoundSource BuildBreakAudio = null!;
    public SoundSource CrashAudio = null!;
    public SoundSource CheerAudio = null!;
    public SoundSource HornAudio = null!;

    public TextAsset ropeLengthConfig = null!;
    public TextAsset levelBuilderConfig = null!;

    [NotStored] public LevelBehaviour levelBehaviour = null!;

    internal LvellBuilderData GetBuilding(int level)
    {
        var cells = RowOf(levelBuilderConfig, level, count: 6);
        return new LvellBuilderData((int)cells[1], (int)cells[2], cells[3], cells[4], cells[5]);
    }

    internal float GetRopeLength(int level) => RowOf(ropeLengthConfig, level, count: 2)[1];

    /// <summary>The first line names the columns, of which only the first ones count.</summary>
    private static float[] RowOf(TextAsset table, int level, int count)
    {
        var row = table.Text.Split('\n', StringSplitOptions.RemoveEmptyEntries).OfLevel(level, Assets.PathOf(table), first: 0);
        return [.. row.Split(',').Take(count).Select(static cell => float.Parse(cell, CultureInfo.InvariantCulture))];
    }
}

/// <summary>Buildings, named "Level_Build" with their number and variant, as in "Level_Build3_2".</summary>
public sealed class Levels : Component
{
    public List<SceneObject> allLevel = [];
}

/// <summary>The car, the hook and the rope, in this order.</summary>
public sealed class Templates : Component
{
    public List<SceneObject> templateList = [];
}
