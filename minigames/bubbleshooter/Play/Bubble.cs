using System.Numerics;
using Engine;

namespace BubbleShooterEnter;

/// <summary>How a piece of the board looks.</summary>
[Needs(typeof(SpriteRenderer))]
public sealed class Bubble : Component
{
    private const float FallSpeed = 4;
    private const float Gravity = 26;
    private const float Floor = -6.2f;
    private const float Sway = 9; // degrees

    public List<Sprite> Colors = [];

    /// <summary>The same, with the mark where a guest doesn't hide it.</summary>
    public List<Sprite> GuestColors = [];
    public Sprite Stone = null!;
    public Sprite Urchin = null!;
    public SceneObject Guest = null!;
    public SceneObject Ice = null!;

    private Vector2 speed;
    private Action<Bubble>? landed;

    public bool HasGuest => Guest.Active;

    public bool IsUrchin => Get<SpriteRenderer>().Sprite == Urchin;

    public void Show(char piece, float alpha = 1)
    {
        var color = Board.ColorBelow(piece);
        var picture = Get<SpriteRenderer>();
        Guest.Active = char.IsAsciiLetterUpper(piece);
        picture.Sprite = piece == Board.Stone ? Stone : piece == Board.Urchin ? Urchin : (HasGuest ? GuestColors : Colors)[color - 'a'];
        picture.Color = Color.White with { A = alpha };
        Ice.Active = char.IsAsciiDigit(piece);
        Transform.LocalScale = Vector3.One;
    }

    /// <summary>Shakes as if something had touched it.</summary>
    public void Wobble(Vector2 from)
    {
        if (Tweens.IsRunning(Transform))
            return;

        var place = Transform.LocalPosition;
        var way = Vector2.Normalize(new Vector2(place.X, place.Y) - from) * 0.08f;
        Transform.PunchPosition(new Vector3(way, 0), 0.3f, swings: 2);
    }

    public void Fall(Action<Bubble> landed)
    {
        speed = new Vector2(Chance.Range(-1.2f, 1.2f), FallSpeed * Chance.Range(0.2f, 0.6f));
        this.landed = landed;
    }

    protected override void OnUpdate()
    {
        if (Guest.Active) // it looks about for the way out
            Guest.Transform.LocalAngles = new Vector3(0, 0, Sway * MathF.Sin((Time.Now * 2.2f) + Transform.LocalPosition.X));
        if (landed == null)
            return;

        speed.Y -= Gravity * Time.Step;
        Transform.LocalPosition += new Vector3(speed * Time.Step, 0);
        if (Transform.LocalPosition.Y > Floor)
            return;

        var done = landed;
        landed = null;
        done(this);
    }
}
