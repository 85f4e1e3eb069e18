using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace Tangram;

/// <summary>Brings a table of texts to the scripts.</summary>
public sealed class ReadLang : Component
{
    public TextAsset? ta;

    protected override void OnStart()
    {
        TinyLang.Init();
        if (ta != null)
            TinyLang.ParserLangText(ta.Text);
        else
            Log.Error("nullnullnull");
    }
}

/// <summary>A log that scripts can switch off.</summary>
public static class LogUtility
{
    public static bool isOpen
    {
        get => Statics<State>.Now.IsOpen;
        set => Statics<State>.Now.IsOpen = value;
    }

    public static void Init()
    {
    }

    public static bool GetOpenFlag() => isOpen;

    public static void SetOpenFlag(bool isShow) => isOpen = isShow;

    public static void Log(string str)
    {
        if (isOpen)
            Engine.Log.Info(str);
    }

    public static void LogWarning(string str)
    {
        if (isOpen)
            Engine.Log.Warning(str);
    }

    public static void LogError(string str)
    {
        if (isOpen)
            Engine.Log.Error(str);
    }

    [OutlivesGame]
    private sealed class State
    {
        public bool IsOpen = true;
    }
}
