using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace PlateScrews;

/// <summary>Whose belly it is: he looks at the finger, giggles at each screw, and rejoices when all plates are off.</summary>
public sealed class Robot : Component
{
    private const float Joy = 0.5f; // after each screw

    public ScrewManager Board = null!;
    public UiRect Head = null!;
    public UiRect Eyes = null!;
    public Image Mouth = null!;
    public UiRect LeftArm = null!;
    public UiRect RightArm = null!;
    public UiRect Box = null!;

    /// <summary>The door in his belly, and what is behind it.</summary>
    public UiRect Door = null!;
    public UiRect Gift = null!;

    public Sprite Smile = null!;
    public Sprite Giggle = null!;
    public Sprite Puzzled = null!;
    public SoundClip ScrewSound = null!;
    public SoundClip PlaceSound = null!;
    public SoundClip GiggleSound = null!;
    public SoundClip ChainSound = null!;
    public SoundClip HitSound = null!;
    public SoundClip DropSound = null!;
    public SoundClip LaughSound = null!;
    public SoundClip UnlockSound = null!;
    public SoundClip NoSound = null!;
    public SoundClip CheerSound = null!;

    private readonly Cooldown hits = new();
    private SoundSource voice = null!;
    private Vector2 eyesAt;
    private Vector2 look;
    private float giggling;
    private float raised; // his arms, from 0 to 1
    private bool isGlad;

    protected override void OnCreate()
    {
        voice = Get<SoundSource>();
        eyesAt = Eyes.AnchorOffset;
    }

    protected override void OnStart()
    {
        Board.Lifted += _ => Laugh(Joy, ScrewSound);
        Board.Placed += _ => Laugh(Joy, PlaceSound);
        Board.Refused += () => voice.PlayOneShot(NoSound);
        Board.Unlocking += () => voice.PlayOneShot(UnlockSound);
        Board.Struck += Hear;
        Board.Dropped += () =>
        {
            voice.PlayOneShot(DropSound);
            Laugh(2 * Joy, LaughSound);
            Tweens.Kill(Box, complete: true);
            Box.PunchPosition(new Vector3(0, -16, 0), 0.4f, 3).For(Box);
        };
        Board.Finished += Rejoice;
    }

    protected override void OnUpdate()
    {
        var now = Time.Now;
        giggling = MathF.Max(0, giggling - Time.Step);
        var mouth = isGlad || giggling > 0 ? Giggle : Board.IsStuck ? Puzzled : Smile;
        if (Mouth.Sprite != mouth)
            Mouth.Sprite = mouth;

        var goal = FindLook(now);
        look = Vector2.Lerp(look, goal, 1 - MathF.Exp(-12 * Time.Step));
        Eyes.AnchorOffset = eyesAt + look;
        Eyes.LocalScale = new Vector3(1, now % 3.4f < 0.13f ? 0.12f : 1, 1);

        var shake = giggling > 0 || isGlad ? 2.5f * MathF.Sin(now * 26) : 0;
        Head.LocalAngles = new Vector3(0, 0, (1.2f * MathF.Sin(now * 1.7f)) + shake);
        var sway = (4 * MathF.Sin(now * 1.3f)) + (isGlad ? 8 * MathF.Sin(now * 14) : 0);
        LeftArm.LocalAngles = new Vector3(0, 0, sway - (165 * raised));
        RightArm.LocalAngles = new Vector3(0, 0, (165 * raised) - sway);
    }

    /// <summary>At the finger or the lifted screw; else here and there.</summary>
    private Vector2 FindLook(float now)
    {
        if (Input.AllTouches.Count > 0 && Board.uiCamera.RayThrough(Input.Pointer).Origin is var finger)
            return Toward(finger);
        if (Board.Current != null)
            return Toward(Board.Current.Transform.Position);
        if (Board.IsStuck)
            return new Vector2(11, 7); // up to "again"
        return new Vector2(8 * MathF.Sin(MathF.Floor(now / 1.9f) * 2.4f), 3 * MathF.Sin(MathF.Floor(now / 2.7f) * 1.7f));
    }

    private Vector2 Toward(Vector3 place)
    {
        var way = new Vector2(place.X - Eyes.Position.X, place.Y - Eyes.Position.Y);
        return way.Length() < 0.01f ? Vector2.Zero : Vector2.Normalize(way) * new Vector2(11, 7);
    }

    private void Laugh(float seconds, SoundClip sound)
    {
        if (giggling == 0)
            voice.PlayOneShot(GiggleSound, 0.5f);
        giggling = MathF.Max(giggling, seconds);
        voice.PlayOneShot(sound);
    }

    private void Hear(float speed)
    {
        if (speed >= 0.8f && hits.TryStart(0.12f))
            voice.PlayOneShot(speed > 3 ? HitSound : ChainSound, MathF.Min(1, speed / 4));
    }

    private void Rejoice()
    {
        isGlad = true;
        voice.PlayOneShot(CheerSound);
        Tweens.Number(0, 1, 0.35f, part => raised = part).Ease(Ease.OutBack).For(this);
        Tweens.Number(1, -0.3f, 0.45f, part => Door.LocalScale = new Vector3(part, 1, 1)).Ease(Ease.InOutQuad).Delay(0.15f).For(this);
        Gift.LocalScale = Vector3.Zero;
        Gift.ScaleTo(2, 0.5f).Ease(Ease.OutBack).Delay(0.4f).For(this);
    }
}
