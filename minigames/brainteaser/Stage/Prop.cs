using System.Numerics;
using Engine;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>A thing in a scene: it breathes, grows under the finger, and wobbles if that is all it can do.</summary>
public sealed class Prop : Component
{
    private const float Held = 1.08f;
    private const float Breath = 0.01f;
    private const float BreathTime = 2;

    private SpriteRenderer? picture; // of a thing that is a single picture
    private float phase;
    private float growth = 1;
    private bool isHeld;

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
        isHeld = true;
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
}
