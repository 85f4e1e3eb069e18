using System.Numerics;
using Engine;

namespace HookDemolition;

/// <summary>
/// A building of pieces, all one body until they break off: where the taut rope presses, where the hook tears, where the building
/// is pressed against the ground or against what has fallen, and where most neighbours have gone.
/// </summary>
[Needs(typeof(Builder))]
public sealed class BuilderBroken : Component
{
    private const float Neighbourhood = 1.2f;
    private const float SettleTime = 0.1f;
    private const float RopeDistance = 0.8f;
    private const float Crushed = 1; // how far around a contact
    private const Frozen Sinking = Frozen.All & ~Frozen.Y;

    public float destroyForceRope = 0.2f;
    public float destroyForceGround = 0.5f;
    public float destroyForceDebris = 0.1f;

    /// <summary>Seconds from one batch of breaking pieces to the next.</summary>
    public float breakInterTime = 0.3f;

    private readonly List<Debris> pieces = [];
    private readonly Dictionary<Debris, float> hadAddForce = []; // by the rope
    private readonly Queue<Debris> willBreakDebris = [];
    private readonly List<Debris> torn = []; // by the rope, in the last step
    private Body3D body = null!;
    private GameManager game = null!;
    private HookController hook = null!;
    private RopeSolver solver = null!;
    private Builder builder = null!;
    private float groundForce; // sinks to what is set
    private float time;
    private float currentbreakTime;

    /// <summary>How many pieces it had.</summary>
    public int fragmentNumber => pieces.Count;

    private bool IsPulled => game.currentGameState == GameState.MoveCar && game.dragTime >= game.startBreakTime;

    public void RegisterWillBreakDebris(Debris debris) => willBreakDebris.Enqueue(debris);

    internal Debris? FindNearest(Vector3 point, float reach)
    {
        Debris? nearest = null;
        foreach (var piece in pieces)
        {
            var distance = Vector3.Distance(piece.Get<Collider3D>().ClosestPoint(point), point);
            if (distance < reach)
                (nearest, reach) = (piece, distance);
        }

        return nearest;
    }

    /// <summary>What still stands comes down too, from the top: what lies on a piece would hold it.</summary>
    internal void Collapse()
    {
        foreach (var piece in pieces.OrderByDescending(static piece => piece.Transform.Position.Y))
        {
            if (piece.hadBreak)
                piece.Burst();
            else
                piece.Break(Vector3.Zero);
        }
    }

    /// <summary>A piece has left: it can sink, but not slide.</summary>
    internal void Loosen() => body.Frozen = Sinking;

    /// <summary>It wakes when the truck is about to pull.</summary>
    protected override void OnCreate()
    {
        game = GameManager.Instance;
        builder = Get<Builder>();
        builder.builderBroken = this;
        hook = Scene.Get<LevelEnter>().levelBehaviour._hookController;
        groundForce = destroyForceGround * 3;
        body = Get<Body3D>();
        foreach (var look in FindAll<MeshRenderer>(In.AllChildren))
        {
            LevelBehaviour.AddBox(look);
            var piece = look.GetOrAdd<Debris>();
            piece.builder = builder;
            pieces.Add(piece);
        }

        foreach (var piece in pieces)
            piece.nearList.AddRange(pieces.Where(other => other != piece && other.calculateNearList && Vector3.Distance(other.Transform.Position, piece.Transform.Position) < Neighbourhood));
        solver = hook.rope.Get<RopeSolver>(In.Parents);
        solver.Stepped += OnRopeCollider;
    }

    protected override void OnFixedUpdate()
    {
        if (time <= SettleTime && (time += Time.Step) > SettleTime)
            body.Frozen = Frozen.All;
        groundForce = MathF.Max(groundForce - Time.Step, destroyForceGround);
        foreach (var piece in torn)
            piece.CompleteBreak();
        torn.Clear();

        currentbreakTime += Time.Step;
        if (currentbreakTime < breakInterTime)
            return;

        currentbreakTime = 0;
        for (var left = Math.Clamp(fragmentNumber / 30, 10, 1000); left > 0 && willBreakDebris.TryDequeue(out var next); left--)
            next.CompleteBreak();
    }

    /// <summary>Pieces around a place where the building is pressed against something break off.</summary>
    protected override void OnContactStay3D(Contact3D contact)
    {
        if (builder.completeNumber < 2 || !IsPulled || hook.GetTheStretchOfTheRope() <= 1.05f)
            return;
        if (contact.Impulse <= (contact.Other.Object.Name == "Plane" ? groundForce : destroyForceDebris))
            return;

        var point = contact.Points.Count > 0 ? contact.Points[0].Position : contact.Other.Transform.Position;
        foreach (var piece in pieces)
        {
            var distance = Vector3.Distance(piece.Transform.Position, point);
            if (!piece.hadBreak && distance < Crushed)
                piece.Break(new Vector3(0, (Crushed - distance) * contact.Impulse / 10, 0));
        }

        Loosen();
    }

    protected override void OnDestroy()
    {
        if (solver != null)
            solver.Stepped -= OnRopeCollider;
    }

    /// <summary>The taut rope cuts into what it presses on.</summary>
    private void OnRopeCollider(RopeSolver solver)
    {
        if (!IsPulled || hook.GetTheStretchOfTheRope() <= 1.01f)
            return;

        foreach (var contact in solver.Contacts)
        {
            var piece = contact.Distance < RopeDistance && contact.Impulse >= destroyForceRope ? contact.Collider.Find<Debris>() : null;
            if (piece == null || piece.hadBreak)
                continue;

            var sum = hadAddForce.GetValueOrDefault(piece) + contact.Impulse;
            hadAddForce[piece] = sum;
            if (sum <= 10 * destroyForceRope || torn.Contains(piece))
                continue;

            piece.force = (1 - contact.Distance) * contact.Impulse * 1000 * -contact.Normal;
            torn.Add(piece);
        }
    }
}
