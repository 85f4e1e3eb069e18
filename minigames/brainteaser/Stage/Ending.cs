using System.Numerics;
using Engine;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>
/// Turns a solved scene into the picture in which the story ends: what is in both goes to its new place, what is new pops up,
/// and what isn't needed any more leaves.
/// </summary>
public sealed class Ending : Component
{
    private const float Way = 0.45f;
    private const float Leaving = 0.3f;
    private const float Large = 5; // what is larger fades

    private float late;

    public void Play(SceneObject template)
    {
        var end = Scene.Create(template, Object);
        end.Transform.LocalPosition = Vector3.Zero;
        Turn(Object, end, end);
    }

    private void Turn(SceneObject before, SceneObject after, SceneObject end)
    {
        var known = before.Children.ToList().FindAll(thing => thing != end && thing.Find<Renderer>(In.AllChildren) != null);
        foreach (var next in after.Children.ToList())
        {
            var last = known.Find(thing => thing.Name == next.Name);
            if (last == null && next.Find<Entrance>() == null)
                last = FindBelow(known, next.Name);
            known.Remove(last!);
            if (next.Name == "Place")
                ChangePlace(last!, next);
            else if (last == null || !last.ActiveInScene || !IsSeen(last))
                Enter(next);
            else if (IsGroup(next))
                Turn(last, next, end);
            else
                Follow(last, next);
        }

        foreach (var old in known)
            Leave(old);
    }

    /// <summary>What stood in a group before may stand alone in the end.</summary>
    private static SceneObject? FindBelow(List<SceneObject> things, string name)
    {
        foreach (var thing in things)
            foreach (var picture in IsGroup(thing) || thing.Find<Decor>() != null ? thing.FindAll<Transform>(In.AllChildren) : [])
                if (picture.Object.Name == name && picture.Object.Find<Renderer>(In.AllChildren) != null)
                    return picture.Object;
        return null;
    }

    private static bool IsGroup(SceneObject thing) => thing.Find<Renderer>() == null && thing.Find<SortingGroup>() == null;

    private static bool IsSeen(SceneObject thing)
    {
        var picture = thing.Find<SpriteRenderer>();
        return picture == null || picture.Enabled;
    }

    private static bool IsLarge(SpriteRenderer picture) => MathF.Max(picture.Bounds.Size.X, picture.Bounds.Size.Y) > Large;

    private static void Follow(SceneObject last, SceneObject next)
    {
        var (from, to) = (last.Transform, next.Transform);
        var (place, angles, scale) = (to.LocalPosition, to.LocalAngles, to.LocalScale);
        (to.Position, to.Rotation) = (from.Position with { Z = 0 }, from.Rotation);
        if (MathF.Sign(from.LocalScale.X) == MathF.Sign(scale.X))
            to.LocalScale = from.LocalScale;
        to.MoveLocalTo(place, Way).Ease(Ease.InOutQuad);
        to.TurnLocalTo(angles, Way).Ease(Ease.InOutQuad);
        to.ScaleTo(scale, Way).Ease(Ease.InOutQuad);
        last.Active = false;
    }

    private void Enter(SceneObject next)
    {
        if (next.Find<Entrance>() != null)
            return;

        var picture = next.Find<SpriteRenderer>();
        if (picture != null && IsLarge(picture))
        {
            var opacity = picture.Color.A;
            picture.Color.A = 0;
            picture.FadeTo(opacity, Way);
            return;
        }

        var scale = next.Transform.LocalScale;
        late += 0.08f;
        next.Transform.LocalScale = scale * 0.001f;
        next.Transform.ScaleTo(scale, 0.4f).Ease(Ease.OutBack).Delay(Way + late);
    }

    private static void Leave(SceneObject old)
    {
        if (!old.ActiveInScene || !IsSeen(old))
            return;

        var pictures = old.FindAll<SpriteRenderer>(In.Children);
        if (pictures.Exists(IsLarge))
            pictures.ForEach(static picture => picture.FadeTo(0, Leaving));
        else
            old.Transform.ScaleTo(old.Transform.LocalScale * 0.001f, Leaving).Ease(Ease.InBack);
        Tweens.CallLater(Leaving, () => old.Active = false).For(old);
    }

    /// <summary>The old place lies over the new one until it has faded.</summary>
    private static void ChangePlace(SceneObject last, SceneObject next)
    {
        var (old, made) = (last.FindAll<SpriteRenderer>(In.AllChildren), next.FindAll<SpriteRenderer>(In.AllChildren));
        if (old.Count > 0 && made.Count > 0 && old[0].Sprite == made[0].Sprite)
        {
            next.Active = false;
            return;
        }

        foreach (var picture in old)
        {
            picture.SortingOrder += 5;
            picture.FadeTo(0, Way);
        }
    }
}

/// <summary>For what comes into the last picture from somewhere, and not at once.</summary>
public sealed class Entrance : Component
{
    /// <summary>Where it is before, seen from its place.</summary>
    public Vector3 From = new(0, -10, 0);
    public float Delay;
    public float Duration = 0.8f;

    protected override void OnCreate()
    {
        var place = Transform.LocalPosition;
        Transform.LocalPosition = place + From;
        Transform.MoveLocalTo(place, Duration).Ease(Ease.OutQuad).Delay(Delay);
    }
}
