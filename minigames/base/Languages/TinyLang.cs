using Engine;
using Scripting;
using War.Script;

namespace TinyStaticData;

/// <summary>The texts of the open mini-game, by number. Scripts hold them, in the table Tiny_Data_Mid.Lang.</summary>
public static class TinyLang
{
    private static ScriptState? env;
    private static ScriptTable? langTable;
    private static bool isParsed;

    static TinyLang() => Game.Ended += static () => (env, langTable, isParsed, font) = (null, null, false, null);

    /// <summary>The font for these texts, if a game has one of its own.</summary>
    public static Font? font { get; set; }

    /// <summary>Whether <see cref="Get"/> knows texts.</summary>
    public static bool LangCompleted => langTable != null && isParsed;

    public static string GetAbPath(string gameName) => $"casualgame/{gameName}/tablecsv/lang.csv";

    public static void Init()
    {
        env ??= LuaEnvironment.LuaState;
        if (env == null)
            Log.Error("ScriptEnvManager.Instance is null.");
        else if (langTable == null)
            langTable = FindTable(env);
    }

    /// <param name="text">That of the file at <see cref="GetAbPath"/>.</param>
    public static void ParserLangText(string text)
    {
        if (langTable == null)
        {
            Log.Error("try call Init() correctly first");
            return;
        }

        using var parser = langTable.FindPath<ScriptFunction>("ParserText");
        if (parser == null)
        {
            Log.Error("can not find  ParserText() in lang table");
            return;
        }

        parser.Call(text);
        isParsed = true;
    }

    /// <returns>"" if there is none.</returns>
    public static string Get(int id)
    {
        if (langTable == null)
        {
            Log.Error("try call Init()  correctly first");
            return "";
        }

        using var getter = langTable.Find<ScriptFunction>("GetLang");
        if (getter != null)
            return getter.Call(false, id) is [string text, ..] ? text : "";

        Log.Error("can not find  GetLang() in lang table ");
        return "";
    }

    /// <summary>The next game has texts of its own, and no use for this one's font.</summary>
    internal static void Forget() => (isParsed, font) = (false, null);

    private static ScriptTable? FindTable(ScriptState env)
    {
        using var data = env.Globals.Find<ScriptTable>("Tiny_Data_Mid");
        var table = data?.Find<ScriptTable>("Lang");
        if (data == null)
            Log.Error("can not find tiny_data_mid");
        else if (table == null)
            Log.Error("can not find Lang table in tiny_data_mid");
        return table;
    }
}
