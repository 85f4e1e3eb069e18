using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Engine;

// How it moves. Positions are put right directly, and velocities follow from where that led. An attached particle is a
// point of its body.
public sealed partial class ParticleRope
{
    private const float FastestParticle = 60;
    private const float ReportDistance = 0.1f;
    private const float TouchDistance = 0.01f;
    private const float ReleaseDistance = 0.04f; // farther, so that touches don't flicker
    private const float StrainKept = 0.8f; // from step to step, so that a short jerk tears nothing

    private readonly List<IDynamicTreeProxy> near = [];
    private readonly List<Surface3D> surfaces = [];
    private readonly List<PulledBody?> surfaceBodies = [];
    private readonly Meetings<RopeMeeting> touches = new();
    private readonly List<int> tornNow = [];
    private Vector3[] before = [];
    private RopeGrip?[] held = [];
    private bool[] touching = [];
    private float[] pieces = []; // how long each is to be
    private float[] strain = []; // of each piece: the impulses of the last steps
    private float lightness; // of a particle
    private bool hasLoad;

    internal void BeginStep(float seconds)
    {
        if (count == 0)
            Lay();
        Positions.CopyTo(last);
        lastCount = count;
        touches.BeginStep();
        lightness = count / MathF.Max(Mass, 0.0001f);
        for (var i = 0; i < count; i++)
            strain[i] *= StrainKept;
        Array.Clear(held);
        hasLoad = false;
        Array.Fill(pieces, Piece);
        for (var i = 0; i < Object.Components.Count; i++)
        {
            if (Object.Components[i] is not RopeAttachment attachment || !attachment.Holds)
                continue;

            var particle = attachment.ParticleOf(count);
            held[particle] = attachment.BeginStep(solver!, positions[particle]);
            hasLoad |= held[particle]!.Pulled != null;
            if (held[particle]!.Body != null)
                positions[particle] = held[particle]!.To; // something may have kept it from going where the rope had brought it
        }

        FindStretches(seconds);
        FindSurfaces(seconds);
    }

    internal void Predict(float seconds, float progress)
    {
        Array.Clear(straightPulls);
        var kept = 1 / (1 + (solver!.Damping * seconds));
        for (var i = 0; i < count; i++)
        {
            before[i] = positions[i];
            if (held[i] is { } grip)
            {
                if (grip.Body == null)
                    positions[i] = Vector3.Lerp(grip.From, grip.To, progress);
                continue;
            }

            var velocity = (velocities[i] + (solver.Gravity * seconds)) * kept;
            var speed = velocity.Length();
            positions[i] += speed > FastestParticle ? velocity * (FastestParticle / speed * seconds) : velocity * seconds;
        }
    }

    internal void Solve(float seconds, bool isLast)
    {
        for (var i = 0; i < count; i++)
            Stick(i);
        Unfold(seconds);
        for (var i = 0; i < count - 1; i++)
            PullTogether(i, seconds);
        for (var i = count - 2; i >= 0; i--)
            PullTogether(i, seconds);
        PullStraight(seconds);
        Collide(seconds, isLast);
    }

    internal void EndPart(float seconds)
    {
        for (var i = 0; i < count; i++)
            velocities[i] = (positions[i] - before[i]) / seconds;
    }

    internal void EndStep(float seconds)
    {
        Orient();
        if (!Tears)
            return;

        for (var torn = 0; torn < TearsPerStep; torn++)
        {
            var weakest = 0;
            for (var i = 1; i < count - 1; i++)
                weakest = strain[i] > strain[weakest] ? i : weakest;
            if (strain[weakest] * (1 - StrainKept) <= TearForce * seconds)
                return;

            strain[weakest] = 0;
            tornNow.Add(weakest);
        }
    }

    /// <summary>Tells what has happened in the step; by now, everything may be changed again.</summary>
    internal void Tell()
    {
        for (var i = 0; i < tornNow.Count; i++)
            Tear(tornNow[i]);
        tornNow.Clear();
        touches.Tell();
    }

    internal void TellTouch(Collider3D collider, bool begins) => (begins ? TouchBegun : TouchEnded)?.Invoke(collider);

    private void EndTouches()
    {
        touches.BeginStep();
        touches.Tell();
    }

    private void ResizeSolving()
    {
        before = new Vector3[count];
        held = new RopeGrip?[count];
        touching = new bool[count];
        strain = new float[count];
        pieces = new float[count];
        straightPulls = new float[count];
        straightLengths = new float[count];
    }

    private void FindSurfaces(float seconds)
    {
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        for (var i = 0; i < count; i++)
        {
            var reach = new Vector3(Radius + ReportDistance + (velocities[i].Length() * seconds));
            min = Vector3.Min(min, positions[i] - reach);
            max = Vector3.Max(max, positions[i] + reach);
        }

        near.Clear();
        surfaces.Clear();
        surfaceBodies.Clear();
        Physics3D.World.DynamicTree.Query(near, new JBoundingBox(min, max));
        foreach (var shape in near)
        {
            var collider = Physics3D.OwnerOf(shape);
            if (!Layers.Collisions3D[Object.Layer, collider.Object.Layer] || IsHeldBy(collider))
                continue;

            surfaces.Add(new Surface3D((RigidBodyShape)shape));
            surfaceBodies.Add(collider.Body != null && collider.Body.Type != BodyType.Static ? solver!.Pull(collider.Body) : null);
        }
    }

