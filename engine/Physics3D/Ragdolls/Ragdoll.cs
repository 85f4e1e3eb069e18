using System.Numerics;

namespace Engine;

public enum RagdollMode
{
    Active,

    /// <summary>Nothing of it is solid, and the figure only plays its movements.</summary>
    Disabled,
}

public enum RagdollState
{
    Alive,

    /// <summary>It collapses and stays down.</summary>
    Dead,
}

/// <summary>
/// Makes the parts of a figure solid and lets them follow its movements: it can be hit, staggers, falls and gets up again.
/// Weights go from 0 to 1.
/// </summary>
public sealed class Ragdoll : Component
{
    private const float FallenMuscles = 0.15f;
    private const float GettingUp = 0.8f; // seconds until it has its full strength
    private const float Regaining = 0.9f; // after a hit
    private const float Friction = 0.05f; // in its joints, for each unit of mass
    private const float Collapse = 1.6f; // how fast the highest part tips over by itself
    private const float Strength = 60; // of muscles, for each unit of mass

    /// <summary>The figure that it moves; without one, its own object.</summary>
    public SceneObject? Figure;

    /// <summary>The trunk first, then what hangs on it.</summary>
    public List<RagdollPart> Parts = [];

    /// <summary>Of all parts together.</summary>
    public float Mass = 10;

    /// <summary>How firmly the parts are held where the movement has them. Only a strong hold keeps it on its feet.</summary>
    public float PinWeight = 1;

    /// <summary>How strongly the joints turn as in the movement.</summary>
    public float MuscleWeight = 1;

    /// <summary>How much the figure shows of what happens to the solid parts.</summary>
    public float MappingWeight = 1;

    /// <summary>The impulse that throws it over; smaller ones let it stagger.</summary>
    public float Steadiness = 25;

    /// <summary>How long it lies still before it gets up.</summary>
    public float Rest = 1;

    /// <summary>The switch of the figure's <see cref="Animator"/> that is on while it lies.</summary>
    public string FallenParameter = "Out";

    public Event Fallen = new();
    public Event Rising = new();

    private readonly List<Limb> limbs = [];
    private readonly List<Body3D> bodies = [];
    private SceneObject? holder;
    private RagdollMode mode;
    private RagdollState state;
    private float poise = 1; // from 0, when it begins to get up, to 1
    private float lain;
    private (Vector3 Place, Quaternion Turn)? hidden; // where the figure was when it was hidden, if it lay

    [Stored]
    public RagdollMode Mode
    {
        get => mode;
        set
        {
            if (mode == value)
                return;

            mode = value;
            Switch();
        }
    }

    [Stored]
    public RagdollState State
    {
        get => state;
        set
        {
            if (state == value)
                return;

            state = value;
            if (limbs.Count == 0)
                return;
            if (state == RagdollState.Dead)
                TipOver();
            else
                LieDown(); // it gets up from where it lies
        }
    }

    /// <summary>Whether it was thrown over and isn't up yet.</summary>
    public bool IsDown { get; private set; }

    /// <summary>The bodies of the <see cref="Parts"/>, in their order. They hang on no object of the figure.</summary>
    public IReadOnlyList<Body3D> Bodies
    {
        get
        {
            Build();
            return bodies;
        }
    }

    private SceneObject Shown => Figure != null ? Figure : Object;

    private bool IsOn => IsRunning && mode == RagdollMode.Active;

    /// <summary>Pushes one of its bodies. It loses its hold or, if that is too much for it, falls.</summary>
    public void Push(Body3D body, Vector3 impulse)
    {
        body.AddImpulse(impulse);
        TakeHit(body, impulse.Length());
    }

    /// <summary>Throws it over. It gets up again if it lives.</summary>
    public void Fall()
    {
        if (IsDown || state == RagdollState.Dead || !IsOn || Bodies.Count == 0)
            return;

        TipOver();
        LieDown();
        Fallen.Raise();
    }

