using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace LevelRunner;

/// <summary>A row of the table of tracks.</summary>
public sealed class TrackRow
{
    public int m_level;

    /// <summary>Along the track, and to the side.</summary>
    public float m_z;

    public float m_x;
    public string m_thing = "";

    /// <summary>Of a man his level, of walls and gaps their length.</summary>
    public int m_value;
}

/// <summary>The way to the castle, with gaps and walls, and all that stands on it.</summary>
public sealed class Track : Component
{
    private const float Tile = 8;
    private const float Start = -20;
    private const float BehindGate = 70;
    private const float Edge = 4.3f;
    private const float WaterHeight = -0.15f; // above the meadow
    private const float WallSide = 0.7f; // a runner's middle stays that far away

    public TextAsset Table = null!;

    /// <summary>By the names of the table.</summary>
    public Dictionary<string, SceneObject> Kinds = [];

    /// <summary>One unit of the river that has taken the road away.</summary>
    public SceneObject River = null!;

    private readonly List<Thing> things = [];
    private readonly List<(float From, float To)> gaps = [];
    private readonly List<(float From, float To)> walls = [];
    private int next;

    /// <param name="road">A tile of it.</param>
    /// <returns>Where the gate is.</returns>
    public float Build(int level, SceneObject road)
    {
        var rows = CsvUtil.LoadObjects<TrackRow>(new StringReader(Table.Text), CsvUtil.CreateConfig(true, 0, 1, 0)).FindAll(row => row.m_level == level);
        foreach (var row in rows)
        {
            if (row.m_thing == "gap")
                AddGap(row.m_z, row.m_value);
            else
                Add(row);
        }

        var end = rows[^1].m_z;
        LayRoad(road, end + BehindGate);
        return end;
    }

    /// <summary>More to meet, farther on.</summary>
    public void Add(Thing thing) => things.Add(thing);

    public bool HasGround(float z)
    {
        foreach (var (from, to) in gaps)
            if (z > from && z < to)
                return false;
        return true;
    }

    /// <summary>How far to the sides the runner can go.</summary>
    public (float Left, float Right) RoomAt(float z, float x)
    {
        foreach (var (from, to) in walls)
            if (z + 1 > from && z < to)
                return x < 0 ? (-Edge, -WallSide) : (WallSide, Edge);
        return (-Edge, Edge);
    }

    /// <summary>He has come that far, and meets all that he has passed, in order.</summary>
    public void Pass(PlayerMove player)
    {
        while (next < things.Count && (things[next] == null || things[next].Transform.Position.Z - things[next].Front <= player.Z))
        {
            var thing = things[next++];
            if (thing == null || !thing.IsRunning)
                continue;

            if (thing.IsNear(player) && player.Transform.Position.Y < thing.Height)
                thing.Meet(player);
            if (player.state == PlayerState.Death)
                return;
        }
    }

    /// <summary>All foes that stand between two places.</summary>
    public void FindFoes(float from, float to, float? x, List<Enemy> found)
    {
        found.Clear();
        foreach (var thing in things)
            if (thing is Enemy enemy && enemy != null && enemy.IsRunning && !enemy.isEndEnemies && enemy.Transform.Position is var place && place.Z > from && place.Z <= to
                && (x == null || MathF.Abs(place.X - x.Value) < enemy.Reach))
                found.Add(enemy);
    }

    private void Add(TrackRow row)
    {
        var made = Scene.Create(Kinds[row.m_thing], Object);
        made.Transform.LocalPosition = new Vector3(row.m_x, 0, row.m_z);
        if (row.m_thing == "wall")
        {
            walls.Add((row.m_z, row.m_z + row.m_value));
            made.Transform.LocalScale = new Vector3(1, 1, row.m_value);
        }

        foreach (var thing in made.FindAll<Thing>())
        {
            thing.SetValue(row.m_value);
            things.Add(thing);
            if (thing is Enemy enemy)
                GameManagerLevelRunner.Instance.Screen.AddLabel(enemy);
        }
    }

    private void AddGap(float from, float length)
    {
        gaps.Add((from, from + length));
        var river = Scene.Create(River, Object).Get<WaterSurface>();
        river.Transform.LocalPosition = new Vector3(0, WaterHeight, from + (length / 2));
        river.Size.Y = length;
        river.Object.Children[0].Transform.LocalScale = new Vector3(1, 1, length);
    }

    /// <summary>Up to each gap and on behind it; the last tile before a gap is shortened.</summary>
    private void LayRoad(SceneObject road, float end)
    {
        var from = Start;
        foreach (var (gap, behind) in gaps.Append((end, end)))
        {
            for (; from < gap; from += Tile)
            {
                var length = Math.Min(Tile, gap - from);
                var tile = Scene.Create(road, Object).Transform;
                tile.LocalPosition = new Vector3(0, 0, from + (length / 2));
                tile.LocalScale = new Vector3(1, 1, length / Tile);
            }

            from = behind;
        }
    }
}
