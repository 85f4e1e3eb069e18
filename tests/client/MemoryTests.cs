using System.Buffers;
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
            local Games = require "games"
            Names = {}
            for _, game in ipairs(Games.all) do Names[#Names + 1] = game.name end
            function Open(name)
                Played = require("screens").open(name == "battles" and "battle" or "playing", Games.find(name), 1)
            end
            """);
        var names = scripts.Globals.Find<List<string>>("Names")!;
        var open = scripts.Globals.Find<Action<string>>("Open")!;
        var lobby = Measure();
        PlayAll();

        // What is known of classes, and of their members that scripts have used, stays.
        var known = Measure();
        Assert.InRange(known, 0, lobby * 6 / 5);

        PlayAll();
        Assert.InRange(Measure(), 0, known * 51 / 50);

        void PlayAll()
        {
            foreach (var name in names)
            {
                open(name);
                client.Run(1);
                scripts.Run("Played:Leave() Played = nil");
                client.Run(0.5f);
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

        EmptyPool<byte>();
        EmptyPool<char>();
        return GC.GetTotalMemory(forceFullCollection: true);
    }

    /// <summary>.NET keeps arrays for whoever needs some next. Those that aren't given back are collected.</summary>
    private static void EmptyPool<T>()
    {
        for (var length = 1 << 10; length <= 1 << 22; length *= 2)
            for (var i = 0; i < 4; i++)
                ArrayPool<T>.Shared.Rent(length);
    }
}
