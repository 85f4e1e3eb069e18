using BraskG;
using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Framework;

public sealed class NorthLevel : BraskLevel<North>;

public sealed class NorthLevels : BraskLevelMgr<North, NorthLevel>
{
    public bool Restarts { get; set; }

    protected override bool Restart(NorthLevel level) => Restarts;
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
            Play.RunFrames(2);
        }
    }
}
