using Engine;
using Scripting;

namespace lib_Tarnvo;

/// <summary>A picture on its way through a camera's effects.</summary>
public sealed class RenderTexture2
{
    public RenderTexture? src;

    /// <summary>Has to be filled: <c>images.dest:Draw(images.src, material)</c></summary>
    public RenderTexture? dest;
}

/// <summary>Lets a script change the picture of its object's camera.</summary>
public abstract class LuaNodeEvent_Image : LuaNodeEvent, IImageEffect
{
    private Action<ScriptTable, RenderTexture2>? image;
    private RenderTexture2? images;

    public abstract bool IsForSolid { get; }

    public void Draw(RenderTexture source, RenderTexture target)
    {
        if (image == null)
        {
            target.Draw(source);
            return;
        }

        (images!.src, images.dest) = (source, target);
        image(luaComp!, images);
    }

    protected override void FindFunctions()
    {
        image = Find<RenderTexture2>("OnImageEffect");
        if (image != null)
            images ??= new RenderTexture2();
    }
}

/// <summary>Once the solid things are drawn, and before all that they shine through.</summary>
public sealed class LuaNodeEvent_RenderImageOpaque : LuaNodeEvent_Image
{
    public override bool IsForSolid => true;
}

/// <summary>The moments of a picture, for an object with a camera or with something to see.</summary>
public sealed class LuaNodeEvent_Render : LuaNodeEvent_Image
{
    private Action<ScriptTable>? before;
    private Action<ScriptTable>? after;
    private Action<ScriptTable>? beforeDrawn;
    private Action<ScriptTable>? afterScene;
    private Renderer? renderer;

    public override bool IsForSolid => false;

    protected override void FindFunctions()
    {
        base.FindFunctions();
        (before, after) = (Find("OnPreRender"), Find("OnPostRender"));
        (beforeDrawn, afterScene) = (Find("OnBeforeDrawn"), Find("OnAfterScene"));
    }

    protected override void OnEnable()
    {
        renderer = Find<Renderer>();
        Camera.Drawing += Begin;
        Camera.Drawn += End;
    }

    protected override void OnDisable()
    {
        Camera.Drawing -= Begin;
        Camera.Drawn -= End;
    }

    private void Begin(Camera camera)
    {
        if (camera.Object == Object)
            before?.Invoke(luaComp!);
        if (beforeDrawn != null && renderer != null && renderer.IsRunning && camera.Sees(renderer))
            beforeDrawn(luaComp!);
    }

    private void End(Camera camera)
    {
        if (camera.Object == Object)
            after?.Invoke(luaComp!);
        afterScene?.Invoke(luaComp!);
    }
}
