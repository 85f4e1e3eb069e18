using System.Numerics;
using Engine;

namespace WexoShadowTrick;

/// <summary>Small questions about the screen.</summary>
public sealed class TollinToolKit : TollinSingleton<TollinToolKit>
{
    private readonly List<RaycastHit> found = [];

    public enum DeviceDPIType
    {
        iPad,
        Normal,
        AndroidNarrow,
        iPhoneX,
        SuperNarrow,
    }

    public DeviceDPIType CurrentDeviceDpi => ((float)Screen.Height / Screen.Width) switch
    {
        > 1.3f and < 1.4f => DeviceDPIType.iPad,
        > 1.8f and < 2.1f => DeviceDPIType.AndroidNarrow,
        > 2.1f and < 2.2f => DeviceDPIType.iPhoneX,
        > 2.2f => DeviceDPIType.SuperNarrow,
        _ => DeviceDPIType.Normal,
    };

    /// <summary>Whether the first finger is over a button or something else of the interface.</summary>
    public bool IsOnUI() => Input.AllTouches.Count > 0 && IsOnUI(Input.AllTouches[0].Position);

    public bool IsOnUI(Vector2 position) => IsOnUI(position, out _);

    /// <param name="hits">What lies there, the uppermost first. Valid until the next question.</param>
    public bool IsOnUI(Vector2 position, out List<RaycastHit> hits)
    {
        found.Clear();
        Pointers.RaycastAll(new PointerEvent { Position = position }, found);
        hits = found;
        return found.Count > 0;
    }

    /// <summary>Where a point is seen; one behind the camera is mirrored through the corner, so that it is never taken for one before it.</summary>
    public Vector3 WorldToScreenPosition(Camera camera, Vector3 world)
    {
        var seen = camera.WorldToScreen(world);
        return seen.Z < 0 ? -seen : seen;
    }

    public Vector2 ScreenToGuiPosition(UiRect canvasRect, Vector2 screen) => canvasRect.LocalPoint(screen) ?? default;

    /// <param name="uiCamera">The canvas knows its camera itself.</param>
    public Vector2 WorldToGUIPosition(Vector3 world, Camera mainCamera, Camera? uiCamera, UiRect canvasRect)
    {
        var seen = WorldToScreenPosition(mainCamera, world);
        return ScreenToGuiPosition(canvasRect, new Vector2(seen.X, seen.Y));
    }

    /// <summary>The component that stands on the level's root.</summary>
    public T? GetCurrentLevel<T>() where T : Component
    {
        var level = WexoShadowTrickEnter.Instance.gameObj;
        var component = level == null ? null : level.Find<T>();
        if (component == null)
            Log.Error("关卡预制体上没有组件-->" + typeof(T).Name);
        return component;
    }
}
