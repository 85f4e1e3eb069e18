using Engine;
using Scripting;

namespace lib_Tarnvo;

/// <summary>What a finger does to the object's collider.</summary>
public sealed class LuaNodeEvent_Mouse : LuaNodeEvent
{
    private Action<ScriptTable>? down;
    private Action<ScriptTable>? drag;
    private Action<ScriptTable>? enter;
    private Action<ScriptTable>? exit;
    private Action<ScriptTable>? over;
    private Action<ScriptTable>? up;
    private Action<ScriptTable>? tap;

    protected override void FindFunctions()
    {
        (down, drag, up, tap) = (Find("OnMouseDown"), Find("OnMouseDrag"), Find("OnMouseUp"), Find("OnMouseTap"));
        (enter, exit, over) = (Find("OnMouseEnter"), Find("OnMouseExit"), Find("OnMouseOver"));
    }

    protected override void OnMouseDown() => down?.Invoke(luaComp!);

    protected override void OnMouseDrag() => drag?.Invoke(luaComp!);

    protected override void OnMouseEnter() => enter?.Invoke(luaComp!);

    protected override void OnMouseExit() => exit?.Invoke(luaComp!);

    protected override void OnMouseOver() => over?.Invoke(luaComp!);

    protected override void OnMouseUp() => up?.Invoke(luaComp!);

    protected override void OnMouseClick() => tap?.Invoke(luaComp!);
}

/// <summary>Touches of the UI. The flags say which functions are called.</summary>
public sealed class LuaNodeEvent_PointerClick : LuaNodeEvent, IPointerDown, IPointerUp, IPointerClick
{
    public bool hasOnPointerDown;
    public bool hasOnPointerUp;
    public bool hasOnPointerClick;

    private Action<ScriptTable, PointerEvent>? down;
    private Action<ScriptTable, PointerEvent>? up;
    private Action<ScriptTable, PointerEvent>? click;

    public void OnPointerDown(PointerEvent pointer) => down?.Invoke(luaComp!, pointer);

    public void OnPointerUp(PointerEvent pointer) => up?.Invoke(luaComp!, pointer);

    public void OnPointerClick(PointerEvent pointer) => click?.Invoke(luaComp!, pointer);

    protected override void FindFunctions()
    {
        down = hasOnPointerDown ? Find<PointerEvent>("OnPointerDown") : null;
        up = hasOnPointerUp ? Find<PointerEvent>("OnPointerUp") : null;
        click = hasOnPointerClick ? Find<PointerEvent>("OnPointerClick") : null;
    }
}

/// <inheritdoc cref="LuaNodeEvent_PointerClick"/>
public sealed class LuaNodeEvent_PointerDrag : LuaNodeEvent, IBeginDrag, IDrag, IEndDrag
{
    public bool hasOnBeginDrag;
    public bool hasOnEndDrag;
    public bool hasOnDrag;

    private Action<ScriptTable, PointerEvent>? begin;
    private Action<ScriptTable, PointerEvent>? end;
    private Action<ScriptTable, PointerEvent>? drag;

    public void OnBeginDrag(PointerEvent pointer) => begin?.Invoke(luaComp!, pointer);

    public void OnEndDrag(PointerEvent pointer) => end?.Invoke(luaComp!, pointer);

    public void OnDrag(PointerEvent pointer) => drag?.Invoke(luaComp!, pointer);

    protected override void FindFunctions()
    {
        begin = hasOnBeginDrag ? Find<PointerEvent>("OnBeginDrag") : null;
        end = hasOnEndDrag ? Find<PointerEvent>("OnEndDrag") : null;
        drag = hasOnDrag ? Find<PointerEvent>("OnDrag") : null;
    }
}

/// <inheritdoc cref="LuaNodeEvent_PointerClick"/>
public sealed class LuaNodeEvent_PointerMove : LuaNodeEvent, IPointerEnter, IPointerExit
{
    public bool hasOnPointerEnter;
    public bool hasOnPointerExit;

    private Action<ScriptTable, PointerEvent>? enter;
    private Action<ScriptTable, PointerEvent>? exit;

    public void OnPointerEnter(PointerEvent pointer) => enter?.Invoke(luaComp!, pointer);

    public void OnPointerExit(PointerEvent pointer) => exit?.Invoke(luaComp!, pointer);

    protected override void FindFunctions()
    {
        enter = hasOnPointerEnter ? Find<PointerEvent>("OnPointerEnter") : null;
        exit = hasOnPointerExit ? Find<PointerEvent>("OnPointerExit") : null;
    }
}

public sealed class LuaNodeEvent_Application : LuaNodeEvent
{
    private Action<ScriptTable, bool>? focus;
    private Action<ScriptTable, bool>? pause;
    private Action<ScriptTable>? quit;

    protected override void FindFunctions()
    {
        (focus, pause) = (Find<bool>("OnApplicationFocus"), Find<bool>("OnApplicationPause"));
        quit = Find("OnApplicationQuit");
    }

    protected override void OnFocus(bool focused) => focus?.Invoke(luaComp!, focused);

    protected override void OnPause(bool paused) => pause?.Invoke(luaComp!, paused);

    protected override void OnQuit() => quit?.Invoke(luaComp!);
}
