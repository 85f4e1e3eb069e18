using Engine;
using Engine.Tests;
using Scripting;
using War.Script;

namespace Framework.Tests;

/// <summary>A test with the objects of the game scene, and with scripts of its own.</summary>
public abstract class HostTest : EngineTest
{
    protected static ScriptState Scripts => LuaEnvironment.LuaState!;

    protected static object? Get(string expression) => Scripts.Run("return " + expression, "test")[0];

    protected void WriteScript(string name, string code)
    {
        Directory.CreateDirectory(Path.Combine(Assets.Folder, "scripts"));
        Write($"scripts/{name}.lua", code);
    }

    /// <summary>Runs "init", and frames until the functions that it defines are called.</summary>
    protected SceneObject Begin(string init)
    {
        WriteScript("init", init);
        var main = Scene.Create("Main");
        main.Add<LuaEnvironment>();
        main.Add<LuaManager>();
        main.Add<MainLoop>();
        Play.RunFrames();
        return main;
    }
}
