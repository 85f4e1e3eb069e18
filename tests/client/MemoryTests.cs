using War.Script;

namespace Client.Tests;

public sealed class MemoryTests : IDisposable
{
    private readonly PlayedClient client = new();

    public void Dispose() => client.Dispose();

    [Fact]
    public void Memory_comes_back_after_any_number_of_games()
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
        PlayAll();

        // What is known of the classes of engine and framework stays, which is 6 MB for all games together.
        var afterFirst = Measure();
        Assert.InRange(afterFirst, 0, lobby + 10_000_000);
        PlayAll();
        Assert.InRange(Measure(), 0, afterFirst * 1.05);

        void PlayAll()
        {
            foreach (var name in names)
            {
                open(name);
                client.Run(1);
                scripts.Run("Run:Close()");
                client.Run(0.1f);
            }
        }
    }

    /// <summary>The bytes of all objects, once the client has cleaned up.</summary>
    private long Measure()
    {
        client.Run(25); // so long it keeps pictures that it might draw
        for (var i = 0; i < 3; i++)
        {
            client.Run(1);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }

        return GC.GetTotalMemory(forceFullCollection: true);
    }
}
