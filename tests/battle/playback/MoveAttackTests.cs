using System.Numerics;
using Engine;
using Scripting;
using War.Base;
using War.Battle;

namespace Battle.Tests;

public sealed class MoveAttackTests : TrackTest
{
    private readonly NodeSnapshotManager snapshots;
    private readonly BattleActorNode target;

    public MoveAttackTests()
    {
        Write("engine.json", """{ "SortingLayers": ["Default", "Jumpout"] }""");
        Config.EnableMoveAttackBehaviour = true;
        snapshots = Scene.Create("Snapshots").Add<NodeSnapshotManager>();
        snapshots.snapshotCamera = Scene.Create("Camera").Add<Camera>();
        target = MakeNode("Target");
        target.Transform.Position = new Vector3(4, 2, 0);

        var mesh = new Mesh();
        mesh.Vertices.AddRange([new(-1.25f, -3, 0), new(-1.25f, 3, 0), new(1.25f, 3, 0), new(1.25f, -3, 0)]);
        mesh.Triangles.AddRange([0, 1, 2, 0, 2, 3]);
        mesh.Apply();
        Node.Frame = Scene.Create("Frame", Node.Object);
        Node.Frame.Add<MeshRenderer>().Mesh = mesh;
        (Node.snapshotManager, Node.torward) = (snapshots, Vector3.UnitY);
    }

    [Fact]
    public void A_picture_of_the_caster_flies_and_comes_back()
    {
        StartAttack();
        var info = snapshots.GetCachedSnapshot(Node.Object)!;
        Assert.Equal((250, 512), (info.renderTexture!.Width, info.renderTexture.Height));
        Assert.Equal([new(0, 0), new(0, 1), new(1, 1), new(1, 0)], info.mesh!.SecondUv);
        Assert.Equal(0, BoneSpriteAccess.GetColor(Part).A);

        Director.Time = 0.5f;
        Director.Evaluate();
        var plane = info.displaySceneObject!;
        Assert.Equal((true, new Vector3(2, 1, 0)), (plane.Active, plane.Transform.Position));
        Assert.All(info.vertices.Zip(info.mesh.Vertices), static pair => Assert.Equal(0, Vector3.Distance(pair.First, pair.Second), 0.001f));

        Director.Stop();
        Assert.Equal((false, info.position), (plane.Active, plane.Transform.Position));
        Assert.Equal(1, BoneSpriteAccess.GetColor(Part).A);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_script_can_change_where_the_picture_comes_back()
    {
        StartAttack();
        var info = snapshots.GetCachedSnapshot(Node.Object)!;
        using (var scripts = new ScriptState())
        {
            scripts.Run("function move(info) info.position = info.position + Client.System.Numerics.Vector3(1, 0, 0) end");
            scripts.Globals.Find<Action<NodeSnapshotManager.SnapshotInfo>>("move")!(info);
        }

        Director.Stop();
        Assert.Equal(Node.Transform.Position + snapshots.displayPosOffset + Vector3.UnitX, info.displaySceneObject!.Transform.Position);
    }

    [Theory]
    [InlineData(9, 0, 9)]
    [InlineData(7, 1, 9)]
    [InlineData(7, 5, 1)]
    public void The_way_to_fly_depends_on_the_target(int place, int usual, float size)
    {
        Node.defaultActorMoveAttackId = usual;
        foreach (var entry in (int[])[6, 9])
            Node.actorMoveAttackCfg.Add(new BattleActorMoveAttackCfg
            {
                targetLayoutPos = entry,
                moveAttackConfig = new MoveAttackConfig { scaleCurve = new Curve(new CurveKey(0, entry)) },
            });
        StartAttack(place);
        Assert.Equal(new Vector3(size), snapshots.GetCachedSnapshot(Node.Object)!.displaySceneObject!.Transform.LocalScale);
    }

    private void StartAttack(int place = 8)
    {
        var timeline = Load("MoveAttackTrack");
        target.Position = place;
        Start(timeline, Director.Transform, new SkillPlay { source = Node, targets = [[target]] });
    }
}
