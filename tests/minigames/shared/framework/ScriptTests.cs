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
            board = {}
            Game.Instance.Object:Find(Client.BraskG.BraskReferCollection):Bind(board)
            """);
        Play.RunFrames(3);
        game.onWin!();
        Assert.Equal(7, game.levelIndex);
        Assert.Equal([true, true, "North"], scripts.Run("return begun, won, board.board.Name"));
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
}
