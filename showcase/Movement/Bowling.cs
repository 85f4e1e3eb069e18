/*
 * Stands ten copies of Person in a triangle and throws the ball at them in an endless routine.
 * Bowling keeps the time: each round it calls GetReady on the pins, throws, and later puts the
 * ball back. Each Pin looks after itself in OnUpdate, from the fall that its ragdoll reports to
 * the walk home. Shirts needs at least one colour before OnStart.
 */
using System.Numerics;
using Engine;

namespace Showcase.Movement;

/// <summary>Ten people stand as pins. A ball throws them over; they get up, walk back to their places and cheer.</summary>
public sealed class Bowling : Component
{
    public SceneObject Person = null!;
    public Body3D Ball = null!;
    public List<Color> Shirts = [];
    public Vector3 FirstPin = new(0, 0, 3.4f);
    public float Speed = 11;

    private readonly List<Pin> pins = [];
    private Vector3 ballPlace;

    protected override void OnStart()
    {
        ballPlace = Ball.Transform.Position;
        for (var row = 0; row < 4; row++)
            for (var i = 0; i <= row; i++)
            {
                // Centres each row: row 3 has x from -2.25 to 2.25, at z 3.4 + 4.2 = 7.6.
                var place = FirstPin + new Vector3((i - (row / 2f)) * 1.5f, 0, row * 1.4f);
                var person = Scene.Create(Person, place, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI), Object);
                person.Add<Dyed>().Set("paint", Shirts[((row * 3) + i) % Shirts.Count]);
                pins.Add(person.Add<Pin>());
                pins[^1].Home = place;
                var ragdoll = person.Get<Ragdoll>();
                (ragdoll.Steadiness, ragdoll.Rest) = (7, 0.5f);
            }

        StartRoutine(Play());
    }

    private IEnumerator<Wait> Play()
    {
        while (true)
        {
            yield return Wait.Seconds(1.2f);
            foreach (var pin in pins)
                pin.GetReady();
            Ball.Velocity = new Vector3(Chance.Range(-0.5f, 0.5f), 0, Speed);
            yield return Wait.Seconds(4);
            Ball.Transform.Position = ballPlace;
            Ball.Velocity = Ball.AngularVelocity = Vector3.Zero;
            yield return Wait.Seconds(7);
        }
    }
}

/// <summary>Somebody who goes back to his place when he has been thrown over.</summary>
public sealed class Pin : Component
{
    private const float Pace = 1.6f;

    public Vector3 Home;

    private Ragdoll ragdoll = null!;
    private float upFor;
    private bool isAway;

    protected override void OnStart() => ragdoll = Get<Ragdoll>();

    /// <summary>Can be hit again, if he is back.</summary>
    public void GetReady()
    {
        // One still on his way keeps the mode he has and sits this throw out.
        if (!isAway)
            ragdoll.Mode = RagdollMode.Active;
    }

    protected override void OnUpdate()
    {
        upFor = ragdoll.IsDown ? 0 : upFor + Time.Step;
        // Stays set after he stands up, until he has arrived and turned round.
        isAway |= ragdoll.IsDown;
        if (!isAway || upFor < 1.4f)
            return;

        ragdoll.Mode = RagdollMode.Disabled; // they let each other pass
        var way = (Home - Transform.Position) with { Y = 0 };
        var step = Pace * Time.Step;
        // The last step can't overshoot, and Normalize never gets a zero vector.
        if (way.Length() > step)
        {
            Transform.Position += Vector3.Normalize(way) * step;
            Turn(way);
            return;
        }

        Transform.Position = Home;
        Turn(-Vector3.UnitZ);
        // About 8 degrees off is near enough; until then he turns a little more in each frame.
        if (Vector3.Dot(Transform.Forward, -Vector3.UnitZ) < 0.99f)
            return;

        isAway = false;
        Get<Animator>().SetTrigger("Win");
    }

    /// <summary>
    /// Turns by a share of the angle left, 0.16 of it at a step of 0.02 s. The cap of 1 keeps a
    /// long frame from turning too far.
    /// </summary>
    private void Turn(Vector3 to) =>
        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Euler.Look(to, Vector3.UnitY), MathF.Min(8 * Time.Step, 1));
}
