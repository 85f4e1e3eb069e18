using System.Numerics;
using Engine;
using Engine.Tests;
using War.Battle;

namespace Battle.Tests;

public sealed class PlacesTests : EngineTest
{
    private readonly BattleActorManager manager;
    private readonly BattleActorNode[] nodes;

    public PlacesTests()
    {
        nodes = [.. Enumerable.Range(0, 12).Select(MakeNode)];
        var stage = Scene.Create("Stage");
        stage.Active = false;
        stage.Add<BattleLayoutDescriptor>();
        manager = stage.Add<BattleActorManager>();
        manager.nodeList.AddRange(nodes);
        stage.Active = true;
        Play.RunFrames();
    }

    [Fact]
    public void KnowsFriendsAndEnemies()
    {
        Assert.Equal(manager.downNodes, manager.GetFriendNodes(nodes[5]));
        Assert.Equal(manager.upNodes, manager.GetFriendNodes(nodes[6]));
        Assert.Equal(manager.upNodes, manager.GetEnemyNodes(nodes[5]));
        Assert.Null(manager.GetEnemyNodes(MakeNode(0)));
    }

    [Fact]
    public void MovesNodesToWhereActorsAre()
    {
        manager.descriptor!.nodeMap = [0, -1, 2, 3, 4, 5, 11, 7, 8, 9, 10, 99];

        var layout = new bool[12];
        layout[0] = layout[1] = true;
        manager.RemapNodePosition(layout);

        Assert.Equal((nodes[0], nodes[2], null), (manager.GetBattleActionNode(0), manager.GetBattleActionNode(1), manager.GetBattleActionNode(2)));
        Assert.Equal((1, 6), (nodes[2].Position, nodes[11].Position));
        Assert.Null(manager.GetBattleActionNode(11));
    }

    [Fact]
    public void TakesAnActorIn()
    {
        var node = nodes[3];
        var card = CardTests.MakeCard();
        var part = CardTests.AddPart(card, layer: 0, order: 7);
        var figure = part.Get<SortingGroup>(In.Parents);
        card.Initialize();
        (node.order, node.MaskID) = (2, 4);

        node.AttachActor(card.Object);
        node.AutoAssignRenderOrder();
        manager.ResolveCardSortingOrder();
        Assert.Equal((2007, 2000), (part.SortingOrder, figure.SortingOrder));
        Assert.Equal(16, part.Material!.Values.GetNumber("_Stencil"));

        node.NotifyDead();
        Assert.False(card.Object.Active);
        node.Reset();
        Assert.True(card.Object.Active);

        node.ResetRenderOrder();
        node.DettachActor();
        Assert.Equal(7, part.SortingOrder);
        Assert.Equal(Vector3.One, card.Transform.LocalScale);
    }

    /// <summary>Winners dance until somebody stops them, and a battle that is broken off has still told somebody to.</summary>
    [Fact]
    public void LetsFiguresBeginAnew()
    {
        Write("figure.controller", """{ "Triggers": ["win"], "Layers": [{ "States": { "idle": {}, "win": {} }, "FromAny": [{ "To": "win", "If": ["win"] }] }] }""");
        var card = CardTests.MakeCard();
        var animator = card.Object.Add<Animator>();
        animator.Controller = Assets.Get<AnimatorController>("figure.controller");
        card.Initialize();
        nodes[3].AttachActor(card.Object);
        animator.SetTrigger("win");
        Play.RunFrames(2);
        Assert.True(animator.IsIn("win"));

        animator.SetTrigger("win");
        nodes[3].Reset();
        Play.RunFrames(2);
        Assert.True(animator.IsIn("idle"));
    }

    [Fact]
    public void FindsTheNodeBelowAPoint()
    {
        Assert.Equal(nodes[2], manager.GetNodeAtPosition(new Vector2(20.5f, 0.5f)));
        Assert.Equal(nodes[2], manager.GetNodeAtPosition(new Vector2(20, 1))); // on the edge
        Assert.Null(manager.GetNodeAtPosition(new Vector2(21.1f, 1)));
        nodes[2].Spread = new Vector3(0, 5, 0); // the window has become higher
        Assert.Equal(nodes[2], manager.GetNodeAtPosition(new Vector2(20.5f, 5.5f)));

        manager.InitializeAfterLoad();
        Assert.Equal(new Vector3(112, 2, 0), manager.sceneBounds.Max);
    }

    [Fact]
    public void ScalesLessThanItIsTold()
    {
        nodes[0].scaleAttenuation = 0.5f;
        nodes[0].SetScale(2);
        Assert.Equal(new Vector3(1.5f), nodes[0].Transform.LocalScale);
    }

    /// <summary>Its mask is a triangle with legs of two.</summary>
    private static BattleActorNode MakeNode(int number)
    {
        var node = Scene.Create("Node" + number).Add<BattleActorNode>();
        node.Transform.Position = new Vector3(10 * number, 0, 0);
        node.Mask = Scene.Create("Mask", node.Object);
        var mesh = new Mesh();
        mesh.Vertices.AddRange([Vector3.Zero, new Vector3(0, 2, 0), new Vector3(2, 0, 0)]);
        mesh.Triangles.AddRange([0, 1, 2]);
        mesh.Apply();
        node.Mask.Add<MeshRenderer>().Mesh = mesh;
        return node;
    }
}
