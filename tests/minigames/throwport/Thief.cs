using System.Numerics;
using Engine;
using ThrowPort;

namespace MiniGames.Tests.ThrowPort;

/// <summary>Plays by finger: throws at whoever can be hit, else to where somebody can be hit from, else upwards, and down again to whom he has left.</summary>
internal sealed class Thief(PlayedLevel game)
{
    private const float Speed = 13;
    private const float Step = 0.08f;
    private const float Pause = 0.1f; // to see whether he has hit
    private const float Patience = 6; // until a trap has moved on, or a boss is calm
    private const int Directions = 32;
    private static readonly Vector2 finger = new(360, 500);
    private static readonly float[] flights = [0.35f, 0.5f, 0.65f, 0.8f, 1];
    private static readonly LayerSet solid = LayerSet.Of("L15", "L16");

    private readonly record struct Throw(Vector2 Way, float Seconds, Vector3 End, bool Hits);

    /// <summary>How many throws it took.</summary>
    public int Throws { get; private set; }

    public void Play(float seconds)
    {
        for (var end = Time.Now + seconds; Time.Now < end && game.Won == null && !GameManager.Instance.isEnd; Throws++)
        {
            for (var left = Patience; left > 0 && !IsThreatened && ((IsAngry && !IsSeenByBoss(Man)) || IsTrapped(GameManager.Instance.weaponCtrl.Transform.Position, 2)); left -= Pause)
                game.Run(Pause);
            game.Press(finger);
            game.RunFrames(2);
            var next = Plan(Clear(GameManager.Instance.weaponCtrl.Transform.Position));
            game.MoveTo(finger + (next.Way * 280));
            game.RunFrames(2);
            game.Release();
            for (var left = next.Hits ? next.Seconds + Pause : next.Seconds; left > 0 && !IsThreatened; left -= Pause)
                game.Run(MathF.Min(left, Pause));
        }

        game.RunToEnd(6);
    }

    /// <summary>A weapon that leans against the clouds leaves them at once.</summary>
    private static Vector3 Clear(Vector3 place) => GameManager.Instance.levelNum == 1 ? place : place with { X = Math.Clamp(place.X, -3.5f, 3.5f) };

    /// <summary>Appears beside somebody who strikes or throws, and waits there.</summary>
    public void Loiter(float seconds)
    {
        for (var end = Time.Now + seconds; Time.Now < end && game.Won == null; game.Run(0.2f))
        {
            var weapon = GameManager.Instance.weaponCtrl;
            var (place, left) = Boss != null
                ? (Boss.Transform.Position, true)
                : Scene.FindAll<EnemyBase>().Where(static enemy => enemy.enemyType != EnemyType.unarmed).Select(static enemy => (enemy.Transform.Position, enemy.looksLeft)).First();
            game.Press(finger);
            game.RunFrames(2);
            weapon.Transform.Position = place + new Vector3(left ? -1 : 1, 1, -0.2f);
            game.Run(1);
            game.Release();
        }
    }

    private static Vector3 Man => GameManager.Instance.playerController.Transform.Position;

    private static EnemyBossBase? Boss => Scene.Find<EnemyBossBase>();

    /// <summary>Nothing hurts a boss then, as his bubble shows, and he calms down.</summary>
    private static bool IsAngry => Boss != null && (Boss.wudiCollider.Object.Active || !Boss.Get<EnemyBossStateMachine>().canHurt);

    /// <summary>Something flies at the man, who had better be elsewhere.</summary>
    private static bool IsThreatened => Scene.FindAll<EnemyWeaponBase>().Exists(static weapon => weapon.isThorw && Vector3.Distance(weapon.Transform.Position, Man + Vector3.UnitY) < 2);

    private static bool IsSeenByBoss(Vector3 place) => Boss != null && Vector3.Distance(Boss.Transform.Position + (2 * Vector3.UnitY), place) < 7;

    private static Throw Plan(Vector3 start)
    {
        if (!IsAngry && FindHit(start) is { } hit)
            return hit;

        var best = new Throw(Vector2.UnitY, 0.6f, start, false);
        var bestValue = float.NegativeInfinity;
        var lowest = Scene.FindAll<EnemyBase>().Where(static enemy => !enemy.isDead).Select(static enemy => enemy.Transform.Position.Y).DefaultIfEmpty(start.Y).Min();
        var up = start.Y > lowest + 5 ? -1 : 1;
        foreach (var way in Ways())
            foreach (var seconds in flights)
            {
                var flight = Fly(start, way, seconds);
                if (flight.Seconds < seconds)
                    continue;

                var value = (FindHit(flight.End) != null ? 20 : 0) + (up * flight.End.Y) - MathF.Abs(flight.End.X) - (IsDangerous(flight.End) ? 40 : 0);
                if (value > bestValue)
                    (best, bestValue) = (flight, value);
            }

        return best;
    }

    private static bool IsDangerous(Vector3 place) =>
        Scene.FindAll<EnemyBase>().Exists(enemy => !enemy.isDead && Vector3.Distance(enemy.Transform.Position, place) < 2.6f)
        || (IsAngry ? IsSeenByBoss(place) : Boss != null && Vector3.Distance(Boss.Transform.Position, place) < 3.5f)
        || IsTrapped(place, 3);

    private static bool IsTrapped(Vector3 place, float within) => Scene.FindAll<PropBase>().Exists(prop => prop is Gear or Bomb && Vector3.Distance(prop.Transform.Position, place) < within);

    private static Throw? FindHit(Vector3 start)
    {
        Throw? best = null;
        foreach (var way in Ways())
            if (Fly(start, way, 1.2f) is { Hits: true } hit && !(best?.Seconds < hit.Seconds))
                best = hit;
        return best;
    }

    private static IEnumerable<Vector2> Ways() => Enumerable.Range(0, Directions).Select(static i => new Vector2(MathF.Cos(MathF.Tau * i / Directions), MathF.Sin(MathF.Tau * i / Directions)));

    private static Throw Fly(Vector3 start, Vector2 way, float seconds)
    {
        var place = start with { Z = 0 };
        for (var time = 0f; time < seconds; time += Step)
        {
            var next = (start with { Z = 0 }) + new Vector3(way * Speed * (time + Step), 0) + (Physics3D.Gravity * (time + Step) * (time + Step) / 2);
            if (Physics3D.Sweep(Area3D.Sphere(place, 0.3f), next - place, Vector3.Distance(place, next), solid, triggers: false) is { } met)
                return new Throw(way, time, place, Hits(met.Collider.Object));
            place = next;
        }

        return new Throw(way, seconds, place, false);
    }

    private static bool Hits(SceneObject met) =>
        met.Tag != "tag15" && (met.Find<EnemyBase>(In.Parents) != null || met.Find<EnemyBossStateMachine>(In.Parents) != null || met.Find<Powder>(In.Parents) != null);
}
