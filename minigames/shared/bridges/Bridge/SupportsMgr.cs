using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>Knows all bars and ropes of the bridge by the points that they join, and what they cost.</summary>
[Order(-50)] // before the flow, which builds with its templates
public sealed partial class SupportsMgr : BraskSceneSingleton<BraskGame, SupportsMgr>
{
    /// <summary>The layer that no bar may cross.</summary>
    private static readonly LayerSet ground = LayerSet.Of(15);

    // The kinds. Saved bridges know them by the names of these references.
    public BraskReferObject woodTemplate = new();
    public BraskReferObject roadTemplate = new();
    public BraskReferObject steelTemplate = new();
    public BraskReferObject ropeTemplate = new();
    public BraskReferObject ropePartTemplateRefer = new();

    public readonly Dictionary<SupportsConnection, Supports> connections = [];

    private readonly List<SceneObject> toDelete = [];

    /// <summary>Told what the bridge costs, with what the player is just about to add.</summary>
    public event Action<float>? onRecacMoney;

    public float curMoney { get; private set; }

    /// <summary>Whether a piece of road has broken in this run.</summary>
    public bool HasLostRoad { get; private set; }

    public RopePart? ropePartTemplate => ropePartTemplateRefer.GetRefer<RopePart>();

    public bool isDefault => connections.Count == 0;

    /// <returns>False if something joins the two already.</returns>
    public bool TryAddConnection(GridPoint a, GridPoint b, Supports s)
    {
        if (a == b || Find(a, b) != null)
            return false;

        connections.Add(SupportsConnection.CreateNew(a, b), s);
        Refresh(a, b);
        return true;
    }

    /// <summary>Whether there is room for a bar between them.</summary>
    public bool CanAddConnection(GridPoint a, GridPoint b) =>
        a != b && !GridMgr.IsSame(a.posInGrid, b.posInGrid) && Find(a, b) == null && Physics2D.CastLine(a.posInGrid, b.posInGrid, ground) == null;

    public bool ContainsConnection(GridPoint a, GridPoint b) => Find(a, b) != null;

    public bool TryGetConnection(GridPoint a, GridPoint b, out Supports? s)
    {
        s = Find(a, b) is { } known ? connections[known] : null;
        return s != null;
    }

    /// <summary>Takes a bar out of the bridge. Who calls it destroys the bar.</summary>
    /// <param name="isRuntime">Whether a run is under way: then points only hide.</param>
    /// <param name="deletePoint">Whether points go on which nothing hangs any more.</param>
    public bool RemoveConnection(GridPoint a, GridPoint b, out Supports? s, bool isRuntime = false, bool deletePoint = true)
    {
        s = null;
        if (Find(a, b) is not { } known || !connections.Remove(known, out s))
            return false;

        Refresh(a, b);
        if (deletePoint)
            foreach (var point in (ReadOnlySpan<GridPoint>)[known.a, known.b])
                if (point.isOnly)
                    BraskGame.Grid.DeletePoint(point, isEnd: false, isRuntime);
        RecacMoney(0);
        return true;
    }

    /// <summary>Lists what hangs on a point.</summary>
    public bool TryGetSupports(GridPoint a, List<Supports> result)
    {
        foreach (var (pair, support) in connections)
            if (pair.Has(a) && support != null)
                result.Add(support);
        return result.Count > 0;
    }

    public bool TryGetOtherGridPoints(GridPoint a, List<GridPoint> result)
    {
        foreach (var pair in connections.Keys)
            if (pair.Has(a))
                result.Add(pair.Other(a));
        return result.Count > 0;
    }

    public bool TryGetSupportConnections(Supports a, out SupportsConnection? result)
    {
        result = null;
        foreach (var (pair, support) in connections)
            if (support == a)
                result = pair;
        return result != null;
    }

    public void DeleteSupport(Supports? s)
    {
        if (s != null)
            BraskGame.DestroyBrask(s.Object);
    }

    /// <summary>Destroys a bar when the player builds again.</summary>
    public void ToDeleteSupport(Supports? s)
    {
        HasLostRoad = true;
        if (s != null)
            toDelete.Add(s.Object);
    }

    public void DeleteToDelete()
    {
        foreach (var bar in toDelete)
            if (bar != null)
                BraskGame.DestroyBrask(bar);
        toDelete.Clear();
    }

    /// <param name="extra">What the player is about to add.</param>
    public void RecacMoney(float extra)
    {
        curMoney = 0;
        foreach (var support in connections.Values)
            curMoney += support.moneyCost;
        onRecacMoney?.Invoke(curMoney + extra);
    }

    public void SetAsDefault() => SyncConnectionSnapShot([]);

    /// <summary>Builds another bridge in place of this one. What can't be built is left out.</summary>
    public void SyncConnectionSnapShot(List<SnapshotConnections> list)
    {
        foreach (var support in connections.Values)
            DeleteSupport(support);
        connections.Clear();
        HasLostRoad = false;

        foreach (var saved in list)
        {
            if (Kind(saved.referName) is not { } kind)
            {
                Log.Warning($"There is no kind \"{saved.referName}\".");
                continue;
            }

            BraskGame.Grid.GetOrCreatePoint(new Vector3(GridMgr.Snap(saved.fromPos), 0), out var from);
            BraskGame.Grid.GetOrCreatePoint(new Vector3(GridMgr.Snap(saved.toPos), 0), out var to);
            BraskGame.Creator.CreateBar(kind, from, to);
        }

        foreach (var (pair, _) in connections)
            Refresh(pair.a, pair.b);
        RecacMoney(0);
    }

    internal SupportsConnection? Find(GridPoint a, GridPoint b)
    {
        foreach (var pair in connections.Keys)
            if (pair.Joins(a, b))
                return pair;
        return null;
    }

    protected override void OnStart() => BraskGame.RegisterOnAsyncInited(() =>
    {
        foreach (var kind in (ReadOnlySpan<BraskReferObject>)[woodTemplate, roadTemplate, steelTemplate, ropeTemplate, ropePartTemplateRefer])
            if (kind.name != "")
                kind.InitRefer();
        BraskGame.Creator.curTemplate = roadTemplate;
    });

    private BraskReferObject? Kind(string name) =>
        name == "" ? null
        : name == woodTemplate.name ? woodTemplate
        : name == roadTemplate.name ? roadTemplate
        : name == ropeTemplate.name ? ropeTemplate
        : name == steelTemplate.name ? steelTemplate
        : null;

    /// <summary>What hangs on a point shows in how it looks.</summary>
    private static void Refresh(GridPoint a, GridPoint b)
    {
        if (a.gridPointView != null)
            a.gridPointView.Bind(a);
        if (b.gridPointView != null)
            b.gridPointView.Bind(b);
    }
}
