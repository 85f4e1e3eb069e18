using BraskG;
using Engine.Tests;
using Scripting;

namespace MiniGames.Tests.Framework;

public sealed class ScriptTests : EngineTest
{
    [Fact]
    public void Scripts_drive_a_game()
    {
        using var scripts = new ScriptState();
        var game = Games.Open<North, NorthEntry>();
        game.Add<BraskReferCollection>().data = [new() { key = "board", sceneObject = game.Object }, new() { key = "board" }];
        scripts.Run("""
            Game = Client.MiniGames.Tests.Framework.North
            Game.Instance.levelIndex = 7
            Game.Instance.onWin = function() won = true end
            Game.RegisterOnAsyncInited(function() begun = Game.IsInited end)
            Game.add_onInited(function() heard = begun end)
            board = {}
            Game.Instance.Object:Find(Client.BraskG.BraskReferCollection):Bind(board)
            """);
        Play.RunFrames(3);
        game.onWin!();
        Assert.Equal(7, game.levelIndex);
        Assert.Equal([true, true, "North"], scripts.Run("return heard, won, board.board.Name"));
    }

    /// <summary>The games themselves do without this manager.</summary>
    [Theory]
    [InlineData("Diva")]
    [InlineData("RezaVuRorYVEX")]
    public void Scripts_load_by_functions_of_their_own(string game)
    {
        using var scripts = new ScriptState();
        Assert.Equal(["ball(Clone)"], scripts.Run($$"""
            local Game, Scene = Client.{{game}}, Client.Engine.Scene
            Scene.Create("Root"):Add(Game.BraskGame)
            local loader, ball = Game.BraskGame.AddMgr(Game.BraskLoadMgr), nil
            loader:Create(function(path, name, done) done(Scene.Create(name)) end)
            loader:LoadTemplate("here", "ball", function(copy) ball = copy end)
            return ball.Name
            """));
    }

    /// <inheritdoc cref="Scripts_load_by_functions_of_their_own"/>
    [Theory]
    [InlineData("Diva")]
    [InlineData("YvexViziDiva")]
    [InlineData("RezaVuRorYVEX")]
    public void Scripts_lead_through_tutorials_of_their_own(string game)
    {
        using var scripts = new ScriptState();
        Assert.Equal([game, true], scripts.Run($$"""
            local Game, Scene = Client.{{game}}, Client.Engine.Scene
            Scene.Create("Root"):Add(Game.BraskGame)
            local guide = Scene.Create("Guide"):Add(Game.TutorialMgr)
            guide.curTutorial = guide.Object:Add(Client.BraskG.Tutorial)
            guide.curTutorial.tutorialSo = Client.BraskG.TutorialSo()
            guide.curTutorial.tutorialSo.tutorialSteps = { Client.BraskG.TutorialStep() }
            guide:BeginTutorial()
            guide.curStep:Complete()
            return Game.BraskGamePath.GameName, guide.isFinished
            """));
    }

    [Fact]
    public void Scripts_pool_their_own_tables()
    {
        using var scripts = new ScriptState();
        Assert.Equal([true], scripts.Run("""
            local Pool = Client.BraskG.Pool.ManualPool(Client.MiniGames.Tests.Framework.North, Client.System.Object)
            local made = Pool.New(function() return {} end)
            Pool.Free(made)
            return Pool.New(error) == made
            """));
    }

    [Fact]
    public void Scripts_lead_from_every_state_to_one()
    {
        using var scripts = new ScriptState();
        Assert.Equal(["home"], scripts.Run("""
            local Text = Client.System.String
            local machine = Client.BraskG.BrkFsm(Text, Text)("any", "away", Client.Engine.FiringMode.Queued)
            machine:Configure("home"):Any("return")
            machine:FireAny("return", false, false)
            return machine.State
            """));
    }
}
