using System.Numerics;
using Engine;

namespace BubbleShooterEnter;

/// <summary>The puffer who spits the bubbles: he breathes, turns to where he aims, and is thin for a moment after a shot.</summary>
[Needs(typeof(SpriteRenderer))]
public sealed class Puffer : Component
{
    public Sprite Glad = null!;
    public Sprite Sad = null!;

    private const float Breath = 0.02f;
    private const float Full = 0.09f;
    private const float Lean = 0.16f; // of the angle at which he aims

    private Vector3 size;
    private float cheeks;
    private float thin;
    private float lean;

    /// <summary>Where he aims, in degrees; null if he doesn't.</summary>
    public float? Aim { get; set; }

    /// <summary>Where he looks while he doesn't aim, in degrees.</summary>
    public float Glance { get; set; }

    public void Cheer()
    {
        Get<SpriteRenderer>().Sprite = Glad;
        Transform.PunchPosition(new Vector3(0, 0.5f, 0), 1, swings: 3);
    }

    public void Weep() => Get<SpriteRenderer>().Sprite = Sad;

    public void Spit()
    {
        thin = 1;
        Aim = null;
    }

    protected override void OnCreate() => size = Transform.LocalScale;

    protected override void OnUpdate()
    {
        var pace = 1 - MathF.Exp(-10 * Time.Step);
        cheeks += ((Aim == null ? 0 : Full) - cheeks) * pace;
        lean += (((Aim ?? Glance) * -Lean) - lean) * pace;
        thin *= MathF.Exp(-5 * Time.Step);
        var breath = Breath * MathF.Sin(Time.Now * 2.5f);
        Transform.LocalScale = size * new Vector3(1 + cheeks + breath - (0.22f * thin), 1 + (cheeks / 2) - breath + (0.08f * thin), 1);
        Transform.LocalAngles = new Vector3(0, 0, lean);
    }
}
