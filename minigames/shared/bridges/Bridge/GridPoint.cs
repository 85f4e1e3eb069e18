using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>A point of the bridge, on which bars hang: one of the level's own, or one that the player has made.</summary>
public class GridPoint : BraskNode<BraskGame>, IComparable<GridPoint>
{
    /// <summary>Whether the player has made it, so that it moves with the bridge.</summary>
    public bool notStatic;

    public Body2D rb = null!;
    public MeshRenderer meshRenderer = null!;

    // How the two kinds look.
    public Mesh staticMesh = null!;
    public Mesh notStaticMesh = null!;

    /// <summary>By which the player touches it.</summary>
    [NotStored]
    public GridPointView? gridPointView;

    [NotStored]
    public Copy2D? copy;

    private readonly List<Supports> _connectedSupports = [];
    private float mass;

    public virtual Vector2 posInGrid => GridMgr.Snap(Place);

    /// <summary>The bars and ropes that hang on it.</summary>
    public List<Supports> connectedSupports
    {
        get
        {
            _connectedSupports.Clear();
            var bridge = BraskGame.GetMgr<SupportsMgr>();
            if (bridge != null)
                bridge.TryGetSupports(this, _connectedSupports);
            return _connectedSupports;
        }
    }

    /// <summary>Whether nothing hangs on it, so that it may go.</summary>
    public bool isOnly => notStatic && connectedSupports.Count == 0;

    internal Vector2 Place
    {
        get
        {
            var place = Transform.Position;
            return new Vector2(place.X, place.Y);
        }
    }

    /// <summary>From left to right, then upwards.</summary>
    public int CompareTo(GridPoint? second)
    {
        var (a, b) = (Place, second!.Place);
        return a.X != b.X ? a.X.CompareTo(b.X) : a.Y.CompareTo(b.Y);
    }

    public virtual void Init()
    {
        BraskGame.Copies.CreateCopy("GridPoint-Copy", meshRenderer, ref copy);
        if (gridPointView == null)
        {
            gridPointView = BraskGame.PoolObject<GridPointView>("GridPointView", BraskGame.Controls.worldCanvasOverlay!.Object)!;
            gridPointView.Transform.LocalScale = Vector3.One;
            BraskGame.Creator.gridPointViews.Add(gridPointView);
        }

        Init2();
    }

    public virtual void Init2()
    {
        rb.Type = BodyType.Static; // until the run
        rb.Mass = mass;
        meshRenderer.Mesh = notStatic ? notStaticMesh : staticMesh;
        meshRenderer.Enabled = true;
        if (gridPointView != null)
            gridPointView.Bind(this);
    }

    internal virtual void SetDynamic() => rb.Type = notStatic ? BodyType.Dynamic : BodyType.Static;

    /// <summary>Gives back its view, before it goes itself.</summary>
    internal void Release()
    {
        if (gridPointView == null)
            return;

        var creator = BraskGame.GetMgr<BarCreatorUIMgr>();
        if (creator != null)
            creator.gridPointViews.Remove(gridPointView);
        BraskGame.ReturnObject(gridPointView);
        gridPointView = null;
    }

    protected override void OnCreate() => mass = rb.Mass;
}
