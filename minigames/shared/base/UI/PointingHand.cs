using System.Numerics;
using System.Runtime.InteropServices;
using Engine;

namespace Vesk.MiniGameBase;

/// <summary>
/// The kit's hand (common/ui/hand.template): it presses what the player should touch, or drags along a way, again and again.
/// It steps aside while the finger is down, and comes back when nothing happens for a while, until <see cref="Done"/> or the
/// level's end.
/// Each time that it begins, it leans to the side where it hides least.
/// </summary>
[Needs(typeof(Image))]
public sealed class PointingHand : Component
{
    private const float Fade = 0.2f;
    private const float Rest = 0.35f; // before the finger goes down, and after it has come up
    private const float HoldTime = 4; // so long that nobody takes it for a tap
    private const float ToRim = 0.65f; // of the way there from the middle of a button

    /// <summary>What it points at, in the world or on a canvas: one place to press, more of them to drag along.</summary>
    public List<Transform> Way = [];

    /// <summary>How long the player does nothing before it comes (back).</summary>
    public float Patience = 3;

    /// <summary>Canvas units a second.</summary>
    public float Speed = 500;

    /// <summary>Whether the finger must stay down where its way ends.</summary>
    public bool Holds;

    /// <summary>Whether it also moves while time stands still, but for pauses.</summary>
    public bool InRealTime;

    public Sprite? Open;
    public Sprite? Pressing;

    private readonly List<Vector2> points = [];
    private readonly List<Vector2> seen = []; // the same on the screen
    private Vector2 aside;
    private Image image = null!;
    private float waited;
    private float time;
    private float alpha;
    private bool isNew;

    private float Step => !InRealTime ? Time.Step : MiniGameEntry.IsHalted ? 0 : Time.RealStep;

    /// <summary>Whether it is seen with its finger down: a game may show what that would do.</summary>
    public bool IsPressing { get; private set; }

    /// <summary>Points at other places from now on: at once, or as soon as the finger is up.</summary>
    public void Show(params ReadOnlySpan<Transform> way)
    {
        Way.Clear();
        Way.AddRange(way);
        (waited, time, isNew, Holds) = (Patience, 0, true, false);
        if (!Enabled)
            SetAlpha(0); // or it would flash up where its template has it
        Enabled = true;
    }

    /// <summary>The same, where the finger must stay down.</summary>
    public void ShowHold(params ReadOnlySpan<Transform> way)
    {
        Show(way);
        Holds = true;
    }

    /// <summary>The player has understood.</summary>
    public void Done() => Way.Clear();

    protected override void OnCreate()
    {
        image = Object.Get<Image>();
        waited = Patience; // the first time it comes at once
        if (Way.Count > 0)
            SetAlpha(0);
        else
            Enabled = false; // it stays where its template has it
    }

    protected override void OnUpdate()
    {
        var isTouched = Input.AllTouches.Count > 0;
        waited = !isTouched ? waited + Step : isNew ? waited : 0;
        var isShown = !isTouched && !MiniGameEntry.IsOver && waited >= Patience && FindPoints();
        isNew &= !isShown;
        IsPressing = false;
        SetAlpha(Math.Clamp(alpha + (isShown ? Step : -Step) / Fade, 0, 1));
        if (isShown)
            Move();
        else if (alpha == 0)
            time = 0;
    }

    /// <returns>False if there is nothing to point at.</returns>
    private bool FindPoints()
    {
        points.Clear();
        seen.Clear();
        foreach (var place in Way)
        {
            if (place == null || !place.Object.ActiveInScene)
                return false;
            seen.Add(HandHold.See(place));
            if (((UiRect)Object.Parent!.Transform).LocalPoint(seen[^1]) is not { } point)
                return false;
            points.Add(point);
        }

        return points.Count > 0;
    }

    private void Move()
    {
        var length = 0f;
        for (var i = 1; i < points.Count; i++)
            length += Vector2.Distance(points[i - 1], points[i]);

        var moving = (length / Speed) + (Holds ? HoldTime : 0);
        if (time == 0 || time + Step >= Rest + Rest + moving + Rest + Rest)
        {
            HandHold.Turn((UiRect)Transform, CollectionsMarshal.AsSpan(seen));
            aside = FindRim((UiRect)Transform);
        }

        time = (time + Step) % (Rest + Rest + moving + Rest + Rest);
        var isDown = time >= Rest && time < Rest + Rest + moving + Rest;
        IsPressing = isDown;
        var sprite = isDown ? Pressing : Open;
        if (sprite != null)
            image.Sprite = sprite;

        var place = PlaceAfter(Math.Clamp(time - Rest - Rest, 0, moving) * Speed);
        Transform.LocalPosition = new Vector3(place + aside, Transform.LocalPosition.Z);
    }

    /// <summary>In the middle of a button it would hide the picture there.</summary>
    private Vector2 FindRim(UiRect hand)
    {
        if (Way is not [UiRect place] || place.Object.Find<Button>() == null)
            return Vector2.Zero;

        var body = Vector3.Transform(new Vector3(hand.Rect.Center, 0) * hand.LocalScale, hand.LocalRotation);
        var half = place.Rect.Size * ToRim / 2;
        return new Vector2(body.X, body.Y) * Math.Min(half.X / Math.Abs(body.X), half.Y / Math.Abs(body.Y));
    }

    private Vector2 PlaceAfter(float way)
    {
        for (var i = 1; i < points.Count; i++)
        {
            var part = Vector2.Distance(points[i - 1], points[i]);
            if (way < part)
                return Vector2.Lerp(points[i - 1], points[i], way / part);
            way -= part;
        }

        return points[^1];
    }

    private void SetAlpha(float value)
    {
        if (value == alpha && time > 0)
            return;

        alpha = value;
        image.Color = image.Color with { A = value };
    }
}