    /// <summary>
    /// Has a joint turn its part as told, whatever the movement does, and by its own strength: what is in the way stops it. The trunk,
    /// which has no joint, leans as far instead.
    /// </summary>
    /// <param name="part">Its place in <see cref="Parts"/>.</param>
    /// <param name="turn">Seen from how it hangs at rest; null gives it back to the movement.</param>
    public void SetTarget(int part, Quaternion? turn)
    {
        Build();
        limbs[part].Target = turn is { } goal ? Quaternion.Normalize(goal) : null;
    }

    protected internal override void OnStart() => Build();

    protected internal override void OnEnable() => Switch();

    protected internal override void OnDisable() => Switch();

    protected internal override void OnDestroy()
    {
        if (holder != null)
            holder.Destroy();
    }

    protected internal override void OnFixedUpdate()
    {
        if (!IsOn)
            return;

        Build();
        var isHeld = state == RagdollState.Alive && !IsDown;
        if (isHeld)
            poise = MathF.Min(poise + (Time.Step / GettingUp), 1);
        else if (IsDown && state == RagdollState.Alive)
            LieStill();

        var muscles = MuscleWeight * (state == RagdollState.Dead ? 0 : IsDown ? FallenMuscles : 1);
        foreach (var limb in limbs)
        {
            // Weak holds are much weaker than strong ones, so that a figure doesn't hang in the air by them.
            limb.Pull(isHeld ? MathF.Pow(PinWeight * poise * (1 - limb.Looseness), 4) : 0, Time.Step);
            limb.Brake();
            limb.Flex(muscles * Strength * Mass, Friction * Mass);
            limb.Looseness = MathF.Max(limb.Looseness - (Time.Step / Regaining), 0);
        }

        if (isHeld && PinWeight == 1 && poise == 1 && limbs.Count > 0 && limbs[0].Distance > 0.6f * Shown.Transform.Scale.Y)
            Fall();
    }

    protected internal override void OnUpdate()
    {
        foreach (var limb in limbs)
            limb.Restore();
    }

    protected internal override void OnLateUpdate()
    {
        foreach (var limb in limbs)
            limb.Note();
        if (!IsOn || MappingWeight <= 0)
            return;

        foreach (var limb in limbs)
            limb.Show(MappingWeight);
    }

    internal void TakeHit(Body3D body, float impulse)
    {
        if (state == RagdollState.Dead || IsDown)
            return;

        var share = impulse / MathF.Max(Steadiness, 0.001f);
        foreach (var limb in limbs)
            limb.Looseness = MathF.Min(limb.Looseness + (share * (ReferenceEquals(limb.Body, body) ? 4 : 2)), 1);
        if (share >= 1)
            Fall();
    }

    private void Build()
    {
        if (holder != null || Parts.Count == 0)
            return;

        limbs.Clear(); // a figure that outlives its scene has lost them
        bodies.Clear();
        holder = Scene.Create($"{Shown.Name}'s ragdoll");
        var known = new Dictionary<string, Limb>();
        foreach (var part in Parts)
        {
            var limb = new Limb(Shown, part, FindAbove(part.Path, known), holder);
            known[part.Path] = limb;
            limbs.Add(limb);
            bodies.Add(limb.Body);
            limb.Body.Object.Add<LimbContacts>().Owner = this;
        }

        // Large parts of toys are hollow.
        var total = limbs.Sum(static limb => MathF.Sqrt(limb.Volume));
        foreach (var limb in limbs)
            limb.Body.Mass = Mass * MathF.Sqrt(limb.Volume) / total;
        IgnoreEachOther();
        Switch();
    }

    private Limb? FindAbove(string path, Dictionary<string, Limb> known)
    {
        for (var end = path.LastIndexOf('/'); end > 0; end = path.LastIndexOf('/', end - 1))
            if (known.TryGetValue(path[..end], out var above))
                return above;
        return limbs.Count > 0 ? limbs[0] : null;
    }

    private void IgnoreEachOther()
    {
        var others = Shown.FindAll<Collider3D>(In.AllChildren);
        others.AddRange(Shown.FindAll<Collider3D>(In.Parents));
        others.AddRange(Object.FindAll<Collider3D>(In.Parents));
        others.AddRange(limbs.Select(static limb => limb.Collider));
        foreach (var limb in limbs)
            foreach (var other in others)
                if (other != limb.Collider)
                    Physics3D.Ignore(limb.Collider, other);
    }

