using Engine;
using Scripting;

/// <summary>Tells the bound script table in every physics step that a contact lasts.</summary>
public sealed class PhysicsTriggerStay : Component
{
    public bool isOnTriggerStay;
    public bool isOnTriggerStay2D;
    public bool isOnCollisionStay;
    public bool isOnCollisionStay2D;

    private ScriptTable? table;
    private Action<ScriptTable, object>? triggerStay;
    private Action<ScriptTable, object>? triggerStay2D;
    private Action<ScriptTable, object>? collisionStay;
    private Action<ScriptTable, object>? collisionStay2D;

    /// <param name="obj">A table; anything else unbinds.</param>
    public void BindLuaTable(object? obj) => table = obj as ScriptTable;

    protected override void OnTriggerStay3D(Collider3D other)
    {
        if (isOnTriggerStay)
            Tell("OnTriggerStay", ref triggerStay, other);
    }

    protected override void OnContactStay3D(Contact3D contact)
    {
        if (isOnCollisionStay)
            Tell("OnCollisionStay", ref collisionStay, contact);
    }

    protected override void OnTriggerStay2D(Collider2D other)
    {
        if (isOnTriggerStay2D)
            Tell("OnTriggerStay2D", ref triggerStay2D, other);
    }

    protected override void OnContactStay2D(Contact2D contact)
    {
        if (isOnCollisionStay2D)
            Tell("OnCollisionStay2D", ref collisionStay2D, contact);
    }

    protected override void OnDestroy()
    {
        table = null;
        triggerStay = triggerStay2D = collisionStay = collisionStay2D = null;
    }

    /// <summary>The function is kept, even if another table is bound later.</summary>
    private void Tell(string name, ref Action<ScriptTable, object>? function, object contact)
    {
        if (table == null)
            return;

        function ??= table.FindPath<Action<ScriptTable, object>>(name);
        function?.Invoke(table, contact);
    }
}
