using Engine;
using Scripting;

namespace lib_Tarnvo;

/// <summary>
/// Brings one group of messages to the script of its object. The scripts bind it when their component is there: then it looks
/// for the functions that it calls; those that there aren't cost nothing.
/// </summary>
[Order(-20)] // before the node, whose component may be made at once
[Needs(typeof(LuaNode))]
public abstract class LuaNodeEvent : Component
{
    [NotStored]
    public ScriptTable? luaComp;

    public void Bind(LuaNode luaNode)
    {
        luaComp = luaNode.luaComp;
        FindFunctions();
    }

    /// <summary>Tells the node that its object has such a component.</summary>
    public virtual void Validate() => Get<LuaNode>().hasLuaNodeEvent = true;

    protected abstract void FindFunctions();

    /// <summary>A function of the component, or null.</summary>
    protected Action<ScriptTable>? Find(string function) => luaComp?.Find<Action<ScriptTable>>(function);

    /// <inheritdoc cref="Find(string)"/>
    protected Action<ScriptTable, T>? Find<T>(string function) => luaComp?.Find<Action<ScriptTable, T>>(function);

    protected override void OnCreate() => Validate();

    /// <summary>Functions may know this object: they would keep each other for ever.</summary>
    protected override void OnDestroy()
    {
        luaComp = null;
        FindFunctions();
    }
}
