namespace Scripting;

/// <summary>What "require" finds.</summary>
public sealed partial class ScriptState
{
    private static readonly int load = Functions.Add(LoadModule);
    private static readonly int print = Functions.Add(Print);
    private static readonly int messages = Functions.Add(PushMessageModule);
    private static readonly int share = Functions.Add(_ =>
    {
        LuaLibrary.ShareWithModules();
        return 0;
    });

    /// <summary>Functions that give the source of a module by its name, or null if they don't know it. The first wins.</summary>
    public List<Func<string, byte[]?>> Loaders { get; } = [];

    private void InstallModules()
    {
        LoadHost("modules.lua");
        Functions.Push(L, load);
        Functions.Push(L, print);
        Functions.Push(L, share);
        Functions.Push(L, messages);
        LoadHost("uint64.lua");
        CallHost(5, 0);
    }

    private static int LoadModule(nint L)
    {
        var name = FromScript.Text(L, 1)!;
        foreach (var loader in Of(L).Loaders)
        {
            if (loader(name) is { } code)
                return Load(L, code, "@" + name) ? 1 : throw new ScriptException(FromScript.AnyText(L, -1));
        }

        ToScript.Text(L, $"\n\tno script '{name}'");
        return 1;
    }

    /// <summary>The arguments are texts already.</summary>
    private static int Print(nint L)
    {
        Engine.Log.Info(FromScript.Text(L, 1)!);
        return 0;
    }
}
