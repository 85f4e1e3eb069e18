using System.Numerics;

namespace Engine;

internal struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;
    public float Age;
    public float Lifetime;
    public float Size;
    public float Angle;
    public float Luck; // decides what ranges give over its life
    public Color Color;
}

/// <summary>How particles are born, move and end.</summary>
public sealed partial class ParticleSystem
{
    private const float Fall = 9.81f;
    private const float ShortestDuration = 0.01f;
    private const float MostAtOnce = 100_000;
    private const int MostRepeats = 10_000;

    private Particle[] particles = [];
    private int count;
    private bool isEmitting;
    private float time;
    private float owed; // parts of particles that are due
    private float owedByDistance;
    private bool wasLimited;
    private ulong chance;
    private Vector3 lastPosition;

    private float PartOfRun => Math.Clamp(time / Math.Max(Duration, ShortestDuration), 0, 1);

    private void Restart()
    {
        count = 0;
        time = -StartDelay;
        owed = owedByDistance = 0;
        isEmitting = !isDriven;
        isOver = false;
        lastPosition = Transform.Position;
        chance = (ulong)(Seed != 0 ? Seed : Chance.Range(1, int.MaxValue));
    }

    private void Advance(float seconds)
    {
        var outer = BeginChance();
        Move(seconds);
        if (isEmitting)
            EmitFor(seconds);
        lastPosition = Transform.Position;
        EndChance(outer);
        if (Meets != LayerSet.None)
            TellMeetings();
    }

    // Each system has its own row of random numbers, and disturbs nobody else's.
    private ulong BeginChance()
    {
        var outer = Chance.State;
        Chance.State = chance;
        return outer;
    }

    private void EndChance(ulong outer)
    {
        chance = Chance.State;
        Chance.State = outer;
    }

    private void Move(float seconds)
    {
        var pull = Force + new Vector3(0, -Fall * Gravity, 0);
        if (!InWorld && pull != Vector3.Zero)
            pull = Vector3.Transform(pull, Quaternion.Inverse(Transform.Rotation));

        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            ref var particle = ref particles[i];
            var before = particle.Age;
            particle.Age += seconds;
            if (SubSystems.Count > 0)
                FeedSubSystems(particle, before);
            if (particle.Age >= particle.Lifetime)
                continue;

            var from = particle.Position;
            Push(ref particle, pull, seconds);
            if (Meets != LayerSet.None && HasMet(from, particle.Position))
                continue;
            particles[kept++] = particle; // the order stays, so that none jumps before another
        }

