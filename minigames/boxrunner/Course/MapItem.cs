using System.Numerics;
using Engine;

namespace BoxRunner;

/// <summary>A section of the course, built cell by cell.</summary>
public sealed class MapItem : Component
{
    private int entry; // the column by which one comes in

    /// <summary>How long it is.</summary>
    public int h { get; private set; }

    /// <summary>How far to the right the next one begins.</summary>
    public int offX { get; private set; }

    /// <summary>Where bricks lie.</summary>
    public List<Vector3> dimianPoss { get; } = [];

    public List<CubeHoleNEW> cubeHoleNews { get; } = [];

    public Vector3? PlayerStartPos { get; private set; }

    public float Width { get; private set; }

    /// <summary>Its near corner on the left.</summary>
    public Vector3 Corner => Transform.Position - new Vector3(entry + 0.5f, 0, 0.5f);

    /// <summary>Its far edge.</summary>
    public float End => Transform.Position.Z + h - 0.5f;

    public void InitDiMian()
    {
        foreach (var place in dimianPoss)
            DimianPool.instance.CreateItem(0, Object, place.X, place.Y, place.Z);
    }

    internal void Build(SectionPlan plan, CellTemplates cells, Color wallColor)
    {
        (h, offX) = (plan.Lines.Length, plan.Out - plan.In);
        (Width, entry) = (plan.Lines[0].Length, plan.In);
        var walls = Scene.Create("Walls", Object);
        var teleporters = new List<CubeTeleport>();
        for (var z = 0; z < h; z++)
        {
            for (var x = 0; x < plan.Lines[z].Length; x++)
            {
                var place = new Vector3(x - plan.In, 0, z);
                var sign = plan.Lines[z][x];
                if (sign == SectionPlan.Wall)
                {
                    if (plan.IsBesideWay(x, z))
                        Put(cells.wall, place, walls);
                    continue;
                }

                if (sign != SectionPlan.Gap)
                    Put(cells.floor, place);
                if (SectionPlan.Corners.IndexOf(sign) is var corner and >= 0)
                    PutCorner(cells.corner, place, walls, corner);
                else
                    Fill(sign, place, cells, teleporters);
                CloseEdges(plan, x, z, cells);
            }
        }

        walls.Add<Dyed>().Set("paint", wallColor);
        for (var i = 0; i + 1 < teleporters.Count; i += 2)
            Join(teleporters[i], teleporters[i + 1], cells.teleporterColors[i / 2 % cells.teleporterColors.Count]);
    }

    private static void Join(CubeTeleport one, CubeTeleport other, Color color)
    {
        (one.target, other.target) = (other.Transform.LocalPosition, one.Transform.LocalPosition);
        one.Get<Dyed>().Set("paint", color);
        other.Get<Dyed>().Set("paint", color);
    }

    private void Fill(char sign, Vector3 place, CellTemplates cells, List<CubeTeleport> teleporters)
    {
        switch (sign)
        {
            case SectionPlan.Tile:
                dimianPoss.Add(place);
                break;
            case SectionPlan.Floor:
                Put(cells.safe, place);
                break;
            case SectionPlan.Gap:
                cubeHoleNews.Add(Put(cells.gap, place).Get<CubeHoleNEW>());
                break;
            case SectionPlan.Danger:
                Put(cells.danger, place);
                break;
            case SectionPlan.Pad:
                Put(cells.pad, place);
                break;
            case SectionPlan.Stop:
                Put(cells.stop, place);
                break;
            case SectionPlan.Teleporter:
                teleporters.Add(Put(cells.teleporter, place).Get<CubeTeleport>());
                break;
            case SectionPlan.Start:
                PlayerStartPos = place;
                break;
            default:
                var arrow = Put(cells.arrow, place).Get<CubeArrow>();
                arrow.dir = SectionPlan.Arrows.IndexOf(sign);
                arrow.Transform.LocalAngles = new Vector3(0, PlayerControl.AngleOf(arrow.dir), 0);
                break;
        }
    }

    private void PutCorner(SceneObject template, Vector3 place, SceneObject walls, int kind)
    {
        var corner = Put(template, place, walls);
        corner.Get<CubeCorner>().dir = kind;
        corner.Transform.LocalAngles = new Vector3(0, kind switch { 0 => 0, 1 => -90, 2 => 90, _ => 180 }, 0);
    }

    /// <summary>Nobody slides off the course, except where the next section begins.</summary>
    private void CloseEdges(SectionPlan plan, int x, int z, CellTemplates cells)
    {
        for (var i = 0; i < PlayerControl.direction.Length; i++)
        {
            var way = PlayerControl.direction[i];
            var (nextX, nextZ) = (x + (int)way.X, z + (int)way.Z);
            var isInside = nextZ >= 0 && nextZ < h && nextX >= 0 && nextX < plan.Lines[nextZ].Length;
            var isOpening = (nextZ == h && x == plan.Out) || (nextZ < 0 && x == plan.In && plan.Lines[z][x] != SectionPlan.Start);
            if (isInside || isOpening)
                continue;

            var edge = Put(cells.edge, new Vector3(x - plan.In, 0, z) + (way * 0.55f));
            edge.Transform.LocalAngles = new Vector3(0, PlayerControl.AngleOf(i), 0);
        }
    }

    private SceneObject Put(SceneObject template, Vector3 place, SceneObject? parent = null)
    {
        var made = Scene.Create(template, parent != null ? parent : Object);
        made.Transform.LocalPosition = place;
        return made;
    }
}

/// <summary>What sections are built of.</summary>
public sealed class CellTemplates
{
    public SceneObject floor = null!;
    public SceneObject wall = null!;

    /// <summary>Keeps the runner from sliding off.</summary>
    public SceneObject edge = null!;

    /// <summary>Where the runner returns to if he has no bricks for the gaps behind it.</summary>
    public SceneObject safe = null!;

    public SceneObject gap = null!;
    public SceneObject danger = null!;
    public SceneObject stop = null!;
    public SceneObject arrow = null!;
    public SceneObject corner = null!;
    public SceneObject teleporter = null!;

    /// <summary>One for each pair of a section.</summary>
    public List<Color> teleporterColors = [Color.White];

    /// <summary>Throws him back, so that one cell before it stays free.</summary>
    public SceneObject pad = null!;
}
