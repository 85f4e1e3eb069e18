using System.Numerics;
using System.Reflection;
using Engine;
using Scripting;
using War.UI;

namespace War.Script;

// Objects on the screen: their places, their components by name, events sent to them.
public partial class Utility
{
    private const int NumberValue = 1;
    private const int ColorValue = 2;

    /// <summary>The classes of components by the names under which scripts look for them. They may add names of their own.</summary>
    public static Dictionary<string, Type> componentMaps
    {
        get
        {
            RegisterComponentsOnce();
            return Now.Components;
        }
    }

    /// <summary>Puts a thing where another camera sees it at the same place as this one sees the first.</summary>
    public static void SyncPos(Transform? go, Camera? goCam, Camera? tCam, Transform? tT, Vector3 offset)
    {
        if (go == null || goCam == null || tCam == null || tT == null)
            return;

        var seen = goCam.WorldToViewport(go.Position);
        tT.Position = tCam.ViewportToWorld(new Vector2(seen.X, seen.Y), seen.Z) + offset;
    }

    /// <summary>Puts a part of the UI over a thing in the world.</summary>
    /// <param name="cv">The canvas of that part, which tells it itself.</param>
    /// <returns>False if something is missing.</returns>
    public static bool SyncPosUI(Transform? go, Camera? goCam, Canvas? cv, UiRect? tT, Vector2 offset)
    {
        if (go == null || goCam == null || tT == null)
            return false;

        if (go.Object.ActiveInScene)
            Place(tT, goCam, go.Position, offset);
        return true;
    }

    /// <summary>Puts a part of the UI over a point of the world.</summary>
    /// <returns>Where it hangs now, or just the offset if that can't be done.</returns>
    public static Vector3 SyncW2UI(Vector3 position, Camera? goCam, Canvas? cv, UiRect? tT, Vector2 offset) =>
        goCam != null && tT != null && Place(tT, goCam, position, offset) ? new Vector3(tT.AnchorOffset, 0) : new Vector3(offset, 0);

    public static void SyncPositionAndRotate(Transform src, Transform dst)
    {
        dst.Position = src.Position;
        dst.Rotation = src.Rotation;
    }

    /// <summary>The part of the screen that a rectangle covers.</summary>
    /// <param name="camera">The one that sees it; null if its canvas lies on the screen itself.</param>
    public static Rect UiRect2ScreenSpace(Camera? camera, UiRect uiRect)
    {
        var corners = SceneObjectExtention.GetWorldCornersEx(uiRect, newbuff: false);
        if (camera != null)
            corners = Array.ConvertAll(corners, camera.WorldToScreen);
        return new Rect(corners[0].X, corners[0].Y, Math.Abs(corners[3].X - corners[0].X), Math.Abs(corners[1].Y - corners[0].Y));
    }

    public static Vector2 GetTouchPosition() => Input.Pointer;

    /// <summary>Has an object hear of a pointer that there isn't.</summary>
    /// <param name="nType">-1 for what it takes as a click; for its press button, 2 is down and 3 is up; for its state button, 4 is up.</param>
    public static void ExecuteUIEvents(SceneObject? go, int nType)
    {
        if (go == null)
            return;

        var pointer = new PointerEvent();
        var (isPress, isState) = (go.Find<PressButton>() != null, go.Find<StateButton>() != null);
        if (nType == -1 && Pointers.Send<IPointerClick>(go, pointer, static (handler, pointer) => handler.OnPointerClick(pointer)))
            return;

        if (isPress && nType is -1 or 2)
            Pointers.Send<IPointerDown>(go, pointer, static (handler, pointer) => handler.OnPointerDown(pointer));
        else if ((isPress && nType == 3) || (isState && nType is -1 or 4))
            Pointers.Send<IPointerUp>(go, pointer, static (handler, pointer) => handler.OnPointerUp(pointer));
    }

    /// <summary>Puts an object and all below it on a layer.</summary>
    public static void SetLayer(SceneObject go, int layer)
    {
        go.Layer = layer;
        foreach (var child in go.Children)
            SetLayer(child, layer);
    }

    /// <summary>Sets a value for the shader that a renderer has for itself.</summary>
    /// <param name="type">1 for a number, 2 for a colour, anything else for a vector.</param>
    public static void SetMaterialBlockProperty(int type, Renderer r, string m_PropertyName, Vector4 v)
    {
        if (type == ColorValue)
            r.Values.Set(m_PropertyName, new Color(v.X, v.Y, v.Z, v.W));
        else if (type == NumberValue)
            r.Values.Set(m_PropertyName, v.X);
        else
            r.Values.Set(m_PropertyName, v);
    }

