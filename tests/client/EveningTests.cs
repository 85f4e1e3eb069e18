using System.Numerics;
using Engine;
using MiniGames.Tests;
using Peers;
using War.Script;

namespace Client.Tests;

/// <summary>
/// A long evening: update, battles and every game, with fingers anywhere, other languages and windows, and a connection that is lost.
/// EVENING tells how many minutes of play it has; without it, a game gets two seconds.
/// </summary>
public sealed class EveningTests : IDisposable
{
    private static readonly (int Width, int Height)[] windows = [(720, 1280), (900, 1200), (540, 1260)];
    private static readonly string[] languages = ["en", "zh"];
    private static readonly string[] screens = ["/Levels", "/Menu", "/Playing", "/Battle", "/Question", "/Result"];

    private readonly ResourceServer updates = new(Content.Packed + ".package");
    private readonly GameServer server = new();
    private readonly Random chance = new(1);
    private readonly PlayedClient client;

    public EveningTests()
    {
        updates.OfferUpdates(Content.Packed + ".package");
        client = new PlayedClient();
    }

    public void Dispose()
    {
        client.Dispose();
        server.Dispose();
        updates.Dispose();
    }

    [Fact]
    public void Nothing_grows_and_nothing_is_left_behind()
    {
        LuaEnvironment.LuaState!.Run($"""
            require('tables').get('servers').Home.port = {server.Port}
            Names = [[]]
            for _, game in ipairs(require("games").all) do Names = Names .. game.name .. " " end
            function Open(name, chosen)
                local game = require("games").find(name)
                local level = 1 + math.floor(chosen * game.card.Levels)
                require("screens").open(name == "battles" and "battle" or "playing", game, level)
            end
            function IsOff() return not require("server").isOn() end
            function Speak(language) require("language").use(language) require("screens").translate() end
            """);
        var scripts = LuaEnvironment.LuaState.Globals;
        var games = scripts.Find<string>("Names")!.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var open = scripts.Find<Action<string, float>>("Open")!;
        var speak = scripts.Find<Action<string>>("Speak")!;
        var minutes = float.Parse(Environment.GetEnvironmentVariable("EVENING") ?? "0");
        var faults = new List<string>();
        var seconds = Math.Max(2, minutes * 60 / games.Length / 2);

        PlayAll(); // what is made once may stay
        var (objects, bytes) = Measure();
        PlayAll();
        var (objectsNow, bytesNow) = Measure();
        Assert.Empty(faults);
        Assert.Equal(objects, objectsNow);
        Assert.InRange(bytesNow, 0, bytes * 1.1);

        void PlayAll()
        {
            for (var i = 0; i < games.Length; i++)
            {
                var (width, height) = windows[i % windows.Length];
                Screen.Fit(width, height);
                speak(languages[i % languages.Length]);
                if (i % 10 == 0)
                    LoseConnection();
                open(games[i], chance.NextSingle());
                TouchAnywhere(seconds);
                GoHome();
                faults.AddRange(client.Errors.Select(error => $"{games[i]}: {error}"));
                client.Errors.Clear();
            }

            Screen.Fit(windows[0].Width, windows[0].Height);
            speak(languages[0]);
        }
    }

    private void TouchAnywhere(float seconds)
    {
        for (var end = Time.RealNow + seconds; Time.RealNow < end; client.Run(0.5f * chance.NextSingle()))
            client.Drag([.. Enumerable.Range(0, 1 + chance.Next(4)).Select(_ => new Vector2(Screen.Width * chance.NextSingle(), Screen.Height * chance.NextSingle()))]);
    }

    /// <summary>By the back key, wherever the fingers have led.</summary>
    private void GoHome()
    {
        for (var i = 0; screens.Any(PlayedClient.Shows); i++)
        {
            Assert.True(i < 20, "There is no way home.");
            if (PlayedClient.Shows("/Menu/Dialog/Buttons/Home"))
                client.Tap("/Menu/Dialog/Buttons/Home");
            else
                client.Press(Key.Escape);
            client.Run(1);
        }
    }

    private void LoseConnection()
    {
        var scripts = LuaEnvironment.LuaState!;
        scripts.Run("require('server').switch(true)");
        client.RunUntil(() => server.Players.Length == 1);
        client.Run(1);
        server.Players[0].Drop();
        client.RunUntil(() => scripts.Globals.Find<Func<bool>>("IsOff")!());
        client.Errors.RemoveAll(static error => error.StartsWith("Net Debug"));
    }

    /// <summary>What there is in the lobby, once the client has cleaned up.</summary>
    private (string[] Objects, long Bytes) Measure()
    {
        for (var i = 0; i < 3; i++)
        {
            client.Run(1);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }

        var objects = Scene.FindAll<Transform>().Select(static place => place.Object.Path).Where(static path => !path.StartsWith("/Presses")); // as many as fingers were quick
        return ([.. objects.Order()], GC.GetTotalMemory(forceFullCollection: true));
    }
}
