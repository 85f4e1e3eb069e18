using System.Numerics;
using Engine;
using Races;

namespace CartScribble;

/// <summary>
/// An axle with its two wheels. Hard knocks break the glue between their bars: then all that hung on the lost one falls off.
/// </summary>
public sealed class Axis : Component
{
    private const float Joined = 0.2f; // ends of bars that are nearer touch, and are glued together
    private const float Bars = 2; // that share a knock: one on each side
    private const float Hub = 0.3f; // what is nearer to the axle is glued to it
    private const float Longest = 2; // times as long as it is narrow, as half a ring is, a wheel still rolls well
    private const float Slide = 0.2f;

    private readonly List<Bar> bars = [];
    private readonly List<Bar> held = [];
    private DrawnWheel wheel = null!;
    private float breadth; // beside its reach, as drawn, up to 1
    private CharactorCtrl cart = null!;

    /// <summary>Glows as long as the axle wants a line.</summary>
    public TweenMPB Glow = null!;

    /// <summary>Flashes where a line has caught the axle.</summary>
    public SceneObject Flash = null!;

    /// <summary>Throws apart what has broken off.</summary>
    public SceneObject Burst = null!;

    public Body3D Body { get; private set; } = null!;

    /// <summary>Whether a line has been drawn through it.</summary>
    public bool IsConnected { get; private set; }

    /// <summary>A line through both axles holds them fast, and the cart slides on it.</summary>
    public DrawnWheel? Runner { get; set; }

    public bool HasWheel => Runner != null || wheel.Bars.Count > 0;

    public float Reach => Runner != null ? Runner.Reach : wheel.Reach;

    /// <summary>How far it comes when it turns by one radian: as far as a ring does, unless it was drawn as a mere dash. That only slides, as a sledge does.</summary>
    public float Roll => Runner != null ? Slide : Math.Max(Slide, wheel.Reach * breadth);

    /// <summary>That of its wheels as they were drawn. What is left of a ring goes on as before.</summary>
    public float Roundness { get; private set; } = 1;

    /// <summary>A line has been drawn through it.</summary>
    public void ConnectEffect()
    {
        IsConnected = true;
        Glow.ForceSetState(false);
        Transform.PunchScale(new Vector3(0.25f), 0.4f, 3);
        Scene.Create(Flash, Object).Transform.LocalPosition = new Vector3(1, 0, 0);
        cart.Says("ConnectWheel");
    }

    /// <summary>The line through it is gone.</summary>
    public void Free()
    {
        IsConnected = false;
        Glow.In();
    }

    /// <summary>Glues bars to both ends, measured from the axle.</summary>
    public void Glue(IEnumerable<Bar> more)
    {
        bars.AddRange(more);
        wheel.Bend(bars);
        (var narrowest, Roundness) = wheel.Measure();
        breadth = Math.Min(1, narrowest * Longest / wheel.Reach);
        IsConnected = true;
        Glow.ForceSetState(false);
    }

    /// <summary>Shows other wheels in place of its own, as large as those.</summary>
    /// <param name="model">Of radius 1.</param>
    public void Cover(SceneObject model)
    {
        foreach (var side in (ReadOnlySpan<MeshRenderer>)[wheel.Right, wheel.Left])
        {
            side.Enabled = false;
            Scene.Create(model, side.Object).Transform.LocalScale = new Vector3(Reach);
        }
    }

    protected override void OnCreate()
    {
        (wheel, Body) = (Get<DrawnWheel>(), Get<Body3D>());
        cart = Object.Get<CharactorCtrl>(In.Parents);
    }

    protected override void OnStart()
    {
        if (cart.carType == 0 && !IsConnected)
            Glow.In();
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        var force = contact.Impulse / Time.FixedStep / Bars;
        if (cart.IsRacing && force > cart.BreakForce && wheel.Find(contact.Collider) is { } bar)
            Break(bar);
    }

    private void Break(Bar lost)
    {
        if (IsAtHub(lost))
            return;

        FindHeld(lost);
        foreach (var bar in wheel.Bars)
        {
            if (!held.Contains(bar))
                cart.Lose(Transform, bar);
        }

        bars.RemoveAll(bar => !held.Contains(bar));
        wheel.Bend(bars);
        cart.Says("Break");
        Scene.Create(Burst, Transform.Position, Quaternion.Identity, cart.Object);
    }

    /// <summary>All bars that still hang together with the axle.</summary>
    private void FindHeld(Bar lost)
    {
        held.Clear();
        held.AddRange(bars.Where(bar => bar != lost && IsAtHub(bar)));
        for (var i = 0; i < held.Count; i++)
        {
            foreach (var bar in bars)
            {
                if (bar != lost && !held.Contains(bar) && Meet(bar, held[i]))
                    held.Add(bar);
            }
        }
    }

    private static bool IsAtHub(Bar bar) => bar.From.Length() < Hub || bar.To.Length() < Hub;

    private static bool Meet(Bar a, Bar b) =>
        Vector2.Distance(a.From, b.From) < Joined || Vector2.Distance(a.From, b.To) < Joined
        || Vector2.Distance(a.To, b.From) < Joined || Vector2.Distance(a.To, b.To) < Joined;
}
