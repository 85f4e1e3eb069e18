using Engine;
using War.Script;

namespace Client.Tests;

public sealed class MemoryTests : IDisposable
{
    private readonly PlayedClient client = new();

    public void Dispose() => client.Dispose();

    [Fact]
    public void Games_leave_no_memory_behind()
    {
        var scripts = LuaEnvironment.LuaState!;
        scripts.Run("""
            local MiniGame = require "mini_game"
            Names = MiniGame.names()
            function Open(name)
                MiniGame.card(name, function(card) Run = MiniGame.open(card, 1, function() end, function() Run = nil end) end)
            end
            """);
        var names = scripts.Globals.Find<List<string>>("Names")!;
        var open = scripts.Globals.Find<Action<string>>("Open")!;
        var lobby = Measure();
        Console.WriteLine($"lobby {lobby / 1e6:F1}");
        for (var round = 0; round < 1; round++)
            foreach (var name in names)
            {
                open(name);
                client.Run(3);
                scripts.Run("Run:Close()");
                client.Run(1);
                Console.WriteLine($"{round} {name} {Measure() / 1e6:F1}");
            }

        if (Environment.GetEnvironmentVariable("WAIT") != null) Thread.Sleep(60000);
        Assert.InRange(Measure(), 0, lobby * 1.1);
    }

    private long Measure()
    {
        client.Run(3);
        for (var i = 0; i < 3; i++)
        {
            GC.Collect(2, GCCollectionMode.Forced, blocking: true, compacting: true);
            GC.WaitForPendingFinalizers();
        }

        return GC.GetTotalMemory(forceFullCollection: true);
    }
}
