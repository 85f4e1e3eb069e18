using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>The twelve places of the stage: 0 to 5 below, 6 to 11 above, each side with a front row of three and a back row.</summary>
public sealed class BattleActorManager : BattleComponent
{
    private const int Places = 12;
    private const int PlacesInRow = 3;
    private const int FirstAbove = 6;

    /// <summary>The nodes of the layout; some may be missing.</summary>
    public List<BattleActorNode?> nodeList = [];

    public Transform? center;

    /// <summary>What can stand behind an actor, see <see cref="BattleActorNode.SetBackground"/>.</summary>
    public War.UI.TemplateAssets? backgrounds;

    [NotStored]
    public int renderOrderBase;

    private readonly List<(BattleActorNode Place, TransformSnapshot Pose)> rest = [];

    /// <summary>The nodes by the places that they serve.</summary>
    public Dictionary<int, BattleActorNode> nodes { get; } = [];

    public List<BattleActorNode?> upNodes { get; } = [];

    public List<BattleActorNode?> downNodes { get; } = [];

    /// <summary>The box around all nodes.</summary>
    public Box sceneBounds
    {
        get
        {
            var box = Box.Around(Transform.Position, Vector3.Zero);
            foreach (var node in nodeList)
                if (node != null)
                    box = box.With(node.GridBounds);
            return box;
        }
    }

    public BattleLayoutDescriptor? descriptor { get; private set; }

    public override void Clear() => renderOrderBase = 0;

    public override void Reset() => PutBack();

    /// <summary>A prelude that was broken off may have left the places anywhere.</summary>
    public override void NotifyBattleEnd() => PutBack();

    /// <summary>Takes some more sorting orders, and gives the new sum.</summary>
    public int AssignRenderOrder(int window) => renderOrderBase += window;

    /// <param name="name">Empty for the first one.</param>
    public SceneObject? GetBackground(string name) =>
        backgrounds == null ? null : name.Length == 0 ? backgrounds.GetTemplateByIndex(0) : backgrounds.GetTemplateByName(name);

    public BattleActorNode? GetBattleActionNode(int pos) => nodes.GetValueOrDefault(pos);

    public override void InitializeAfterLoad()
    {
        rest.Clear();
        foreach (var node in nodeList)
        {
            BattleAudio.Route(node);
            if (node != null)
                rest.Add((node, TransformSnapshot.Of(node.Transform).MovedBy(-node.Spread)));
        }
    }

    public override void NotifyDead(Role role)
    {
        if (role.node != null)
            role.node.NotifyDead();
    }

    public override void NotifyRevive(Role role)
    {
        if (role.node != null)
            role.node.NotifyRevive();
    }

    /// <summary>Lets the nodes serve the places that the layout names, and moves them within a row to where actors are.</summary>
    /// <param name="layout">For each place whether an actor comes there.</param>
    public void RemapNodePosition(bool[] layout)
    {
        if (descriptor == null)
            return;

        var places = new BattleActorNode?[Places];
        for (var i = 0; i < Places; i++)
            places[i] = descriptor.nodeMap[i] is var node and >= 0 and < Places && node < nodeList.Count ? nodeList[node] : null;
        for (var row = 0; row < Places; row += PlacesInRow)
            FillGap(places.AsSpan(row, PlacesInRow), layout.AsSpan(row, PlacesInRow));
        File(places);
    }

    public List<BattleActorNode?>? GetFriendNodes(BattleActorNode node) =>
        node.Position < 0 ? null : node.Position < FirstAbove ? downNodes : upNodes;

    public List<BattleActorNode?>? GetEnemyNodes(BattleActorNode node) =>
        node.Position < 0 ? null : node.Position < FirstAbove ? upNodes : downNodes;

    /// <summary>Gives every actor its band of sorting orders.</summary>
    public void ResolveCardSortingOrder()
    {
        foreach (var node in nodeList.OfType<BattleActorNode>().OrderBy(static node => node.order))
            node.AutoAssignRenderOrder();
    }

    public BattleActorNode? GetNodeAtPosition(Vector2 point)
    {
        foreach (var node in nodeList)
            if (node != null && node.Intersect(point))
                return node;
        return null;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        descriptor = Find<BattleLayoutDescriptor>();
        downNodes.AddRange(nodeList.Take(FirstAbove));
        upNodes.AddRange(nodeList.Skip(FirstAbove).Take(Places - FirstAbove));
        File([.. nodeList]);
        foreach (var node in nodes.Values)
            node.manager = this;
    }

    private void PutBack()
    {
        foreach (var (place, pose) in rest)
            pose.MovedBy(place.Spread).ApplyTo(place.Transform);
    }

    /// <summary>Moves a node that nobody needs to a place of its row that needs one.</summary>
    private static void FillGap(Span<BattleActorNode?> row, ReadOnlySpan<bool> occupied)
    {
        var (gap, spare) = (-1, -1);
        for (var i = 0; i < row.Length; i++)
        {
            if (row[i] == null && occupied[i])
                gap = i;
            else if (row[i] != null && !occupied[i])
                spare = i;
        }

        if (gap >= 0 && spare >= 0)
            (row[gap], row[spare]) = (row[spare], null);
    }

    private void File(BattleActorNode?[] places)
    {
        nodes.Clear();
        for (var i = 0; i < places.Length; i++)
        {
            var node = places[i];
            if (node == null)
                continue;

            nodes[i] = node;
            node.Position = i;
        }
    }
}
