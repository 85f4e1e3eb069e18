using System.Globalization;
using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>One kind of land, of which a track is made.</summary>
public sealed class TrackKind
{
    public string Name = "";

    /// <summary>Stands in a row; its origin is the middle of its surface.</summary>
    public SceneObject? Tile;
    public float TileLength = 4;

    /// <summary>How much higher each tile stands than the one before it.</summary>
    public float Step;

    /// <summary>How high the wall is with which it begins.</summary>
    public float Wall;

    /// <summary>How much higher the track goes on behind it.</summary>
    public float Lift;

    /// <summary>Where its floor lies below its surface.</summary>
    public float Depth;

    /// <summary>Whether there is any floor.</summary>
    public bool HasFloor = true;

    public SurfaceMaterial? Surface;

    /// <summary>What happens there. It stands at the beginning of the land.</summary>
    public SceneObject? Piece;

    /// <summary>Stands in a row, too: the first after half a distance.</summary>
    public SceneObject? Thing;
    public float Distance = 4;

    /// <summary>Shows which wheels it wants. It stands before the land, if the one before that wanted others.</summary>
    public SceneObject? Sign;

    /// <summary>Its floor goes on in those beside it.</summary>
    internal bool IsPlain => HasFloor && Step == 0 && Wall == 0 && Depth == 0 && Surface == null;
}

/// <summary>Lays the track of a level.</summary>
public sealed class Track : Component
{
    private const float Width = 5;
    private const float Thickness = 8; // more than any lift goes up, or one would get below the land behind it
    private const float Start = -10;
    private const float Runout = 40;
    private const int LastLevelWithSigns = 10; // until then there is always a new land
    private const float Roadside = -2.4f;

    /// <summary>The lands in their order, each with its length: "ground25 water20".</summary>
    public string Lands = "";

    /// <summary>Where all kinds stand.</summary>
    public TrackKinds Kinds = null!;

    private float z = Start;
    private float height;
    private float floorStart = Start; // of the one that isn't laid yet
    private SceneObject? sign; // that counts so far

    public void Lay(EndEffect finish, Dictionary<string, Color> colors)
    {
        var ground = Find("ground");
        Lay(ground, -Start);
        foreach (var land in Lands.Split(' '))
        {
            var name = land.TrimEnd("0123456789.".ToCharArray());
            Lay(Find(name), float.Parse(land[name.Length..], CultureInfo.InvariantCulture));
        }

        finish.Transform.Position = new Vector3(0, height, z - 4);
        Lay(ground, Runout);
        EndFloor();

        var dye = Object.Add<Dyed>();
        dye.Colors = colors;
        dye.Apply();
    }

    private TrackKind Find(string name) =>
        Kinds.Kinds.Find(kind => kind.Name == name) ?? throw new InvalidDataException($"There is no land called \"{name}\".");

    private void Lay(TrackKind kind, float length)
    {
        if (!kind.IsPlain)
            EndFloor();

        AddSign(kind);
        var (from, foot) = (z, height);
        height += kind.Wall;
        LayTiles(kind, length);
        z += length;
        AddPieces(kind, new Vector3(0, foot, from), length);
        if (kind.IsPlain)
            return;

        if (kind is { HasFloor: true, Step: 0 })
            AddFloor(from, z, height - kind.Depth, kind.Surface);
        height += kind.Lift;
        floorStart = z;
    }

    private void AddSign(TrackKind kind)
    {
        if (kind.Sign == null)
            return;

        if (sign != null && sign != kind.Sign && MyGameManager.Instance.leveNum <= LastLevelWithSigns)
            Scene.Create(kind.Sign, new Vector3(Roadside, height, z + (kind.IsPlain ? 0.5f : -0.5f)), Quaternion.Identity, Object);
        sign = kind.Sign;
    }

    private void AddPieces(TrackKind kind, Vector3 from, float length)
    {
        if (kind.Piece != null)
        {
            var piece = Scene.Create(kind.Piece, from, Quaternion.Identity, Object);
            foreach (var part in piece.FindAll<ITrackPiece>(In.AllChildren))
                part.Stretch(length);
        }

        for (var place = kind.Distance / 2; kind.Thing != null && place < length; place += kind.Distance)
            Scene.Create(kind.Thing, from + new Vector3(0, kind.Wall, place), Quaternion.Identity, Object);
    }

    private void LayTiles(TrackKind kind, float length)
    {
        if (kind.Tile == null)
            return;

        var count = Math.Max(1, (int)MathF.Round(length / kind.TileLength));
        var size = length / count;
        for (var i = 0; i < count; i++)
        {
            height += kind.Step;
            var tile = Scene.Create(kind.Tile, new Vector3(0, height, z + (size * (i + 0.5f))), Quaternion.Identity, Object);
            tile.Transform.LocalScale = new Vector3(1, 1, size / kind.TileLength);
            if (kind.Step != 0)
                AddFloor(z + (size * i), z + (size * (i + 1)), height, null);
        }
    }

    /// <summary>Joined lands are one floor, so that wheels find no seam.</summary>
    private void EndFloor()
    {
        if (z > floorStart)
            AddFloor(floorStart, z, height, null);
    }

    private void AddFloor(float from, float to, float top, SurfaceMaterial? surface)
    {
        var floor = Scene.Create("Floor", Object);
        floor.Transform.Position = new Vector3(0, top - (Thickness / 2), (from + to) / 2);
        var box = floor.Add<BoxCollider3D>();
        (box.Size, box.Material) = (new Vector3(Width, Thickness, to - from), surface);
    }
}

/// <summary>All kinds of land.</summary>
public sealed class TrackKinds : Component
{
    public List<TrackKind> Kinds = [];
}

/// <summary>Something that is as long as the land on which it is.</summary>
public interface ITrackPiece
{
    void Stretch(float length);
}
