using Engine;
using Scripting;

namespace lib_Tarnvo;

public sealed class LuaNodeEvent_Visibility : LuaNodeEvent
{
    private Action<ScriptTable>? leave;
    private Action<ScriptTable>? enter;
    private Renderer? renderer;
    private bool isSeen;

    protected override void FindFunctions() => (leave, enter) = (Find("OnViewLeave"), Find("OnViewEnter"));

    protected override void OnStart() => renderer = Find<Renderer>();

    protected override void OnUpdate()
    {
        if (renderer == null || renderer.IsVisible == isSeen)
            return;

        isSeen = !isSeen;
        (isSeen ? enter : leave)?.Invoke(luaComp!);
    }
}

/// <summary>Does something whenever a camera is about to draw.</summary>
public abstract class LuaNodeEvent_CameraDrawHook : LuaNodeEvent
{
    /// <summary>Whether cameras that don't see the object's layer are left out.</summary>
    public bool useCullingMasks;

    protected virtual void DrawVector(Camera camera)
    {
    }

    protected override void OnEnable() => Camera.Drawing += Draw;

    protected override void OnDisable() => Camera.Drawing -= Draw;

    private void Draw(Camera camera)
    {
        if (!useCullingMasks || camera.VisibleLayers.Contains(Object.Layer))
            DrawVector(camera);
    }
}

/// <summary>Lets a script draw over what cameras show, anew in each frame, by the methods of <see cref="VectorShapes"/>.</summary>
public sealed class LuaNodeEvent_VectorDrawer : LuaNodeEvent_CameraDrawHook
{
    public bool hasUICam;
    public bool hasMainCam;
    public bool hasAllCam;

    private Action<ScriptTable, Camera>? coreFuncMainCam;
    private Action<ScriptTable, Camera>? coreFuncUICam;
    private Action<ScriptTable, Camera>? coreFunc;

    protected override void FindFunctions()
    {
        coreFuncMainCam = hasMainCam ? Find<Camera>("OnDrawVectorMainCam") : null;
        coreFuncUICam = hasUICam ? Find<Camera>("OnDrawVectorUICam") : null;
        coreFunc = hasAllCam ? Find<Camera>("OnDrawVector") : null;
    }

    protected override void DrawVector(Camera camera)
    {
        var game = BraskGame.Instance;
        if (game != null && camera == game.mainCam)
            coreFuncMainCam?.Invoke(luaComp!, camera);
        if (game != null && camera == game.uiCam)
            coreFuncUICam?.Invoke(luaComp!, camera);
        coreFunc?.Invoke(luaComp!, camera);
    }
}

/// <summary>Bound for authors' tools; the game never draws marks.</summary>
public sealed class LuaNodeEvent_DrawGizmo : LuaNodeEvent
{
    protected override void FindFunctions()
    {
    }
}