    private bool IsHeldBy(Collider3D collider)
    {
        foreach (var grip in held)
            if (grip != null && (grip.Target == collider.Object || (grip.Body != null && collider.Body != null && grip.Body == collider.Body.Pulled)))
                return true;
        return false;
    }

    private void Stick(int i)
    {
        if (held[i]?.Body is { } body)
            positions[i] = body.ToWorld(held[i]!.Arm);
    }

    /// <summary>How far a particle gives way along b when it is pulled along a.</summary>
    private float Yield(int i, Vector3 a, Vector3 b)
    {
        if (held[i] is not { } grip)
            return lightness * Vector3.Dot(a, b);
        return grip.Pulled is { } body ? body.Yield(body.ArmOf(grip.Arm), a, b) : 0;
    }

    private void Push(int i, Vector3 push, float seconds)
    {
        if (held[i] is not { } grip)
        {
            positions[i] += push * lightness;
        }
        else if (grip.Pulled is { } body)
        {
            body.Pull(body.ArmOf(grip.Arm), push, seconds);
            Stick(i);
        }
    }

    private void PullTogether(int i, float seconds)
    {
        if (isCut[i])
            return;

        var way = positions[i + 1] - positions[i];
        var distance = way.Length();
        if (distance < 1e-7f)
            return;

        way /= distance;
        var softness = (Compliance + (held[i]?.Compliance ?? 0) + (held[i + 1]?.Compliance ?? 0)) / (seconds * seconds);
        var isTaut = pieces[i] > Piece; // then its straight line sees to bodies that lean on something
        var (isFirm, isNextFirm) = (isTaut && Leans(i), isTaut && Leans(i + 1));
        var yield = (isFirm ? 0 : Yield(i, way, way)) + (isNextFirm ? 0 : Yield(i + 1, way, way)) + softness;
        if (yield < 1e-9f)
            return;

        var pull = (distance - pieces[i]) / yield;
        strain[i] += pull / seconds;
        if (!isFirm)
            Push(i, way * pull, seconds);
        if (!isNextFirm)
            Push(i + 1, way * -pull, seconds);
    }

    /// <summary>Keeps the rope from folding sharply.</summary>
    private void Unfold(float seconds)
    {
        var least = Piece * 1.4f;
        for (var i = 0; i < count - 2; i++)
        {
            if (held[i] != null || held[i + 2] != null || isCut[i] || isCut[i + 1])
                continue;

            var way = positions[i + 2] - positions[i];
            var distance = way.Length();
            if (distance < 1e-7f || distance >= least)
                continue;

            way *= (distance - least) / (distance * ((2 * lightness) + (BendCompliance / (seconds * seconds)))) * lightness;
            positions[i] += way;
            positions[i + 2] -= way;
        }
    }

    private void Collide(float seconds, bool isLast)
    {
        if (isLast)
            Array.Clear(touching);
        for (var s = 0; s < surfaces.Count; s++)
        {
            var (surface, body) = (surfaces[s], surfaceBodies[s]);
            for (var i = 0; i < count; i++)
            {
                if (!surface.Find(positions[i], Radius + (isLast ? ReportDistance : 0), out var normal, out var distance))
                    continue;

                distance -= Radius;
                var pressed = distance < 0 && held[i] == null && !surface.Collider.IsTrigger ? PushOut(i, normal, -distance, body, surface.Collider, seconds) : 0;
                if (isLast)
                    Report(i, surface.Collider, distance, normal, pressed / seconds * solver!.Parts);
            }
        }
    }

    /// <returns>How hard it had to push.</returns>
    private float PushOut(int i, Vector3 normal, float depth, PulledBody? body, Collider3D collider, float seconds)
    {
        var arm = body != null ? body.ArmTo(positions[i]) : Vector3.Zero;
        var push = depth / (lightness + (body != null ? body.Yield(arm, normal, normal) : 0));
        positions[i] += normal * (push * lightness);
        if (body != null)
            body.Pull(arm, normal * -push, seconds);

        var slide = positions[i] - before[i] - (body != null ? body.VelocityAt(arm) * seconds : Vector3.Zero);
        slide -= normal * Vector3.Dot(slide, normal);
        var length = slide.Length();
        if (length > 1e-9f)
            positions[i] -= slide * MathF.Min(1, (Friction + collider.Surface.Friction) / 2 * depth / length);
        return push;
    }

    private void Report(int i, Collider3D collider, float distance, Vector3 normal, float impulse)
    {
        touching[i] |= distance < 0 && !collider.IsTrigger;
        if (distance <= TouchDistance || (distance <= ReleaseDistance && touches.Find(this, collider) != null))
            touches.Note(this, collider);
        solver!.Report(new RopeContact(this, i, collider, distance, normal, impulse));
    }
}

/// <summary>A rope and a collider that it touches.</summary>
internal sealed class RopeMeeting : Meeting
{
    public override void TellBegin() => Tell(begins: true);

    public override void TellStay()
    {
    }

    public override void TellEnd() => Tell(begins: false);

    private void Tell(bool begins)
    {
        if (First is ParticleRope rope)
            rope.TellTouch((Collider3D)Second, begins);
        else
            ((ParticleRope)Second).TellTouch((Collider3D)First, begins);
    }
}
