/*
 * Lays out twelve nodes in a grid and stands a figure on each, for a stencil to cut to the shape
 * of its place. OnStart lets MakeManager build the nodes, attaches the actors, has the sorting
 * order resolved and then gives four of the cards a lasting look.
 */
using System.Numerics;
using Engine;
using War.Battle;

namespace Showcase.Fighting;

/// <summary>Twelve places, each with a figure that it cuts to its own shape.</summary>
public sealed class Places : Component
{
    private const int InRow = 3;
    private static readonly Vector2 half = new(1.1f, 1.4f);
    private static readonly Color[] grounds = [new(0.36f, 0.62f, 0.85f), new(0.45f, 0.72f, 0.9f), new(0.93f, 0.55f, 0.45f), new(0.96f, 0.66f, 0.5f)];

    public List<SceneObject> Actors = [];

    protected override void OnStart()
    {
        var manager = MakeManager();
        for (var i = 0; i < manager.nodeList.Count; i++)
        {
            var actor = Scene.Create("Actor" + i);
            // A short list repeats: with five actors, place 7 gets Actors[2]. An empty one fails,
            // as the remainder would divide by zero.
            Scene.Create(Actors[i % Actors.Count], actor);
            var config = actor.Add<CardConfig>();
            (config.size, config.center, config.anchor) = (new Vector2(1.5f, 1.9f), new Vector2(0, 0.85f), new Vector2(0, 1));
            manager.nodeList[i]!.AttachActor(actor);
        }

        manager.ResolveCardSortingOrder();
        manager.nodeList[1]!.card!.SetGrayness(1);
        manager.nodeList[4]!.card!.SetDissolve(0.45f);
        manager.nodeList[7]!.card!.SetSpriteColor(new Color(1, 0.5f, 0.5f), LayerSet.All);
        manager.nodeList[10]!.card!.SetSpriteAlpha(0.4f, LayerSet.All);
    }

    private BattleActorManager MakeManager()
    {
        var stage = Scene.Create("Stage", Object);
        // Stays inactive until nodeList is full, so that the manager goes live with all twelve
        // nodes.
        stage.Active = false;
        var manager = stage.Add<BattleActorManager>();
        for (var i = 0; i < 12; i++)
            manager.nodeList.Add(MakeNode(stage, i));
        stage.Active = true;
        return manager;
    }

    private static BattleActorNode MakeNode(SceneObject stage, int number)
    {
        var node = Scene.Create("Node" + number, stage).Add<BattleActorNode>();
        var row = number / InRow;
        // Rows count from the bottom. Number 7 is column 1 of row 2, so it stands at (0, 1.5).
        node.Transform.LocalPosition = new Vector3(((number % InRow) - 1) * 2.35f, (row - 1.5f) * 3, 0);
        (node.order, node.MaskID) = (number, number % 8);
        CutOut(node, grounds[row]);
        return node;
    }

    /// <summary>Gives a place a shape to which all is cut that stands there.</summary>
    internal static void CutOut(BattleActorNode node, Color ground)
    {
        node.Mask = Scene.Create("Mask", node.Object);
        // Sorted at -1, so that the shape is in the stencil before pictures of order 0 and up are
        // drawn.
        var mask = node.Mask.Add<MeshRenderer>();
        (mask.Mesh, mask.SortingOrder) = (Outline(), -1);
        var material = mask.Material = new Material { Shader = "Unlit", Blend = Blend.Alpha };
        material.Values.Set("_Color", ground);
        // One bit for each MaskID: 3 gives 8 as value and as write mask, so Replace leaves the
        // other bits alone. The highest ID, 7, gives 128, which still fits an eight-bit stencil.
        material.Values.Set("_Stencil", 1 << node.MaskID);
        material.Values.Set("_StencilWriteMask", 1 << node.MaskID);
        material.Values.Set("_StencilComp", (int)Compare.Always);
        material.Values.Set("_StencilOp", (int)StencilAction.Replace);
    }

    /// <summary>Leans a little to the right.</summary>
    private static Mesh Outline()
    {
        var mesh = new Mesh();
        mesh.Vertices.AddRange([new(-half.X, -half.Y, 0), new(0.2f - half.X, half.Y, 0), new(half.X, half.Y, 0), new(half.X - 0.2f, -half.Y, 0)]);
        mesh.Triangles.AddRange([0, 1, 2, 0, 2, 3]);
        mesh.Apply();
        return mesh;
    }
}
