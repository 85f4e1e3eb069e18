using System.Numerics;

namespace Engine;

/// <summary>For components that have to follow when a clip has changed their members.</summary>
public interface IAnimationHook
{
    void OnAnimated();
}

/// <summary>
/// All that some clips move on an object and its children. It keeps the values that it found there: what a clip leaves
/// alone goes back to them.
/// </summary>
internal sealed class Pose
{
    private readonly List<Place> places = [];
    private readonly Dictionary<AnimationClip, int[]> placesOf = [];
    private readonly IAnimationHook[] hooks;
    private readonly PoseValues rest;
    private readonly PoseValues shown;

    public Pose(SceneObject root, IEnumerable<AnimationClip> clips)
    {
        Root = root;
        foreach (var clip in clips)
            if (clip != null && !placesOf.ContainsKey(clip))
                placesOf[clip] = [.. clip.Curves.Select(curve => FindPlace(clip, curve))];

        hooks = [.. places.Select(place => place.Target).OfType<IAnimationHook>().Distinct()];
        rest = MakeValues();
        shown = MakeValues();
        Read(rest);
    }

    public SceneObject Root { get; }

    /// <summary>Whether something that it moves was destroyed: another may stand there now.</summary>
    public bool HasLostParts => places.Exists(static place => place.Target.IsDestroyed);

    public bool Has(AnimationClip clip) => placesOf.ContainsKey(clip);

    public PoseValues MakeValues() => new(places.Count);

    public void Rest(PoseValues values) => values.Take(rest);

    /// <summary>For each place, whether one of the clips moves it.</summary>
    public bool[] FindMoved(IEnumerable<AnimationClip?> clips)
    {
        var isMoved = new bool[places.Count];
        foreach (var clip in clips)
            if (clip != null)
                foreach (var place in placesOf[clip])
                    if (place >= 0)
                        isMoved[place] = true;
        return isMoved;
    }

    /// <summary>Takes the values as they are now.</summary>
    public void Read(PoseValues values)
    {
        for (var i = 0; i < places.Count; i++)
        {
            var (target, member) = places[i];
            if (target.IsDestroyed)
                continue;
            if (member.IsObject)
                values.Objects[i] = member.GetObject(target);
            else
                values.Numbers[i] = member.Get(target);
        }
    }

    /// <summary>Puts what a clip moves to where it is at a time; the rest of the values stays.</summary>
    public void Sample(AnimationClip clip, double time, PoseValues values)
    {
        if (!placesOf.TryGetValue(clip, out var ofClip))
            return;

        var within = clip.Wrap(time);
        for (var i = 0; i < ofClip.Length; i++)
        {
            var curve = clip.Curves[i];
            if (ofClip[i] < 0)
                continue;
            if (curve.Part >= 0)
                values.Numbers[ofClip[i]][curve.Part] = curve.Numbers!.At(within).X;
            else if (curve.Numbers != null)
                values.Numbers[ofClip[i]] = curve.Numbers.At(within);
            else
                values.Objects[ofClip[i]] = curve.ObjectAt(within);
        }
    }

    /// <summary>Goes a part of the way from one pose to another; angles go the shorter way, objects change in the middle.</summary>
    public void Mix(PoseValues from, PoseValues to, float part, PoseValues result)
    {
        for (var i = 0; i < places.Count; i++)
        {
            var (a, b) = (from.Numbers[i], to.Numbers[i]);
            if (places[i].Member.IsAngle)
                a += Vector4.Round((b - a) / 360) * 360;
            result.Numbers[i] = Vector4.Lerp(a, b, part);
            result.Objects[i] = part < 0.5f ? from.Objects[i] : to.Objects[i];
        }
    }

    /// <summary>Moves the objects.</summary>
    public void Write(PoseValues values)
    {
        for (var i = 0; i < places.Count; i++)
            Write(i, values);
        CallHooks();
    }

    /// <summary>Shows one clip alone, without any mixing. What it leaves alone isn't touched.</summary>
    public void Show(AnimationClip clip, double time)
    {
        var ofClip = placesOf[clip];
        for (var curve = 0; curve < ofClip.Length; curve++)
            if (ofClip[curve] is >= 0 and var i && clip.Curves[curve].Part >= 0 && !places[i].Target.IsDestroyed)
                shown.Numbers[i] = places[i].Member.Get(places[i].Target); // the other parts stay

        Sample(clip, time, shown);
        foreach (var i in ofClip)
            if (i >= 0)
                Write(i, shown);
        CallHooks();
    }

    private void Write(int i, PoseValues values)
    {
        var (target, member) = places[i];
        if (target.IsDestroyed)
            return;
        if (member.IsObject)
            member.SetObject(target, values.Objects[i]);
        else
            member.Set(target, values.Numbers[i]);
    }

    private void CallHooks()
    {
        foreach (var hook in hooks)
            if (!((Component)hook).IsDestroyed)
                hook.OnAnimated();
    }

    private int FindPlace(AnimationClip clip, ClipCurve curve)
    {
        var child = Root.FindChild(curve.Path);
        var target = child == null || curve.Component == typeof(SceneObject) ? child : (EngineObject?)child.Find(curve.Component);
        if (target == null)
        {
            Log.Warning($"{Root}: the clip {clip.Name} moves the {curve.Component.Name} of \"{curve.Path}\", which isn't there");
            return -1;
        }

        var place = new Place(target, curve.Member);
        var known = places.IndexOf(place);
        if (known >= 0)
            return known;

        places.Add(place);
        return places.Count - 1;
    }

    private readonly record struct Place(EngineObject Target, NamedMember Member);
}

/// <summary>One value for each place of a <see cref="Pose"/>.</summary>
internal sealed class PoseValues(int count)
{
    public Vector4[] Numbers { get; } = new Vector4[count];

    public object?[] Objects { get; } = new object?[count];

    public void Take(PoseValues other)
    {
        other.Numbers.CopyTo(Numbers, 0);
        other.Objects.CopyTo(Objects, 0);
    }

    /// <summary>Takes the values of all places but the marked ones.</summary>
    public void TakeExcept(bool[] marked, PoseValues other)
    {
        for (var i = 0; i < marked.Length; i++)
            if (!marked[i])
                (Numbers[i], Objects[i]) = (other.Numbers[i], other.Objects[i]);
    }
}
