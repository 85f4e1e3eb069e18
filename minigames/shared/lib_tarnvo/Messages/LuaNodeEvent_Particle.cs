using Engine;
using Scripting;

namespace lib_Tarnvo;

public sealed class LuaNodeEvent_Particle : LuaNodeEvent
{
    private Action<ScriptTable, SceneObject>? hit;
    private Action<ScriptTable>? inside;

    protected override void FindFunctions() => (hit, inside) = (Find<SceneObject>("OnParticleCollision"), Find("OnParticleInside"));

    protected override void OnParticleHit(SceneObject other) => hit?.Invoke(luaComp!, other);

    protected override void OnParticleInside() => inside?.Invoke(luaComp!);
}
