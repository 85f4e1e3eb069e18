using System.Text;
using Engine;
using Scripting;
using War.Base;
using War.Script;

namespace Framework.Tests;

/// <summary>A test with the objects of the game scene, and with scripts of its own.</summary>
public abstract class HostTest : BundleTest
{
    private readonly BundleWriter scripts = new();

    protected static ScriptState Scripts => LuaEnvironment.LuaState!;

    protected static object? Get(string expression) => Scripts.Run("return " + expression, "test")[0];

    protected void WriteScript(string name, string code) => scripts.Add($"scripts/{name}.lua", Encoding.UTF8.GetBytes(code));

    /// <summary>Runs "init", and frames until the functions that it defines are called.</summary>
    /// <param name="whenReady">Called when bundles can be loaded.</param>
    protected SceneObject Begin(string init, Action? whenReady = null)
    {
        WriteScript("init", init);
        Pack("luascript", scripts, store: static plain => BundleCipher.Encrypt(plain, "luascript"));
        StartLoader();
        whenReady?.Invoke();
        var main = Scene.Create("Main");
        main.Add<LuaEnvironment>();
        main.Add<LuaManager>();
        main.Add<MainLoop>();
        while (LuaManager.Instance!.luaState == null)
            Play.RunFrames();
        return main;
    }

    /// <summary>Frees what neither C# nor scripts need any more, also where they know each other.</summary>
    protected void CollectGarbage()
    {
        Play.RunFrames(3);
        for (var i = 0; i < 6; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            Play.RunFrames();
            Scripts.Run("collectgarbage()");
        }
    }
}
