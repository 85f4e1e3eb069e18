using System.Numerics;
using Engine;

namespace DogAndDog;

/// <summary>A pet, which rolls until it meets somebody. Its object's name says who it is: pair, partner, face.</summary>
public sealed class PetController : Component
{
    private const float Startle = 2.5f; // the speed at which those who don't belong together jump apart
    private const float Leap = 2;
    private const float WayToFreedom = 0.3f;
    private const float BetweenShivers = 2.4f;
    private const float ShiverTime = 0.5f;
    private const float Nudge = 0.3f;

    /// <summary>How soon friends come to rest together: their angular drag.</summary>
    public float Friendly = 5;

    [NotStored]
    public LevelEnter levelEnter = null!;

    private SpriteRenderer? m_SpriteRenderer;
    private Body2D body = null!;
    private Vector3 start;
    private float time; // since it shivered last
    private int side = 1;
    private bool isFree;

    /// <summary>Whether it has met another pet. It takes notice of one only.</summary>
    public bool isMatch { get; private set; }

    private SpriteRenderer Face => m_SpriteRenderer != null ? m_SpriteRenderer : m_SpriteRenderer = Get<SpriteRenderer>(In.AllChildren);

    private string Pair => Object.Name.Split('_')[0];

    public void SetSprite(Texture face) => Face.Sprite = face.Whole;

    internal void Hop() => body.Velocity = new Vector2(0, Leap);

    protected override void OnStart()
    {
        body = Get<Body2D>();
        start = Transform.Position;
        time = MathF.Abs(start.X + start.Y) % BetweenShivers; // not all at once
    }

    protected override void OnUpdate()
    {
        if (!isFree && Vector3.Distance(start, Transform.Position) > WayToFreedom)
        {
            isFree = true;
            Face.Transform.LocalRotation = Quaternion.Identity;
            levelEnter.PlaySoundByName(Pair switch { "1" => "dog", "2" => "cat", _ => "quack" });
        }

        if (!isFree)
            Shiver();
    }

    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (isMatch || !levelEnter.IsCanOperiation)
            return;

        var other = contact.Other.Object;
        var pet = other.Tag == "tag2" ? other.Find<PetController>() : null;
        if (pet != null)
            Meet(pet);
        else if (other.Tag == "tag1")
            Quarrel(contact.Other.ClosestPoint(new Vector2(Transform.Position.X, Transform.Position.Y)));
    }

    private void Meet(PetController other)
    {
        isMatch = true;
        if (other.Pair == Pair)
        {
            body.AngularDrag = Friendly;
            Face.Transform.PunchScale(new Vector3(0.25f), 0.5f, 3);
            levelEnter.MatchReceiver(this);
            return;
        }

        other.JumpFrom(Transform.Position);
        levelEnter.Upset(other);
        Quarrel(new Vector2(other.Transform.Position.X, other.Transform.Position.Y));
    }

    private void Quarrel(Vector2 cause)
    {
        JumpFrom(new Vector3(cause, 0));
        levelEnter.Upset(this);
        levelEnter.LookAt(Transform.Position);
        levelEnter.MatchError();
    }

    private void JumpFrom(Vector3 cause)
    {
        var away = Transform.Position - cause;
        body.Velocity = new Vector2(MathF.Sign(away.X) * Startle, Startle);
        Face.Transform.PunchScale(new Vector3(0.3f), 0.5f, 3);
    }

    /// <summary>It is cold in the ice. By moving, a pet also gets over a small edge that the finger has left before it.</summary>
    private void Shiver()
    {
        time += Time.Step;
        if (time >= BetweenShivers)
        {
            (time, side) = (time - BetweenShivers, -side);
            body.Velocity += new Vector2(side * Nudge, 0);
        }

        Face.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, time < ShiverTime ? 0.08f * MathF.Sin(time * 50) : 0);
    }
}