        count = kept;
    }

    private void Push(ref Particle particle, Vector3 pull, float seconds)
    {
        var (life, luck) = (particle.Age / particle.Lifetime, particle.Luck);
        particle.Velocity += pull * seconds;
        particle.Velocity /= 1 + (Drag.At(life, luck) * seconds);
        particle.Angle += Spin.At(life, luck) * seconds;

        var velocity = particle.Velocity + (Drift * DriftPart.At(life, luck));
        if (Noise != 0)
            velocity += Whirl(particle.Position * NoiseDensity * MathF.Tau, particle.Age + (luck * 10)) * Noise;
        particle.Position += velocity * seconds;
    }

    private Vector3 Whirl(Vector3 place, float phase) => new(
        MathF.Sin(place.Y + phase),
        MathF.Sin(place.X + (phase * 1.3f)),
        IsFlat ? 0 : MathF.Sin(place.X + place.Y + (phase * 0.7f)));

    private void EmitFor(float seconds)
    {
        if (Emits && time >= 0)
        {
            owedByDistance = KeepDue(owedByDistance + (RateOverDistance * Vector3.Distance(lastPosition, Transform.Position)));
            for (; owedByDistance >= 1; owedByDistance--)
                Add(seconds * Chance.Value, seconds);
        }

        var length = Math.Max(Duration, ShortestDuration);
        for (var left = seconds; left > 0 && isEmitting;)
        {
            var part = Math.Min(left, length - time);
            left -= part;
            if (Emits)
                EmitBetween(time, time + part, left, seconds);
            time += part;
            if (time < length)
                continue;

            time = 0;
            isEmitting = Loop;
        }
    }

    /// <param name="rest">What follows in the same step.</param>
    private void EmitBetween(float from, float to, float rest, float step)
    {
        owed = KeepDue(owed + (Math.Max(to - Math.Max(from, 0), 0) * Rate.At(PartOfRun, Chance.Value)));
        var due = (int)owed;
        owed -= due;
        for (var i = 0; i < due; i++)
            Add(rest + ((to - from) * (due - i - 0.5f) / due), step);

        foreach (var burst in Bursts)
            for (var i = 0; i < Math.Min(burst.Repeats, MostRepeats); i++)
                if (burst.Time + (i * burst.Interval) is var start && start >= from && start < to)
                    for (var number = CountOf(burst); number > 0 && count < MaxParticles; number--)
                        Add(rest + to - start, step);
    }

    private int CountOf(ParticleBurst burst) => (int)KeepDue(MathF.Round(burst.Count.At(PartOfRun, Chance.Value)));

    private float KeepDue(float number)
    {
        if (number <= MostAtOnce)
            return number;

        if (!wasLimited)
            Log.Warning($"{this} can't have {number} new particles at once.");
        wasLimited = true;
        return float.IsNaN(number) ? 0 : MostAtOnce;
    }

    /// <summary>Adds one that was born a moment ago, where the object was then.</summary>
    private void Add(float age, float step = 1)
    {
        var moved = InWorld ? (lastPosition - Transform.Position) * Math.Min(age / step, 1) : Vector3.Zero;
        AddAt(moved, age);
    }

    private void AddAt(Vector3 offset, float age)
    {
        if (count >= MaxParticles)
            return;
        if (count == particles.Length)
            Array.Resize(ref particles, Math.Min(Math.Max(count * 2, 16), MaxParticles));

        var (place, way) = Shape.Pick(IsFlat);
        way *= StartSpeed.At(PartOfRun, Chance.Value);
        if (InWorld)
            (place, way) = (Transform.PointToWorld(place), Vector3.TransformNormal(way, Transform.ToWorld));

        particles[count++] = new Particle
        {
            Position = place + offset + (way * age),
            Velocity = way,
            Age = age,
            Lifetime = Math.Max(Lifetime.At(PartOfRun, Chance.Value), 0.001f),
            Size = StartSize.At(PartOfRun, Chance.Value),
            Angle = StartAngle.At(PartOfRun, Chance.Value),
            Luck = Chance.Value,
            Color = StartColors.Count > 0 ? StartColor * StartColors[Chance.Range(0, StartColors.Count)] : StartColor,
        };
    }

    private void FeedSubSystems(in Particle particle, float ageBefore)
    {
        var place = InWorld ? particle.Position : Transform.PointToWorld(particle.Position);
        var hasEnded = particle.Age >= particle.Lifetime;
        foreach (var sub in SubSystems)
        {
            if (sub.System == null || !sub.System.IsRunning)
                continue;
            if (sub.When == SubSystemStart.Birth)
                sub.System.EmitAt(place, ageBefore, particle.Age);
            else if (hasEnded)
                sub.System.EmitAt(place, 0, float.Epsilon);
        }
    }

    /// <summary>Emits somewhere else what is due between two seconds of a run.</summary>
    private void EmitAt(Vector3 place, float from, float to)
    {
        var rate = Rate.At(0, 1);
        var number = (int)KeepDue(MathF.Floor(rate * to) - MathF.Floor(rate * from));
        foreach (var burst in Bursts)
            if (burst.Time >= from && burst.Time < to)
                number += CountOf(burst);

        var offset = InWorld ? place - Transform.Position : Transform.PointToLocal(place);
        isOver &= number == 0;
        for (; number > 0; number--)
            AddAt(offset, 0);
    }
}
