using System.Globalization;
using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>
/// Lays the course of a level on the desk, out of words: "flat14" is 14 long; "logs5x3" three pencils, 0.5 thick; "up7x4" four
/// steps of 0.7; "down14" a drop of 1.4; "ditch22" 2.2 wide and 1 deep; "gap18" 1.8 wide and deadly; "bar24" a bar 2.4 above
/// the ground; "wall40" a heap of erasers on 4.
/// </summary>
public sealed class Course : Component
{
    private const float Start = -10;
    private const float Runout = 30;
    private const float Width = 8.4f;
    private const float Middle = -2.2f; // between both lanes, of which the player's is at 0
    private const float Thickness = 12;
    private const float StepLength = 2;
    private const float LogDistance = 2.4f;
    private const float BarRoom = 3;
    private const float PageLength = 4;
    private const float ShelfLength = 9.6f;

    public string Pieces = "";

    /// <summary>Squared paper, four long; its surface is at the height of its origin.</summary>
    public SceneObject Page = null!;

    /// <summary>Half a unit thick, and stands on its origin.</summary>
    public SceneObject Log = null!;
    public SceneObject Barrier = null!;

    /// <summary>Bricks that carts knock over, one heap in each lane.</summary>
    public SceneObject Wall = null!;
    public SceneObject Finish = null!;

    /// <summary>Lies under everything, at <see cref="Lowest"/>.</summary>
    public Transform Under = null!;

    /// <summary>Books that stand in a row behind the course.</summary>
    public SceneObject Shelf = null!;

    private readonly List<(float Start, float End, float Height)> floors = [];
    private float z = Start;
    private float height;

    /// <summary>The finish is that far along z.</summary>
    public float End { get; private set; }

    /// <summary>Below this, a cart has fallen off.</summary>
    public float Lowest { get; private set; }

    /// <summary>How high the ground is there, or behind the gap that is there.</summary>
    public float HeightAt(float place) => floors.Find(floor => floor.End > place).Height;

    /// <summary>How high the ground is there, if there is any.</summary>
    public float? FloorAt(float place)
    {
        foreach (var (start, end, floor) in floors)
        {
            if (place < end)
                return place < start ? null : floor;
        }

        return null;
    }

    protected override void OnCreate()
    {
        Lay(-Start);
        foreach (var word in Pieces.Split(' '))
            Lay(word);

        End = z;
        Finish.Transform.Position = new Vector3(Middle, height, z);
        Lay(Runout);
        for (var place = Start; place < z; place += ShelfLength)
            Scene.Create(Shelf, new Vector3(-17, HeightAt(place), place), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2), Object);
        Lowest -= 2;
        Under.Position = new Vector3(0, Lowest, 0);
    }

    private void Lay(string word)
    {
        var kind = word.TrimEnd("0123456789x".ToCharArray());
        var numbers = word[kind.Length..].Split('x');
        var size = float.Parse(numbers[0], CultureInfo.InvariantCulture) / 10;
        var count = numbers.Length > 1 ? int.Parse(numbers[1], CultureInfo.InvariantCulture) : 1;
        switch (kind)
        {
            case "flat":
                Lay(size * 10);
                break;
            case "logs":
                LayLogs(size, count);
                break;
            case "up":
            case "down":
                LaySteps(kind == "up" ? size : -size, count);
                break;
            case "ditch":
                height -= 1;
                Lay(size);
                height += 1;
                break;
            case "gap":
                z += size;
                break;
            case "wall":
                foreach (var lane in (ReadOnlySpan<float>)[0, 2 * Middle])
                    Scene.Create(Wall, new Vector3(lane, height, z + (size / 2)), Quaternion.Identity, Object);
                Lay(size);
                break;
            case "bar":
                AddBar(size);
                Lay(BarRoom);
                break;
            default:
                throw new InvalidDataException($"\"{word}\" is nothing to race on.");
        }

        Lowest = Math.Min(Lowest, height);
    }

    private void LayLogs(float size, int count)
    {
        for (var i = 0; i < count; i++)
        {
            var log = Scene.Create(Log, new Vector3(Middle, height, z + (LogDistance * (i + 0.5f))), Quaternion.Identity, Object);
            log.Transform.LocalScale = new Vector3(1.3f, size / 0.5f, size / 0.5f);
        }

        Lay((LogDistance * count) + (LogDistance / 2));
    }

    private void LaySteps(float step, int count)
    {
        for (var i = 0; i < count; i++)
        {
            height += step;
            Lay(StepLength);
        }
    }

    private void AddBar(float above) =>
        Scene.Create(Barrier, new Vector3(Middle, height + above, z + (BarRoom / 2)), Quaternion.Identity, Object);

    private void Lay(float length)
    {
        var pages = Math.Max(1, (int)MathF.Round(length / PageLength));
        var part = length / pages;
        for (var i = 0; i < pages; i++)
        {
            var page = Scene.Create(Page, new Vector3(Middle, height, z + (part * (i + 0.5f))), Quaternion.Identity, Object);
            page.Transform.LocalScale = new Vector3(1, 1, part / PageLength);
        }

        var floor = Scene.Create("Floor", Object);
        floor.Transform.Position = new Vector3(Middle, height - (Thickness / 2), z + (length / 2));
        floor.Add<BoxCollider3D>().Size = new Vector3(Width, Thickness, length);
        floors.Add((z, z + length, height));
        z += length;
    }
}
