using Engine;
using Vesk;
using Vesk.MiniGameBase;
using War.Script;

namespace MiniGames.Tests;

/// <summary>Opens a mini-game without scripts, and takes its messages.</summary>
public sealed class GameHost(IFGame game)
{
    /// <summary>The values that came with each "Finish".</summary>
    public List<object[]> Results { get; } = [];

    /// <summary>How often the game has said "Close".</summary>
    public int Closes { get; private set; }

    public void Open(int level)
    {
        if (game is IFTinyNet net)
            net.SetupNetAPI(GameRecords.Set, GameRecords.Get);
        LoadTexts();
        game.Open(level, (path, callback) => _ = Load(path, callback), Receive);
    }

    /// <summary>Scripts hold the games' texts.</summary>
    private static void LoadTexts()
    {
        var script = Assets.Find<TextAsset>("scripts/minigames/tiny_data_mid.lua");
        if (script != null)
            LuaEnvironment.LuaState!.Run(script.Text);
    }

    private static async Task Load(string path, Action<EngineObject?> callback)
    {
        var asset = await Assets.FindAsync<EngineObject>(path);
        try
        {
            callback(asset);
        }
        catch (Exception error)
        {
            Log.Error(error, path);
        }
    }

    private void Receive(string message, object[]? values)
    {
        if (message == "Finish")
            Results.Add(values ?? []);
        else if (message == "Close")
            Closes++;
    }
}
