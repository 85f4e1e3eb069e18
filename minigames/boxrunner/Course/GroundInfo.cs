using System.Numerics;
using Engine;

namespace BoxRunner;

/// <summary>Lays the course of a level: its sections one after the other, then the strips of the end and the last step.</summary>
public sealed class GroundInfo : Component
{
    private const float EntranceLength = 30;
    private const float StripLength = 7;
    private const float BrickHeight = DimianItem.Height;
    private const int LevelsOfSea = 3;
    private const float LookAhead = 4;
    private const float HalfWidth = 3.5f; // of what is seen beside bridges

    /// <summary>The plans of the sections.</summary>
    public TextAsset sections = null!;

    public CellTemplates cells = new();

    /// <summary>One for each world.</summary>
    public List<Color> colorList = [];

    /// <summary>Where the seas are. A few levels lie in each, then in the first again.</summary>
    public List<string> seas = [];

    /// <summary>What swims beside the course.</summary>
    public List<SceneObject> toys = [];

    /// <summary>The way to the strips, and the last step.</summary>
    public List<SceneObject> endEntrance = [];

    /// <summary>The sections of this level.</summary>
    public Stack<MapItem> tempMaps { get; } = [];

    public float offX { get; private set; }

    public float offZ { get; private set; }

    public int stageHeight { get; private set; }

    public int multiCount { get; private set; }

    /// <summary>That of the level, the only one that is loaded.</summary>
    internal Sea Sea { get; set; } = null!;

    private Dictionary<string, SectionPlan>? plans;
    private SceneObject? laidSea;

    public static GroundInfo instance => Scene.Get<GroundInfo>();

    public void Init(LevelInfo level)
    {
        while (tempMaps.TryPop(out var old))
            old.Object.DestroyNow();

        (offX, offZ) = (0, 0);
        (multiCount, stageHeight) = (level.multiCount, level.stageHeight);
        plans ??= SectionPlan.Read(sections);
        foreach (var cell in level.mapStrs)
            if (plans.TryGetValue(cell.Name, out var plan))
                Place(cell.isRot ? plan.Mirror() : plan, colorList[(level.groundColor + tempMaps.Count) % colorList.Count]);

        LaySea();
        endEntrance[0].Active = true;
        endEntrance[0].Transform.Position = new Vector3(offX, 0, offZ);
        offZ += EntranceLength;
        for (var i = 0; i < multiCount; i++)
            PlaceStrip(i);
        PlaceExit();
    }

    public string SeaOf(int level) => seas[Math.Max(level - 1, 0) / LevelsOfSea % seas.Count];

    /// <summary>Whoever brings bricks along finds a longer end.</summary>
    public void FreshEndEntrance(int addNum)
    {
        var height = stageHeight + addNum;
        stageHeight = height % 5;
        for (var i = 0; i < height / 5; i++)
            PlaceStrip(multiCount++);
        PlaceExit();
        ScenesInfo.instance.stageHeight = stageHeight;
    }

    /// <summary>What one has to see of the course while the runner is there: the section with its bricks, or a piece of the way over the water.</summary>
    public (Vector3 Near, Vector3 Far) PieceAt(Vector3 runner)
    {
        var section = BricksAt(runner.Z) is var here && here != null ? here : BricksAt(runner.Z + LookAhead);
        var (near, far) = section != null
            ? (section.Corner, section.Corner + new Vector3(section.Width, 0, section.h))
            : (runner - new Vector3(HalfWidth, 0, 2), runner + new Vector3(HalfWidth, 0, 13));
        return (near with { Z = MathF.Min(near.Z, runner.Z - 1) }, far);
    }

    public bool HasBricks(float z) => BricksAt(z) != null;

    /// <summary>Neither there nor soon after.</summary>
    public bool IsFarFromBricks(float z) => !HasBricks(z) && !HasBricks(z + LookAhead);

    private MapItem? BricksAt(float z) => SectionAt(z) is var section && section != null && section.dimianPoss.Count > 0 ? section : null;

    private MapItem? SectionAt(float z)
    {
        foreach (var section in tempMaps)
            if (z >= section.Transform.Position.Z - 0.5f)
                return z < section.End ? section : null;
        return null;
    }

