using Engine;
using Scripting;
using Vesk.MiniGameBase;
using War.Script;

namespace TinyStaticData;

/// <summary>The texts of the open mini-game, by number. Scripts hold them, in the table Tiny_Data_Mid.Lang.</summary>
public static class TinyLang
{
    /// <summary>The font for these texts, if the host has chosen one, as for a language; it may do so while a game is open.</summary>
    public static Font? font
    {
        get => Statics<Look>.Now.Font;
        set => Statics<Look>.Now.Font = value;
    }

    /// <summary>Whether <see cref="Get"/> knows texts.</summary>
    public static bool LangCompleted => Now.Texts != null && Now.IsParsed;

    private static State Now => Statics<State>.Now;

    public static string GetAbPath(string gameName) => $"casualgame/{gameName}/tablecsv/lang.csv";

    public static void Init()
    {
        var scripts = LuaEnvironment.LuaState;
        if (scripts == null)
            Log.Error("ScriptEnvManager.Instance is null.");
        else if (Now.Texts == null)
            Now.Texts = FindTable(scripts);
    }

    /// <param name="text">That of the file at <see cref="GetAbPath"/>.</param>
    public static void ParserLangText(string text)
    {
        if (Now.Texts == null)
        {
            Log.Error("try call Init() correctly first");
            return;
        }

        using var parser = Now.Texts.FindPath<ScriptFunction>("ParserText");
        if (parser == null)
        {
            Log.Error("can not find  ParserText() in lang table");
            return;
        }

        parser.Call(text);
        Now.IsParsed = true;
    }

    /// <returns>"" if there is none.</returns>
    public static string Get(int id)
    {
        if (Now.Texts == null)
        {
            Log.Error("try call Init()  correctly first");
            return "";
        }

        using var getter = Now.Texts.Find<ScriptFunction>("GetLang");
        if (getter != null)
            return getter.Call(false, id) is [string text, ..] ? text : "";

        Log.Error("can not find  GetLang() in lang table ");
        return "";
    }

    /// <summary>The next game has texts of its own.</summary>
    internal static void Forget() => Now.IsParsed = false;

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

    private sealed class State
    {
        public ScriptTable? Texts;
        public bool IsParsed;
    }

    [OutlivesGame]
    private sealed class Look
    {
        public Font? Font;
    }
}
