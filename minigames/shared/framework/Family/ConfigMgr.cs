using System.Globalization;
using Engine;
using Scripting;

namespace BraskG;

/// <summary>What is set for a game as a whole, and what it remembers of its player, in a record of its own.</summary>
public abstract class ConfigMgr<TGame, TPlayer> : BraskSceneSingleton<TGame, ConfigMgr<TGame, TPlayer>>
    where TGame : BraskGame<TGame>
    where TPlayer : class
{
    public TPlayer? playerData;

    /// <summary>Another version begins with a new player.</summary>
    public string gameVersion = "";

    /// <summary>Under which the record is saved.</summary>
    protected virtual string SaveKey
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

    /// <summary>Makes a row members of a script's table. The first row tells the types of the columns.</summary>
    /// <param name="index">The row, from 1.</param>
    public void SetLuaValue(DataTable dataTable, int index, ScriptTable? scriptTable)
    {
        if (index == 0)
        {
            Log.Error("index cannot be 0");
            return;
        }

        var (types, row) = (dataTable.Rows[0], dataTable.Rows[index]);
        for (var column = 0; column < types.Length; column++)
            if (Parse(types[column], row[column]) is { } value)
                scriptTable?.Set(dataTable.Columns[column], value);
            else
                Log.Error($"not supported type : {types[column]}");
    }

    /// <summary>Takes what was saved, if there is anything.</summary>
    protected void LoadPlayerConfig()
    {
        var saved = Preferences.GetText(SaveKey);
        Log.Info(saved);
        if (saved != "")
            playerData = Json.Read<TPlayer>(saved) ?? playerData;
    }

    /// <summary>Scripts take lists apart themselves.</summary>
    private static object? Parse(string type, string cell) => type switch
    {
        "int" => int.Parse(cell, CultureInfo.InvariantCulture),
        "float" => float.Parse(cell, CultureInfo.InvariantCulture),
        "bool" => bool.Parse(cell),
        "string" or "string[]" or "int[]" or "float[]" or "bool[]" => cell,
        _ => null,
    };
}

/// <summary>One for games that remember no more than <see cref="PlayerData"/>.</summary>
public abstract class ConfigMgr<TGame> : ConfigMgr<TGame, PlayerData> where TGame : BraskGame<TGame>
{
    protected ConfigMgr() => playerData = new PlayerData();
}
