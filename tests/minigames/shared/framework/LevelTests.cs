using System.Numerics;
using BraskG;
using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Framework;

public sealed class NorthLevel : BraskLevel<North>;

public sealed class NorthLevels : BraskLevelMgr<North, NorthLevel>
{
    public bool Restarts { get; set; }

    protected override bool Restart(NorthLevel level) => Restarts;

    protected override IEnumerator<Wait> SetUp(NorthLevel level)
    {
        yield return Wait.Frame;
        level.levelPrefix = level.Object.Active ? "too late" : "set up";
    }
}

public sealed class LevelTests : EngineTest
{
    [Fact]
    public void One_level_stands_at_a_time()
    {
        var game = Games.Open<North, NorthEntry>();
        var levels = Scene.Create("Levels").Add<NorthLevels>();
        levels.levelParts = new() { [1] = Scene.Create("One").Add<NorthLevel>(), [2] = Scene.Create("Two").Add<NorthLevel>() };

        Build(2);
        var first = levels.curLevel!;
        Assert.Equal(("Two(Clone)", game.Object), (first.Object.Name, first.Object.Parent));
        Assert.False(levels.curLevelTemplate!.Object.Active);

        levels.Restarts = true;
        Build(2);
        Assert.Same(first, levels.curLevel);
        levels.Restarts = false;
        Build(1);
        Assert.True(first == null);
        Assert.Equal("One(Clone)", levels.curLevel!.Object.Name);

        levels.LoadLevel(3);
        Assert.Equal(["not such level : 3"], Play.Errors);

        void Build(int level)
        {
            levels.LoadLevel(level);
            levels.StartRoutine(levels.GenLevel(level));
            Play.RunFrames(3);
            Assert.Equal((true, "set up"), (levels.curLevel!.Object.Active, levels.curLevel.levelPrefix));
        }
    }

    [Fact]
    public void A_levels_objects_become_records_and_objects_again()
    {
        var level = Scene.Create("Level").Add<BraskLevel>();
        var trees = Scene.Create("Trees", level.Object).Add<BraskLevelGroup>();
        level.groups.Add(trees);
        var tree = Scene.Create("Oak", trees.Object).Add<BraskLevelObject>();
        (tree.refer.name, tree.objTag) = ("Oak", "old");
        (tree.Transform.Position, tree.Object.Active) = (Vector3.UnitX, false);
        level.ScanLevelObjectsRuntime();
        Assert.Equal([tree], level.allLevelObject["Oak"]);

        var copy = Scene.Create("Copy").Add<BraskLevelObject>();
        copy.FromData(level, tree.ToData());
        Assert.Equal((trees.Object, Vector3.UnitX, false, "old"), (copy.Object.Parent, copy.Transform.Position, copy.Object.Active, copy.objTag));
        copy.FromData(level, new BraskLevelObjectData { groupType = "Stones" });
        Assert.Equal(level.Object, copy.Object.Parent);

        var told = new List<string>();
        level.onToData.Add(() => told.Add("to"));
        level.onFromData.Add(() => told.Add("from"));
        level.LevelObjects = [];
        level.ToData();
        level.ToData();
        Assert.Equal((true, "to from to"), (level.isDataing, string.Join(' ', told)));
    }
}
