using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// A movement of an object and its children, shared by all that play it. Its file is written as in
/// <c>{ "Length": 1, "Loop": true, "Curves": { "Arm/Hand": { "Transform": { "LocalAngles.Z": [[0, 10], [0.5, 30]] } } } }</c>:
/// child, component, member, and keys of time and value.
/// </summary>
public sealed class AnimationClip : EngineObject
{
    /// <summary>The name of its file, without folder and ending.</summary>
    [NotStored]
    public string Name = "";

    /// <summary>In seconds; unless told, up to its last key or event.</summary>
    public float Length;

    /// <summary>Whether it starts over at its end.</summary>
    public bool Loop;

    /// <summary>How fast the ground passes below a walker, a second: an object that moves as fast doesn't slide on its feet.</summary>
    public Vector2 Speed;

    /// <summary>Calls of methods on the way. Code may add some; they count for everybody who plays the clip.</summary>
    public List<AnimationEvent> Events = [];

    private readonly ConditionalWeakTable<SceneObject, Pose> poses = [];

    internal List<ClipCurve> Curves { get; } = [];

    /// <summary>Puts an object and its children where the clip has them at a time. That needs no animator.</summary>
    public void Sample(SceneObject target, float time)
    {
        if (!poses.TryGetValue(target, out var pose) || pose.HasLostParts)
            poses.AddOrUpdate(target, pose = new Pose(target, [this]));
        pose.Show(this, time);
    }

    /// <summary>A time since the start as a time within the clip.</summary>
    internal float Wrap(double time)
    {
        if (!Loop || Length <= 0)
            return (float)Math.Clamp(time, 0, Length);

        var rest = (float)(time % Length);
        return rest < 0 ? rest + Length : rest;
    }
}

/// <summary>What one member of one component does during a clip.</summary>
/// <param name="Path">The child, seen from the object that plays the clip; empty for that object itself.</param>
/// <param name="Part">The number of the one part that it moves, as 2 for z, or -1 for all.</param>
/// <param name="Numbers">For members that are numbers, vectors or colours.</param>
/// <param name="Objects">For references, such as sprites.</param>
internal sealed record ClipCurve(string Path, Type Component, NamedMember Member, int Part, KeyLine? Numbers, (float Time, EngineObject? Value)[] Objects)
{
    public EngineObject? ObjectAt(float time)
    {
        var found = Objects[0].Value;
        foreach (var (start, value) in Objects)
            if (start <= time)
                found = value;
        return found;
    }
}

/// <summary>A call that a clip makes when it passes a time: to every component of the playing object that has the method.</summary>
public sealed class AnimationEvent
{
    public float Time;
    public string Method = "";

    // The method gets the one that its parameter is made for, or this whole record.
    public string Text = "";
    public float Number;
    public DataAsset? Asset;

    /// <summary>Makes the calls in turn and empties the list. Each is taken out first, since a call may advance the player and come here again.</summary>
    internal static void CallAll(List<AnimationEvent> passed, SceneObject target)
    {
        while (passed.Count > 0 && !target.IsDestroyed)
        {
            var next = passed[0];
            passed.RemoveAt(0);
            next.Call(target);
        }

        passed.Clear();
    }

    private void Call(SceneObject target)
    {
        foreach (var component in target.Audience)
        {
            if (component is IHearsAnimation)
                component.Run(static (component, passed) => ((IHearsAnimation)component).OnAnimationEvent(passed), this);
            var method = NamedMethods.Find(component.GetType(), Method, hasArgument: true);
            if (method != null)
                component.Run(static (component, call) => call.Method.Call(component, call.Event.ValueFor(call.Method.Parameter)), (Method: method, Event: this));
        }
    }

    private object? ValueFor(Type? parameter)
    {
        if (parameter == null || parameter.IsInstanceOfType(this))
            return this;
        if (parameter == typeof(string))
            return Text;
        if (parameter.IsAssignableTo(typeof(EngineObject)))
            return Asset;
        if (parameter.IsEnum)
            return Enum.ToObject(parameter, (int)Number);
        return Convert.ChangeType(Number, parameter);
    }
}

/// <summary>For components that want to hear of every event of their object's clips, whatever its method is called.</summary>
public interface IHearsAnimation
{
    void OnAnimationEvent(AnimationEvent passed);
}