    private void Switch()
    {
        if (holder == null)
            return;

        foreach (var limb in limbs)
            limb.Restore();
        foreach (var limb in limbs)
            limb.Note(); // a figure that was hidden may come back elsewhere

        if (!Object.ActiveInScene)
        {
            if (holder.Active && (IsDown || state == RagdollState.Dead))
                hidden = (Shown.Transform.Position, Shown.Transform.Rotation);
        }
        else
        {
            if (IsOn && hidden is { } before)
                Follow(holder.Transform, before.Place, before.Turn);
            else
                foreach (var limb in limbs)
                    limb.Jump();
            hidden = null;
        }

        holder.Active = IsOn;
    }

    /// <summary>Brings the bodies, as they lie, to where the figure has come to since it was at a place.</summary>
    private void Follow(Transform bodies, Vector3 place, Quaternion turn)
    {
        var figure = Shown.Transform;
        var way = figure.Rotation * Quaternion.Inverse(turn);
        (bodies.Position, bodies.Rotation) = (figure.Position + Vector3.Transform(bodies.Position - place, way), way * bodies.Rotation);
    }

    /// <summary>Toys would stand without any muscles. Whoever is on his way already needs no help.</summary>
    private void TipOver()
    {
        var highest = bodies.MaxBy(static body => body.CenterOfMass.Y)!;
        if (IsOn && highest.Velocity.Length() < Collapse)
            highest.Velocity -= Shown.Transform.Forward * Collapse;
    }

    private void LieDown()
    {
        (IsDown, lain, poise) = (true, 0, 0);
        SetFallen(true);
    }

    private void LieStill()
    {
        lain = limbs[0].Body.Velocity.Length() < 0.3f ? lain + Time.Step : 0;
        if (lain >= Rest && MuscleWeight > 0)
            GetUp();
    }

    /// <summary>Brings the figure to where its trunk lies, and turned like that, so that it gets up from there.</summary>
    private void GetUp()
    {
        var trunk = limbs[0];
        var figure = Shown.Transform;
        var (lies, moves) = (trunk.Body.Transform.Up, trunk.LeanOfMovement);
        if (new Vector2(lies.X, lies.Z).Length() > 0.3f && new Vector2(moves.X, moves.Z).Length() > 0.3f)
            figure.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Atan2(lies.X, lies.Z) - MathF.Atan2(moves.X, moves.Z)) * figure.Rotation;

        trunk.Restore();
        trunk.Note();
        var way = trunk.Body.Transform.Position - trunk.Place;
        figure.Position += way with { Y = 0 };
        if (FindGround(trunk.Body.Transform.Position) is { } ground)
            figure.Position = figure.Position with { Y = ground };

        IsDown = false;
        SetFallen(false);
        Rising.Raise();
    }

    private float? FindGround(Vector3 below)
    {
        var hits = new List<Hit3D>();
        Physics3D.CastRay(below, -Vector3.UnitY, hits, 3, triggers: false);
        float? highest = null;
        foreach (var hit in hits)
            if (!limbs.Exists(limb => limb.Collider == hit.Collider) && !Physics3D.IsIgnored(hit.Collider, limbs[0].Collider) && !(hit.Point.Y < highest))
                highest = hit.Point.Y;
        return highest;
    }

    private void SetFallen(bool isFallen)
    {
        var animator = Shown.Find<Animator>(In.Children);
        if (animator != null && FallenParameter != "")
            animator.SetBool(FallenParameter, isFallen);
    }
}

/// <summary>Tells a <see cref="Ragdoll"/> what hits one of its bodies.</summary>
internal sealed class LimbContacts : Component
{
    public Ragdoll Owner { get; set; } = null!;

    protected internal override void OnContactBegin3D(Contact3D contact)
    {
        // The ground hits nobody.
        if (contact.Other.Body is var other && other != null && contact.RelativeSpeed > 0.5f)
            Owner.TakeHit(Get<Body3D>(), MathF.Min(contact.Impulse, contact.RelativeSpeed * other.Mass));
    }
}
