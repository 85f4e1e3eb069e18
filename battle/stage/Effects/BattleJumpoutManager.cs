using Engine;

namespace War.Battle;

/// <summary>Lends places in front of the stage, into which copies of actors jump.</summary>
public sealed class BattleJumpoutManager : BattleComponent
{
    private const int LastBelow = 5;

    /// <summary>The room for actors of the upper and of the lower side, as seen from here.</summary>
    public Box upper;
    public Box lower;

    private readonly List<SceneObject> jumpoutNodeCache = [];

    public Transform AllocJumpoutNode()
    {
        jumpoutNodeCache.RemoveAll(static node => node == null);
        if (jumpoutNodeCache.Count == 0)
            return Scene.Create("JumpNode", Object).Transform;

        var node = jumpoutNodeCache[^1];
        jumpoutNodeCache.RemoveAt(jumpoutNodeCache.Count - 1);
        return node.Transform;
    }

    public void ReleaseJumpoutNode(Transform node) => jumpoutNodeCache.Add(node.Object);

    public Box GetJumpBounds(BattleActorNode node)
    {
        var room = node.Position > LastBelow ? upper : lower;
        return Box.Of([Transform.PointToWorld(room.Min), Transform.PointToWorld(room.Max)]);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        jumpoutNodeCache.AddRange(Object.Children);
    }
}
