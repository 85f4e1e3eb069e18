using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Makes tweens and runs them. Most methods extend what they move, as in <c>transform.MoveTo(…)</c>; scripts call them
/// plainly, as in <c>Tweens.MoveTo(transform, …)</c>.
/// </summary>
public static partial class Tweens
{
    private const int MostMadeMeanwhile = 1000;

    private static readonly List<Tween> running = [];

    public static Sequence Sequence() => new();

    /// <summary>Makes a call after some seconds.</summary>
    public static Tween CallLater(float seconds, Action callback) => new Interval(seconds).OnComplete(callback);

    /// <summary>Tells each value on the way from one number to another.</summary>
    public static Tween Number(float from, float to, float duration, Action<float> set) => To(null, () => from, set, to, duration);

    /// <summary>Tells each value on the way from one point to another.</summary>
    public static Tween Point(Vector3 from, Vector3 to, float duration, Action<Vector3> set) => To(null, () => from, set, to, duration);

    /// <summary>Changes a number of anything: <c>Tweens.To(camera, () => camera.Size, size => camera.Size = size, 5, 1)</c>.</summary>
    public static Tween To(object? target, Func<float> get, Action<float> set, float goal, float duration) =>
        new Motion(target, () => Vector4.UnitX * get(), value => set(value.X), Vector4.UnitX * goal, duration);

    /// <inheritdoc cref="To(object?, Func{float}, Action{float}, float, float)"/>
    public static Tween To(object? target, Func<Vector3> get, Action<Vector3> set, Vector3 goal, float duration) =>
        new Motion(target, () => new Vector4(get(), 0), value => set(value.AsVector3()), new Vector4(goal, 0), duration);

    /// <summary>Changes a number by its name, as in <c>Tweens.NamedTo(camera, "FieldOfView", 40, 1)</c>. "Color.A" is one as well.</summary>
    public static Tween NamedTo(EngineObject target, string member, float goal, float duration)
    {
        var found = NamedMember.Find(target.GetType(), member);
        return found != null && found.Count == 1
            ? To(target, () => found.Get(target).X, value => found.Set(target, new Vector4(value, 0, 0, 0)), goal, duration)
            : throw new ArgumentException($"{target} has no number \"{member}\".");
    }

    /// <summary>Ends tweens where they are.</summary>
    /// <param name="targetOrId">What they move, or their <see cref="Tween.Id"/>. A scene object stands for all its components.</param>
    /// <param name="complete">Whether they jump to their ends first.</param>
    /// <returns>How many there were.</returns>
    public static int Kill(object targetOrId, bool complete = false)
    {
        var found = Find(targetOrId);
        foreach (var tween in found)
        {
            if (complete)
                tween.Complete();
            else
                tween.Kill();
        }

        return found.Count;
    }

    /// <summary>Ends, without a word, those that would call certain code: that of a game which is over.</summary>
    public static void DropCallers(Predicate<Assembly> code)
    {
        foreach (var tween in running)
            if (tween.Calls.Any(call => LeadsTo(call, code, [])))
                tween.Drop();
    }

    /// <summary>Has the tweens of a target or id stand still until <see cref="Resume"/>.</summary>
    public static void Pause(object targetOrId) => Find(targetOrId).ForEach(static tween => tween.Pause());

    public static void Resume(object targetOrId) => Find(targetOrId).ForEach(static tween => tween.Resume());

    /// <summary>Whether a tween moves that target, or has that id.</summary>
    public static bool IsRunning(object targetOrId) => Find(targetOrId).Count > 0;

    internal static void Add(Tween tween) => running.Add(tween);

    /// <inheritdoc cref="Tween.Leave"/>
    internal static void Leave(SceneObject copy)
    {
        foreach (var tween in running)
            tween.Leave(copy);
    }

    /// <summary>Moves on those that move in frames, or else those that move in steps of physics.</summary>
    internal static void Run(bool isFixedStep)
    {
        // Those made meanwhile start at once, but if one always makes the next, the frame has to end all the same.
        var most = running.Count + MostMadeMeanwhile;
        for (var i = 0; i < Math.Min(running.Count, most); i++)
        {
            var tween = running[i];
            if (tween.IsDone || tween.IsPart)
                continue;

            if (tween.IsOrphaned)
                tween.Drop();
            else if (tween.IsFixed == isFixedStep && !tween.IsPaused)
                Run(tween);
        }

        running.RemoveAll(static tween =>
        {
            if (tween.IsDone && !tween.IsPart)
                tween.Forget();
            return tween.IsDone || tween.IsPart;
        });
    }

    internal static void Reset()
    {
        running.Clear();
        Shake.Reset();
    }

    private static void Run(Tween tween)
    {
        try
        {
            tween.Run();
        }
        catch (Exception error)
        {
            tween.Drop();
            Log.Error(error, $"a tween of {tween.Target ?? tween.Key ?? "nobody"}");
        }
    }

    /// <summary>Our own lambdas keep the functions of the caller as their fields.</summary>
    /// <param name="seen">They may keep themselves, too, as in a timer that begins itself anew.</param>
    private static bool LeadsTo(Delegate? call, Predicate<Assembly> code, HashSet<object> seen)
    {
        if (call == null || code(call.Method.Module.Assembly))
            return call != null;

        return call.Target is { } closure && closure.GetType().IsDefined(typeof(CompilerGeneratedAttribute)) && seen.Add(closure)
            && closure.GetType().GetFields().Any(field => field.GetValue(closure) is Delegate inner && LeadsTo(inner, code, seen));
    }

    private static List<Tween> Find(object targetOrId) =>
        running.FindAll(tween => !tween.IsDone && !tween.IsPart && Belongs(tween, targetOrId));

    private static bool Belongs(Tween tween, object targetOrId) =>
        targetOrId.Equals(tween.Target) || targetOrId.Equals(tween.Key)
        || (targetOrId is SceneObject owner && tween.Target is Component component && component.Object == owner);
}
