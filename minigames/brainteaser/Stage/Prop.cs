using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>A thing in a scene: it breathes, grows under the finger, wobbles if that is all it can do, and makes wobble what it is dropped on.</summary>
public sealed class Prop : Component
{
    private const float Held = 1.08f;
    private const float Breath = 0.01f;
    private const float BreathTime = 2;
    private const float Carried = 0.5f;

    private SpriteRenderer? picture; // of a thing that is a single picture
    private float phase;
    private float growth = 1;
    private bool isHeld;
    private Vector2 home;

    protected override void OnCreate()
    {
        Touch.ColliderOf(Object);
        var own = Find<SpriteRenderer>();
        if (own != null && own.Type == ImageType.Simple && own.Size == Vector2.Zero)
            picture = own;
        phase = Chance.Range(0, BreathTime);
    }

    protected override void OnMouseDown()
    {
        (isHeld, home) = (true, Touch.Flat(Transform.Position));
        if (picture == null)
            Transform.LocalScale *= Held;
        if (Object.Find<IHandled>() != null)
        {
            GameMgr.Instance.PlaySound(false, "PickUp", 0);
            return;
        }

        GameMgr.Instance.PlaySound(false, "Tick", 0);
        Wobble();
    }

    protected override void OnMouseUp()
    {
        if (!isHeld)
            return;

        isHeld = false;
        if (picture == null)
            Transform.LocalScale /= Held;
        if (!Input.IsCanceled && !GameMgr.Instance.IsPassed && Vector2.Distance(home, Touch.Flat(Transform.Position)) > Carried)
            Bump();
    }

    protected override void OnUpdate()
    {
        if (picture == null || picture.Sprite == null)
            return;

        growth += ((isHeld ? Held : 1) - growth) * MathF.Min(1, Time.Step * 20);
        var breath = 1 + (Breath * (1 + MathF.Sin((Time.Now + phase) * MathF.Tau / BreathTime)));
        picture.Size = picture.Sprite.Size * (growth * breath);
    }

    /// <summary>Says that it has noticed.</summary>
    public void Wobble()
    {
        if (!Tweens.IsRunning(this))
            Transform.PunchRotation(new Vector3(0, 0, 6), 0.4f, 4).Id(this);
    }

    /// <summary>No try is met with silence, even if nobody has thought of it.</summary>
    private void Bump()
    {
        var place = Touch.BoundsOf(Object).Center;
        var met = Scene.FindAll<Prop>().FindAll(other => other != this && Touch.BoundsOf(other.Object).Contains(place)).MinBy(static other => other.Transform.Position.Z);
        if (met == null)
            return;

        met.Wobble();
        GameMgr.Instance.Sound2.PlayOneShot(Pool.Instance.Find<SoundClip>("Tick")); // whoever knows more to say is heard, too
    }
}