    /// <summary>A texture of the screen's size, to be given back.</summary>
    public static RenderTexture GetTemporaryRT() => RenderTexture.Borrow(Screen.Width, Screen.Height);

    public static void ReleaseTemporaryRT(RenderTexture rt) => rt.Return();

    public static List<TimelineOutput> TimelineOutputs(Timeline timelineAsset) => [.. timelineAsset.Outputs];

    public static bool IsObjNull(object? obj) => SceneObjectExtention.IsNull(obj);

    public static Array CreateInstance(Type T, int size) => Array.CreateInstance(T, size);

    /// <summary>Takes in all components of a library. Of equal names, the last one counts.</summary>
    public static void RegisterComponentByAssembly(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
            if (type.IsAssignableTo(typeof(Component)))
                Now.Components[type.Name] = type;
    }

    public static void RegisterComponentsOnce()
    {
        if (Now.HasComponents)
            return;

        Now.HasComponents = true;
        RegisterComponentByAssembly(typeof(Component).Assembly);
        RegisterComponentByAssembly(typeof(Utility).Assembly);
        foreach (var type in typeof(Utility).Assembly.GetTypes())
            if (type is { IsNested: false, Namespace: "War.UI" or "War.Script" })
                Now.Components[type.Name] = type;
        Log.Warning($"RegisterComponentsOncecount____:{Now.Components.Count}");
    }

    /// <summary>Finds an object below another one, and a component of it by the name of its class.</summary>
    public static Transform? FindPathAndTypeByParam(string? path, string? typeStr, Transform rootTrans, out Component? component)
    {
        var found = FindBelow(rootTrans, path);
        component = found != null && typeStr != null && componentMaps.TryGetValue(typeStr, out var type) ? found.Find(type) : null;
        return found != null ? found.Transform : null;
    }

    /// <summary>Fills a script's object with components, as in <c>{ title = { path = "Top/Title", type = "Text", isstr = true } }</c>.</summary>
    /// <returns>False if there is nothing to look for or in. What is only missing is logged.</returns>
    public static bool BatchFindByTable(ScriptTable? luaObj, Transform? rootTrans, ScriptTable? luaTable)
    {
        if (luaObj == null || luaTable == null)
        {
            Log.Error("luaObj or luatable is null.");
            return false;
        }

        if (rootTrans == null)
        {
            Log.Error("rootTrans is null.");
            return false;
        }

        foreach (var (name, wish) in luaTable.Pairs<string, ScriptTable>())
        {
            var component = FindWished(rootTrans, wish, out var trouble);
            if (trouble == null)
                luaObj.Set(name, component);
            else
                Log.Error(trouble);
        }

        return true;
    }

    /// <summary>Begins the numbers of <see cref="GenerateNum"/> anew.</summary>
    public static void SetSeed(ulong seed) => Now.NextNumber = seed;

    /// <summary>A whole number from 0 to 32767, the same ones after the same seed.</summary>
    public static double GenerateNum()
    {
        Now.NextNumber = (Now.NextNumber * 214013) + 2531011;
        return (Now.NextNumber >> 16) & 0x7FFF;
    }

    private static bool Place(UiRect placed, Camera camera, Vector3 position, Vector2 offset)
    {
        var seen = camera.WorldToScreen(position);
        if (placed.Object.Parent == null || placed.Object.Parent.Transform is not UiRect parent || parent.LocalPoint(new Vector2(seen.X, seen.Y)) is not { } point)
            return false;

        placed.AnchorOffset = point + offset;
        return true;
    }

    private static SceneObject? FindBelow(Transform root, string? path) => string.IsNullOrEmpty(path) ? root.Object : root.Object.FindChild(path);

    private static Component? FindWished(Transform root, ScriptTable wish, out string? trouble)
    {
        if (!wish.Find<bool>("isstr"))
        {
            trouble = $"no_this_string not string->{wish.Find<object>("type")}";
            return null;
        }

        var name = wish.Find<string>("type") ?? "";
        var found = FindBelow(root, wish.Find<string>("path"));
        var type = componentMaps.GetValueOrDefault(name);
        var component = found != null && type != null ? found.Find(type) : null;
        trouble = found == null ? $"{root.Object.Name} -> {name} not found."
            : type == null ? $"no_this_type.{name}' type."
            : component == null ? $"{root.Object.Name} -> {name} component not found!"
            : null;
        return component;
    }
}
