using Scripting;

namespace War.Script
{
    /// <summary>A script object's function that gets what it needs to begin.</summary>
    public delegate void LuaInitAction(ScriptTable module, object[] arguments);
}

/// <summary>A value as scripts describe it.</summary>
public sealed class LuaValueInfo
{
    public string name = "";
    public string valueType = "";
    public string valueStr = "";
    public bool isValue;
}
