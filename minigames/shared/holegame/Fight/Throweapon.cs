using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>
/// Lets things fly at the boss. It has a child for each kind, with the thing as its only one; that has its look, what is seen
/// when it hits, and its trail.
/// </summary>
public sealed class Throweapon : HolePart
{
    internal const float FlightTime = 1.5f;
    private const float HitTime = 1.1f;

    private readonly List<CopyPool> pools = [];

    public void ThrowBullet(int kind, int count)
    {
        for (var i = 0; i < count; i++)
            Throw(pools[kind], Weapons.PointsOf(kind));
        Manager.playerMove.ChangSize(count);
        SoundManager.Ins.PlaySoundByLevelUp((int)SoundType.powerUP);
    }

    protected override void OnCreate()
    {
        Manager.throweapon = this;
        foreach (var kind in Object.Children)
            pools.Add(new CopyPool(kind.Children[0], kind));
    }

    private static void Throw(CopyPool pool, int points)
    {
        var start = Manager.playerMove.Transform.Position; // they are seen coming out of the hole
        var goal = Manager.monster.Target;
        var shot = pool.Take(start);
        Switch(shot, hasHit: false);
        shot.Transform.LocalRotation = Quaternion.Identity;
        shot.Transform.MoveAlong(FindWay(start, goal), FlightTime, PathKind.CatmullRom);
        shot.Transform.SpinLocalTo(new Vector3(90, 0, 0), HitTime).OnComplete(() =>
        {
            Switch(shot, hasHit: true);
            Manager.monster.Bend(points);
            SoundManager.Ins.PlaySoundByType((int)SoundType.Attack);
        });
        Tweens.CallLater(FlightTime + 0.5f, () => pool.Return(shot)).For(shot);
    }

    /// <summary>Up beside the boss, and down on him, each a little elsewhere.</summary>
    private static Vector3[] FindWay(Vector3 start, Vector3 goal)
    {
        var aside = Chance.Range(-0.0625f, 0.0625f);
        var height = goal.Y + Chance.Range(-0.05f, 0.05f);
        var depth = MathF.Abs(goal.Z - start.Z);
        return
        [
            start with { Y = start.Y + ((goal.Y - start.Y) * 0.25f) },
            new(start.X + aside, height + 0.1f, goal.Z - (depth * 0.75f)),
            new(goal.X + aside, height + 0.175f, goal.Z - (depth * 0.375f)),
            new(goal.X + aside, height + 0.125f, goal.Z - 0.3f),
        ];
    }

    private static void Switch(SceneObject shot, bool hasHit)
    {
        var parts = shot.Children;
        parts[0].Active = parts[2].Active = !hasHit;
        parts[1].Active = hasHit;
    }
}
