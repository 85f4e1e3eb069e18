using Engine;
using Scripting;

namespace lib_Tarnvo;

public sealed class LuaNodeEvent_OnCollideStay : LuaNodeEvent
{
    private Action<ScriptTable, Contact3D>? stay;

    protected override void FindFunctions() => stay = Find<Contact3D>("OnCollisionStay");

    protected override void OnContactStay3D(Contact3D contact) => stay?.Invoke(luaComp!, contact);
}

public sealed class LuaNodeEvent_OnCollideStay2D : LuaNodeEvent
{
    private Action<ScriptTable, Contact2D>? stay;

    protected override void FindFunctions() => stay = Find<Contact2D>("OnCollisionStay2D");

    protected override void OnContactStay2D(Contact2D contact) => stay?.Invoke(luaComp!, contact);
}

public sealed class LuaNodeEvent_OnTriggerStay : LuaNodeEvent
{
    private Action<ScriptTable, Collider3D>? stay;

    protected override void FindFunctions() => stay = Find<Collider3D>("OnTriggerStay");

    protected override void OnTriggerStay3D(Collider3D other) => stay?.Invoke(luaComp!, other);
}

public sealed class LuaNodeEvent_OnTriggerStay2D : LuaNodeEvent
{
    private Action<ScriptTable, Collider2D>? stay;

    protected override void FindFunctions() => stay = Find<Collider2D>("OnTriggerStay2D");

    protected override void OnTriggerStay2D(Collider2D other) => stay?.Invoke(luaComp!, other);
}

public sealed class LuaNodeEvent_Joint : LuaNodeEvent
{
    private Action<ScriptTable, ObjWrap<float>>? broken;
    private Action<ScriptTable, Joint2D>? broken2D;
    private ObjWrap<float>? force;

    protected override void FindFunctions()
    {
        broken = Find<ObjWrap<float>>("OnJointBreak");
        broken2D = Find<Joint2D>("OnJointBreak2D");
        if (broken != null)
            force ??= new ObjWrap<float>();
    }

    protected override void OnJointBreak3D(Joint3D joint)
    {
        if (broken == null)
            return;

        force!.obj = joint.ReactionForce.Length();
        broken(luaComp!, force);
    }

    protected override void OnJointBreak2D(Joint2D joint) => broken2D?.Invoke(luaComp!, joint);
}
