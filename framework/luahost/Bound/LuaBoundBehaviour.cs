using Engine;
using Scripting;

namespace War.Script;

/// <summary>
/// Brings an object's moments to scripts: to the methods of the table that a script binds to it, or to global functions
/// that all such objects share.
/// </summary>
public abstract class LuaBoundBehaviour : Component
{
    public string AwakeStartLuaSrcName = "";
    public bool isLuaHaveLifeCycle;
    public bool isUpdate;
    public bool isFixedUpdate;
    public bool isLateUpdate;

    private readonly KeptFunction[] kept = new KeptFunction[(int)Moment.LateUpdate + 1];
    private bool wasBound;

    private protected enum Moment
    {
        Awake,
        Start,
        OnEnable,
        OnDisable,
        OnDestroy,
        Update,
        FixedUpdate,
        LateUpdate,
    }

    private protected ScriptTable? Globals { get; private set; }

    private protected ScriptTable? BoundTable { get; set; }

    /// <summary>What the names of the global functions begin with; null if the bound table's methods are called.</summary>
    private protected abstract string? GlobalPrefix { get; }

    /// <param name="obj">A table; anything else unbinds.</param>
    public void BindLuaTable(object? obj)
    {
        BoundTable = obj as ScriptTable;
        var isFirst = !wasBound;
        wasBound = true;

        // The object was enabled before a script could bind anything.
        if (isFirst && Object.Active)
            OnEnable();
    }

    public ScriptTable? GetBindLuaTable() => BoundTable;

    /// <summary>Calls a function now: of the bound table, or of the global table that the component names.</summary>
    public void CallLuaFunction(string funtionName)
    {
        if (GlobalPrefix == null)
            BoundTable?.FindPath<Action<ScriptTable, Component>>(funtionName)?.Invoke(BoundTable, this);
        else if (Globals?.Find<object>(AwakeStartLuaSrcName) is ScriptTable table)
            table.FindPath<Action<Component>>(funtionName)?.Invoke(this);
    }

    public virtual void Awake() => Globals = LuaEnvironment.LuaState?.Globals;

    public void Start() => TellLife(Moment.Start);

    protected sealed override void OnCreate() => Awake();

    protected sealed override void OnStart() => Start();

    protected sealed override void OnEnable() => TellLife(Moment.OnEnable);

    protected sealed override void OnDisable() => TellLife(Moment.OnDisable);

    /// <summary>Scripts often keep this component in the table that it keeps: neither would ever go.</summary>
    protected sealed override void OnDestroy()
    {
        Guarded.Call(TellLife, Moment.OnDestroy);
        BoundTable = Globals = null;
        Array.Clear(kept);
        ForgetValues();
    }

    protected sealed override void OnUpdate()
    {
        if (isUpdate)
            Call(Moment.Update);
    }

    protected sealed override void OnFixedUpdate()
    {
        if (isFixedUpdate)
            Call(Moment.FixedUpdate);
    }

    protected sealed override void OnLateUpdate()
    {
        if (isLateUpdate)
            Call(Moment.LateUpdate);
    }

    protected sealed override void OnContactBegin3D(Contact3D contact) => TellContact("OnCollisionEnter", contact);

    protected sealed override void OnContactEnd3D(Contact3D contact) => TellContact("OnCollisionExit", contact);

    protected sealed override void OnTriggerBegin3D(Collider3D other) => TellContact("OnTriggerEnter", other);

    protected sealed override void OnTriggerEnd3D(Collider3D other) => TellContact("OnTriggerExit", other);

    protected sealed override void OnContactBegin2D(Contact2D contact) => TellContact("OnCollisionEnter2D", contact);

    protected sealed override void OnContactEnd2D(Contact2D contact) => TellContact("OnCollisionExit2D", contact);

    protected sealed override void OnTriggerBegin2D(Collider2D other) => TellContact("OnTriggerEnter2D", other);

    protected sealed override void OnTriggerEnd2D(Collider2D other) => TellContact("OnTriggerExit2D", other);

    private protected void TellLife(Moment moment)
    {
        if (isLuaHaveLifeCycle)
            CallLife(moment);
    }

    private protected virtual void ForgetValues()
    {
    }

    private protected abstract void CallLife(Moment moment);

    /// <summary>Looks the function up until there is one, and then keeps it, even if another table is bound.</summary>
    /// <param name="anew">Looks it up in any case.</param>
    private protected void Call(Moment moment, bool anew = false)
    {
        ref var function = ref kept[(int)moment];
        if (anew)
            function = default;

        if (GlobalPrefix != null)
        {
            function.Global ??= Globals?.FindPath<Action<Component>>(GlobalPrefix + moment);
            function.Global?.Invoke(this);
        }
        else if (BoundTable != null)
        {
            function.Method ??= BoundTable.FindPath<Action<ScriptTable, Component>>(moment.ToString());
            function.Method?.Invoke(BoundTable, this);
        }
    }

    private protected virtual void TellContact(string moment, object contact)
    {
        if (GlobalPrefix != null)
            Globals?.FindPath<Action<Component, object>>(GlobalPrefix + moment)?.Invoke(this, contact);
        else
            BoundTable?.FindPath<Action<ScriptTable, object>>(moment)?.Invoke(BoundTable, contact);
    }

    private struct KeptFunction
    {
        public Action<Component>? Global;
        public Action<ScriptTable, Component>? Method;
    }
}
