using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Engine;
using War.Base;

namespace War.Script;

/// <summary>Small services on objects, events, pictures and texts that scripts use everywhere, also as <c>go:SetActiveEx(true)</c>.</summary>
public static class SceneObjectExtention
{
    private const float Never = float.NegativeInfinity;

    private static readonly Vector3[] cache4Vector3Array = new Vector3[4];

    /// <summary>What all grey pictures share; made when the first one needs it.</summary>
    public static Material? grayMaterial { get => Now.GrayMaterial; set => Now.GrayMaterial = value; }

    /// <summary>True for what is missing or destroyed.</summary>
    public static bool IsNull([NotNullWhen(false)] this object? o) => o is null or EngineObject { IsDestroyed: true };

    /// <summary>Has a click run an action, but not again before so many real seconds have passed.</summary>
    public static void AddIntervalListener(this Event self, Action action, float interval)
    {
        if (FindInterval(self, action) is { } known)
        {
            known.Last = Never;
            throw new ArgumentException("This listener has been added already. Remove it first.");
        }

        self.Add(new IntervalListener(action, interval).Hear);
    }

    public static void RemoveIntervalListener(this Event self, Action action)
    {
        if (FindInterval(self, action) is { } known)
            self.Remove(known.Hear);
        else
            SceneObjectPool.PrintError("Remove listener that hasn't added");
    }

    /// <summary>The corners of a rectangle in the world: lower left, upper left, upper right, lower right.</summary>
    /// <param name="newbuff">Whether the caller keeps the array. Otherwise the next call fills it again.</param>
    public static Vector3[] GetWorldCornersEx(this UiRect rect, bool newbuff)
    {
        var corners = newbuff ? new Vector3[4] : cache4Vector3Array;
        var (min, max) = (rect.Rect.Min, rect.Rect.Max);
        corners[0] = rect.PointToWorld(new Vector3(min, 0));
        corners[1] = rect.PointToWorld(new Vector3(min.X, max.Y, 0));
        corners[2] = rect.PointToWorld(new Vector3(max, 0));
        corners[3] = rect.PointToWorld(new Vector3(max.X, min.Y, 0));
        return corners;
    }

    /// <summary>Switches an object, also by one of its components. Anything else is ignored.</summary>
    public static void SetActive(this object? o, bool active)
    {
        if (!IsNull(o) && (o is Component component ? component.Object : o as SceneObject) is var found && found != null)
            found.Active = active;
    }

    /// <summary>Switches it on, whatever the number.</summary>
    public static void SetActive(this object? o, int value) => SetActive(o, true);

    /// <summary>Switches it off.</summary>
    public static void SetActive(this object? o) => SetActive(o, false);

    public static void SetActiveEx(this SceneObject? go, bool b)
    {
        if (go != null)
            go.Active = b;
    }

    public static Transform? FindEx(this Transform? go, string path)
    {
        if (go == null)
            return null;

        SceneObjectPool.PrintLog($"Find:{go.Object.Name}->{path}");
        var found = go.Object.FindChild(path);
        return found != null ? found.Transform : null;
    }

    public static void RemoveAllListeners(this object? o) => (o as StoredEvent)?.Clear();

    public static void RemoveListenersEx(this Event? go, Action? action)
    {
        if (go != null && action != null)
            go.Remove(action);
        else
            SceneObjectPool.PrintError($"RemoveListenersEx ERROR  go{go},action:{action}");
    }

    /// <summary>Takes the colour out of a picture, or gives it back.</summary>
    public static void SetGray(this Image image, bool val)
    {
        const string shader = "UI/Gray";
        if (val && grayMaterial == null && Shader.Find(shader) != null)
            grayMaterial = new Material { Shader = shader };
        if (!val || grayMaterial != null)
            image.Material = val ? grayMaterial : null;
    }

    public static void SetOutlineShadowColor(this Text text, Color outline, Color shadow)
    {
        var edge = text.Find<Outline>();
        if (edge != null)
            edge.Color = outline;

        var first = text.Find<Shadow>(); // which may be the same
        if (first != null)
            first.Color = shadow;
    }

    private static IntervalListener? FindInterval(Event clicked, Action action) =>
        clicked.Listeners.Select(static listener => listener.Target).OfType<IntervalListener>().FirstOrDefault(known => known.Action == action);

    private sealed class IntervalListener(Action action, float interval)
    {
        public Action Action => action;

        public float Last { get; set; } = Never;

        public void Hear()
        {
            if (Time.RealNow - Last < interval)
                return;

            Last = Time.RealNow;
            action();
        }
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public Material? GrayMaterial; }
}

/// <summary>The same for those who know it by this name.</summary>
public static class EngineObjectExtention
{
    public static void AddIntervalListener(Event self, Action action, float interval) => SceneObjectExtention.AddIntervalListener(self, action, interval);

    public static void RemoveIntervalListener(Event self, Action action) => SceneObjectExtention.RemoveIntervalListener(self, action);
}
