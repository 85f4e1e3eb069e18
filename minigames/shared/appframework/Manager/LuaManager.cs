namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;

/// <summary>Where a game on the framework would run scripts of its own. Here it has none, so nothing happens.</summary>
public sealed class LuaManager : BaseManager<LuaManager>
{
    public void InitStart()
    {
    }

    public void Close()
    {
    }

    public void LuaGC()
    {
    }

    public void DoFile(string filename)
    {
    }

    /// <summary>Forgets the manager; the next use finds it again.</summary>
    public new void OnDestroy() => base.OnDestroy();

    /// <returns>Null, where scripts would give the function's results.</returns>
    public object?[]? CallFunction(string funcName, params object?[] args) => null;
}
