using System.Numerics;
using BraskG;
using Engine;

namespace Diva;

public enum ColliderType
{
    /// <summary>The wall is solid itself.</summary>
    Self,

    /// <summary>Something else is.</summary>
    Wall,
}

public enum WallCollideType
{
    /// <summary>The wall follows the path.</summary>
    Spline,

    /// <summary>A box stands between each two points, and always one from the last to the first.</summary>
    Normal,
}

/// <summary>A path, and the wall that stands on it.</summary>
public sealed class SplineWallPair
{
    /// <summary>How thick and how high it is, and how long its pieces are where it is curved.</summary>
    public Vector3 scaler = new(0.2f);

    public ColliderType collideType;
    public WallCollideType wallCollideType;
    public SampleMode sampleMode = SampleMode.Uniform;

    /// <summary>Joins the ends of an open curve; a curve that was closed is opened.</summary>
    public bool isClosed;

    public Spline sc = null!;

    public bool isWall => wallCollideType != WallCollideType.Spline;

    public SplineMesh? sm { get; internal set; }

    /// <summary>Show the pieces of a wall that is made of several.</summary>
    public List<MeshRenderer> renders { get; } = [];
}

/// <summary>Builds the walls of an island from paths, when the island is made.</summary>
public sealed class DivaLevelCSV : BraskNode<BraskGame>
{
    /// <summary>What the ball finds walls on.</summary>
    private const string WallLayer = "L13";

    public SurfaceMaterial? phyMat;

    /// <summary>What lies along a curve, piece by piece.</summary>
    public Mesh? mesh;

    public Material? mat;

    /// <summary>For walls of boxes.</summary>
    public DivaLevel_Wall? meshTemplate;

    public List<SplineWallPair> scpList = [];

    public void ReSync()
    {
        foreach (var pair in scpList)
            GenerateCore(pair);
    }

    public void GenerateCore(SplineWallPair pair)
    {
        var spline = pair.sc;
        spline.SampleMode = pair.sampleMode;
        pair.sm = null;
        pair.renders.Clear();
        if (pair.isWall)
            GenerateCubeCore(pair);
        else if (spline.Type == SplineType.Linear)
            BuildPieces(pair);
        else
            BuildCurve(pair);
    }

    public void GenerateCubeCore(SplineWallPair pair)
    {
        Clear(pair.sc);
        var points = pair.sc.GetWorldPoints();
        for (var i = 0; i < points.Count; i++)
        {
            var (from, to) = (points[i], points[(i + 1) % points.Count]);
            var box = Scene.Create(meshTemplate!, pair.sc.Object).Transform;
            box.Position = (from + to) / 2;
            box.Rotation = Euler.Look(Vector3.Cross(to - from, Vector3.UnitY), Vector3.UnitY); // its x lies along the wall
            box.LocalScale = new Vector3(Vector3.Distance(from, to) + (2 * pair.scaler.X), pair.scaler.Y, pair.scaler.X);
            pair.renders.Add(box.Get<MeshRenderer>());
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ReSync();
    }

    private static void Clear(Spline spline)
    {
        foreach (var child in spline.Object.Children.ToArray())
            child.DestroyNow();
    }

    private void BuildCurve(SplineWallPair pair)
    {
        var spline = pair.sc;
        spline.IsClosed ^= pair.isClosed;
        var wall = spline.Object.GetOrAdd<SplineMesh>();
        (wall.Piece, wall.Scale, wall.Offset) = (mesh, pair.scaler, new Vector3(-pair.scaler.X / 2, pair.scaler.Y / 2, 0));
        wall.Rebuild();
        pair.sm = wall;
        MakeWall(spline.Object, spline.Get<MeshRenderer>().Mesh!, isSolid: pair.collideType == ColliderType.Self);
    }

    private void BuildPieces(SplineWallPair pair)
    {
        Clear(pair.sc);
        var points = pair.sc.Points;
        var isClosed = pair.sc.IsClosed;
        for (var i = 0; i < (isClosed ? points.Count : points.Count - 1); i++)
        {
            var piece = Scene.Create($"part-{i}", pair.sc.Object);
            var shape = GenerateLinearMeshTest.GenerateTest(PointAt(i - 1), PointAt(i)!.Value, PointAt(i + 1)!.Value, PointAt(i + 2), pair.scaler.X, pair.scaler.Y);
            pair.renders.Add(piece.Add<MeshRenderer>());
            MakeWall(piece, shape, isSolid: true);
        }

        Vector3? PointAt(int number) =>
            isClosed ? points[(number + points.Count) % points.Count]
            : number >= 0 && number < points.Count ? points[number]
            : null;
    }

    private void MakeWall(SceneObject wall, Mesh shape, bool isSolid)
    {
        wall.Layer = Layers.Find(WallLayer);
        var renderer = wall.Get<MeshRenderer>();
        (renderer.Mesh, renderer.Material) = (shape, mat);
        if (isSolid)
        {
            var collider = wall.GetOrAdd<MeshCollider3D>();
            (collider.Mesh, collider.Material) = (shape, phyMat);
        }

        wall.GetOrAdd<DivaLevel_Wall>();
    }
}