    private void Place(SectionPlan plan, Color wallColor)
    {
        var section = Scene.Create(plan.Name, Object).Add<MapItem>();
        section.Transform.Position = new Vector3(offX, 0, offZ);
        section.Build(plan, cells, wallColor);
        section.InitDiMian();
        if (section.PlayerStartPos is { } start)
            PlayerControl.instance.PlaceAt(section.Transform.Position + start);
        PlaceToys(section);
        offZ += section.h;
        offX += section.offX;
        tempMaps.Push(section);
    }

    /// <summary>
    /// Bridges leave room on the water beside them. The toys lie on the outer side, or they would be below the score while the
    /// runner is among the bricks before it.
    /// </summary>
    private void PlaceToys(MapItem section)
    {
        if (section.cubeHoleNews.Count == 0 || toys.Count == 0)
            return;

        var aside = tempMaps.TryPeek(out var before) ? offX - before.Corner.X - (before.Width / 2) : 0;
        var side = MathF.Abs(aside) < 1 ? tempMaps.Count % 2 : aside > 0 ? 0 : 1;
        for (var z = 1; z < section.h; z += 4)
        {
            var number = (2 * (tempMaps.Count + (z / 4))) + side;
            PlaceBeside(toys[number % toys.Count], section.Object, new Vector3(0, 0, z), 3, number).LocalAngles = new Vector3(0, number * 70, 0);
        }
    }

    private void LaySea()
    {
        if (laidSea != null)
            laidSea.DestroyNow();
        laidSea = Scene.Create(Sea.Object, Object);
        foreach (var section in tempMaps)
            if (section.cubeHoleNews.Count > 0)
                PlaceIslets(section.Transform.Position, section.h);
        PlaceIslets(new Vector3(offX, 0, offZ), EntranceLength);
    }

    /// <summary>They lie farther out than the toys, and between them.</summary>
    private void PlaceIslets(Vector3 start, float length)
    {
        for (var z = 3; z < length - 1; z += 8)
        {
            var number = (int)start.Z + (z / 8);
            PlaceBeside(Sea.islet, laidSea!, start + new Vector3(0, 0, z), 4.4f, number).LocalAngles = new Vector3(0, ((number % 3) - 1) * 30, 0);
        }
    }

    /// <summary>On the right or on the left, as its number has it.</summary>
    private static Transform PlaceBeside(SceneObject thing, SceneObject parent, Vector3 place, float distance, int number)
    {
        var placed = Scene.Create(thing, parent).Transform;
        placed.LocalPosition += place + new Vector3((number % 2 == 0 ? 1 : -1) * (distance + (number * 0.7f % 1)), 0, 0);
        return placed;
    }

    private void PlaceStrip(int index)
    {
        LineStraightPool.instance.CreateItem(0, Object, offX, 0, offZ, index);
        offZ += StripLength;
    }

    private void PlaceExit()
    {
        endEntrance[1].Active = true;
        endEntrance[1].Transform.Position = new Vector3(offX, stageHeight * BrickHeight, offZ);
    }
}

/// <summary>What lies around the course: the bottom, and what stands behind the start.</summary>
public sealed class Sea : Component
{
    /// <summary>Swims beside bridges.</summary>
    public SceneObject islet = null!;
}

/// <summary>Knows which level is played.</summary>
public sealed class ScenesInfo : Component
{
    private const int FirstRepeated = 31; // beyond the last level, the names go on from here

    public LevelInfoConfig levelInfoConfig = null!;

    public static ScenesInfo instance => Scene.Get<ScenesInfo>();

    public LevelInfo? levelInfo { get; private set; }

    public string lv_id_Name { get; private set; } = "Lv_";

    public int groundColorId { get; private set; }

    /// <summary>How many bricks high the last step is.</summary>
    public int stageHeight { get; internal set; }

    public void Init()
    {
        var (level, last) = (AppData.Instance.lv_Id, AppData.Instance.maxLv);
        lv_id_Name = $"Lv_{(level > last ? ((level - FirstRepeated) % (last - FirstRepeated + 1)) + FirstRepeated : level)}";
        Log.Info("关卡..." + lv_id_Name);
        levelInfo = levelInfoConfig.GetInfo(level);
        if (levelInfo == null)
            return;

        (groundColorId, stageHeight) = (levelInfo.groundColor, levelInfo.stageHeight);
        GroundInfo.instance.Init(levelInfo);
    }
}
