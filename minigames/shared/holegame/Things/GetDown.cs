using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace HoleGame;

/// <summary>Things stand still until the hole is below them. Then they fall, if it is large enough; else they say "no".</summary>
public sealed class GetDown : HolePart
{
    private const int checkCount = 2; // contacts from one look at a thing to the next
    private const float Patience = 0.5f; // for what is stuck in the hole
    private const float Pull = 6;
    private const float Sunk = 0.005f; // below the ground
    private const float Wall = 0.8f; // of the hole, from its middle

    private readonly Dictionary<Collider3D, int> contacts = [];
    private readonly List<Falling> falling = [];
    private readonly Cooldown refusals = new();
    private SphereCollider3D reach = null!;

    protected override void OnCreate()
    {
        Manager.getDown = this;
        reach = Get<SphereCollider3D>();
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var kind = Weapons.KindOf(other.Object.Tag);
        if (kind >= 0 && !CanSwallow(kind) && Manager.playerMove.StartMove && refusals.TryStart(0.6f))
            Refusal.Show(other.Object.Children[0]);
    }

    protected override void OnTriggerStay3D(Collider3D other)
    {
        var kind = Weapons.KindOf(other.Object.Tag);
        if (kind < 0 || other.Body == null || other.Body.Type != BodyType.Kinematic)
            return;

        var count = contacts.GetValueOrDefault(other) + 1;
        contacts[other] = count % checkCount;
        if (count < checkCount || !CanSwallow(kind))
            return;

        contacts.Remove(other);
        var body = other.Body;
        body.Type = BodyType.Dynamic;
        body.CanSleep = false; // the ground will move away below it
        falling.Add(new Falling(body));
    }

    protected override void OnTriggerEnd3D(Collider3D other) => contacts.Remove(other);

    protected override void OnFixedUpdate()
    {
        if (reach.Radius != Manager.blackHole.Radius)
            reach.Radius = Manager.blackHole.Radius;
        for (var i = falling.Count - 1; i >= 0; i--)
            if (!Help(falling[i]))
                falling.RemoveAt(i);
    }

    private static bool CanSwallow(int kind) => Manager.playerMove.fSizeLevel >= Weapons.SizeFor(kind);

    /// <returns>False if it has fallen.</returns>
    private static bool Help(Falling thing)
    {
        if (thing.Body == null || !thing.Body.Object.ActiveInScene)
            return false;

        var hole = Manager.blackHole;
        var body = thing.Body.Transform;
        var way = hole.Transform.Position - body.Position;
        var distance = new Vector2(way.X, way.Z).Length();
        var wall = Wall * hole.Radius;
        if (body.Position.Y < -Sunk && distance > wall) // the hole takes along what is in it
        {
            body.Position += new Vector3(way.X, 0, way.Z) * (1 - (wall / distance));
            distance = wall;
        }

        if (distance > hole.Radius)
            thing.Stuck = 0;
        else if ((thing.Stuck += Time.Step) > Patience)
            thing.Body.Velocity = new Vector3(way.X * Pull, -Pull * hole.Radius, way.Z * Pull);
        return true;
    }

    private sealed class Falling(Body3D body)
    {
        public readonly Body3D Body = body;
        public float Stuck;
    }
}
