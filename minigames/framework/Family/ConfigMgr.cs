using Engine;

namespace BraskG;

/// <summary>What is set for a game as a whole, and what it remembers of its player.</summary>
public abstract class ConfigMgr<TGame> : BraskSceneSingleton<TGame, ConfigMgr<TGame>> where TGame : BraskGame<TGame>
{
    public PlayerData? playerData;

    /// <summary>Another version begins with a new player.</summary>
    public string gameVersion = "";

    private string SaveKey
    {
        get
        {
            var path = BraskGamePath<TGame>.Instance;
            return $"{gameVersion}:{(path != null ? path.savePath : "")}:playerData";
        }
    }

    public DataTable ConvertCSVtoDataTable(string text) => DataTable.Read(text);

    public void SavePlayerConfig()
    {
        if (playerData != null)
            Preferences.SetText(SaveKey, Json.Write(playerData));
    }

    /// <summary>Takes what was saved, if there is anything.</summary>
    protected void LoadPlayerConfig()
    {
        var saved = Preferences.GetText(SaveKey);
        Log.Info(saved);
        if (saved != "")
            playerData = Json.Read<PlayerData>(saved);
    }
}
