using System.Numerics;
using Engine;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>What a wrong answer gets: somebody reacts, and the thing goes back to where it was.</summary>
public sealed class Reply : Component
{
    private const float Moved = 0.3f;
    private const float Lasting = 1.2f;

    /// <summary>Where it is the wrong thing to drop. Without a place, it is wrong to tap it.</summary>
    public List<Transform> To = [];

    /// <summary>Who does something, in <see cref="Clip"/>.</summary>
    public Animation? Actor;
    public AnimationClip? Clip;

    /// <summary>What appears for a moment.</summary>
    public SceneObject? Shown;

    /// <summary>A sound of the game's own.</summary>
    public string Sound = "";

    private Vector2 home;
    private bool isHeld;

    protected override void OnMouseDown()
    {
        isHeld = true;
        if (Tweens.IsRunning(this))
            Tweens.Kill(this); // it is taken again on its way home
        else
            home = Touch.Flat(Transform.Position);
    }

    protected override void OnMouseUp()
    {
        var drag = Find<DragBehavior>();
        if (!isHeld || (drag != null && !drag.Enabled))
            return;

        isHeld = false;
        if (Input.IsCanceled)
            return;

        var isMoved = Vector2.Distance(home, Touch.Flat(Transform.Position)) > Moved;
        if (isMoved && To.Exists(IsHere))
        {
            Give();
            if (Find<MoveToTarget>() == null) // else it knows its way home
                Transform.MoveTo(new Vector3(home, Transform.Position.Z), 0.4f).Ease(Ease.InOutQuad).Delay(0.5f).Id(this);
        }
        else if (!isMoved && To.Count == 0)
        {
            Give();
        }
    }

    /// <summary>Says that this was wrong.</summary>
    public void Give()
    {
        if (Find<ClickBehavior>() == null) // which marks it by itself
            GameMgr.Instance.PlayErrorX(false, new Vector3(Touch.BoundsOf(Object).Center, 0), 1, true);
        if (Sound != "")
            GameMgr.Instance.PlaySound(false, Sound, 1);
        if (Shown != null)
            Show(Shown);
        if (Actor != null && Clip != null)
            Act(Actor, Clip);
    }

    private bool IsHere(Transform place)
    {
        var (own, other) = (Touch.BoundsOf(Object), Touch.BoundsOf(place.Object));
        return own.Contains(other.Center) || other.Contains(own.Center);
    }

    private static void Show(SceneObject shown)
    {
        shown.Active = true;
        Tweens.CallLater(Lasting, () => shown.Active = false).For(shown);
    }

    private static void Act(Animation actor, AnimationClip clip)
    {
        if (Tweens.IsRunning(actor))
            return;

        var usual = actor.Clip;
        if (!actor.Clips.Contains(clip))
            actor.Clips.Add(clip);
        actor.Play(clip.Name);
        Tweens.CallLater(Lasting, () => actor.Play(usual != null ? usual.Name : null)).For(actor);
    }
}
