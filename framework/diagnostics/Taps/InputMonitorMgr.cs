using System.Numerics;
using Engine;

namespace War.Base;

/// <summary>Calls the scripts when the player enters a hidden sequence of taps and, if asked for, draws a circle after it.</summary>
public class InputMonitorMgr : Component
{
    private const int LeastSamples = 10;
    private const float SampleDistance = 10;

    private readonly List<InputMonitor> asked = [];
    private readonly List<Vector2> gestureDetector = [];

    /// <summary>What the scripts set. Here it makes no difference, since the mouse is a finger too.</summary>
    public bool isUseTouch = true;

    public static InputMonitorMgr Instance
    {
        get
        {
            if (Now.Instance != null)
                return Now.Instance;

            Log.Info("Creater InputMonitorMgr SceneObject !!!!!!!!!");
            var holder = Scene.Create("InputMonitorMgr");
            Scene.Keep(holder);
            return Now.Instance = holder.Add<InputMonitorMgr>();
        }
    }

    /// <param name="inputKeys">The thirds of the screen, 1 to 3 from the left.</param>
    /// <param name="isGestureDone">Whether a circle has to follow the taps.</param>
    public void AddInputMonitor(string? eventName, Action? callback, int[]? inputKeys, bool isGestureDone, bool isTouch)
    {
        isUseTouch = isTouch;
        if (string.IsNullOrEmpty(eventName))
            Log.Error("eventName is null !!!!");
        else if (inputKeys == null)
            Log.Error("inputKeys is null !!!!");
        else if (callback == null)
            Log.Error("callback is null !!!!");
        else
            Now.MonitorList.Add(eventName, new InputMonitor(callback, isGestureDone, new DebugSecret(inputKeys)));
    }

    public void RemoveInputMonitor(string? eventName)
    {
        isUseTouch = true;
        if (string.IsNullOrEmpty(eventName))
            Log.Error("eventName is null !!!!");
        else
            Now.MonitorList.Remove(eventName);
    }

    /// <summary>Follows the finger, and tells whether it has come full circle.</summary>
    public bool isGestureDone()
    {
        Sample();
        if (gestureDetector.Count < LeastSamples)
            return false;

        var (sum, length, previous) = (Vector2.Zero, 0f, Vector2.Zero);
        for (var i = 1; i < gestureDetector.Count - 1; i++)
        {
            var segment = gestureDetector[i] - gestureDetector[i - 1];
            if (Vector2.Dot(previous, segment) < 0)
            {
                gestureDetector.Clear();
                return false;
            }

            sum += segment;
            length += segment.Length();
            previous = segment;
        }

        var size = Screen.Width + Screen.Height;
        if (length <= size / 4 || sum.Length() >= size / 8)
            return false;

        gestureDetector.Clear();
        return true;
    }

    protected override void OnUpdate()
    {
        if (Now.MonitorList.Count == 0)
            return;

        var isCircle = isGestureDone();
        asked.Clear();
        asked.AddRange(Now.MonitorList.Values); // a callback may add or remove some
        foreach (var monitor in asked)
        {
            if (!monitor.ds.Check() || (monitor.isGestureDone && !isCircle))
                continue;

            monitor.ds.Reset();
            monitor.callback();
        }
    }

    protected override void OnDestroy() => Now.Instance = null;

    private void Sample()
    {
        if (Input.AllTouches.Count != 1 || Input.AllTouches[0].Phase >= TouchPhase.Ended)
        {
            gestureDetector.Clear();
            return;
        }

        var point = Input.AllTouches[0].Position;
        if (gestureDetector.Count == 0 || Vector2.Distance(point, gestureDetector[^1]) > SampleDistance)
            gestureDetector.Add(point);
    }

    public readonly record struct InputMonitor(Action callback, bool isGestureDone, DebugSecret ds);

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public readonly Dictionary<string, InputMonitor> MonitorList = [];
        public InputMonitorMgr? Instance;
    }
}
