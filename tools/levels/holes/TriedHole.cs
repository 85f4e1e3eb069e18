using System.Numerics;
using HoleGame;
using Row = HoleGame.Levels;

namespace Levels;

/// <summary>A hole that grows by the game's rules, but into which things fall at once: thousands of tries take no time.</summary>
internal sealed class TriedHole
{
    private const float Step = 0.1f;
    private const float Speed = 0.1728f;
    private const float Slope = 0.414f;
    private const float SpeedUpTime = 1.5f;
    private const int Tries = 16;

    private readonly Row row;
    private readonly List<(int Kind, Vector2 Place)> things;
    private readonly float border;
    private readonly List<float> speedUps = []; // what is left of each
    private Vector2 place;
    private int size;
    private int level = 1;
    private float experience;
    private float scale;
    private float speed;
    private float view;

    private TriedHole(Row row, List<(int Kind, Vector2 Place)> things, float border)
    {
        (this.row, this.things, this.border, size) = (row, [.. things], border, row.nLevelSize);
        scale = ((size - 1) * 0.4f) + 1;
        speed = ((size - 1) * SpeedUp) + 1;
        view = ViewOf(scale);
    }

    private float Radius => 0.035f * scale;

    private float SpeedUp => row.nLevelID < 10 ? 0.15f : 0.2f;

    /// <summary>What several players get, as parts of the boss's life.</summary>
    public static float[] Play(Row row, List<(int Kind, Vector2 Place)> things, float border, bool thinks) => [.. Enumerable.Range(0, Tries).Select(seed =>
    {
        var hole = new TriedHole(row, things, border);
        var player = new Player(thinks, new Random(seed));
        return hole.Play(() => player.Steer(hole.place, hole.Radius, hole.view, hole.Look, Step));
    })];

    /// <summary>The most of those who go straight on, or turn as they like.</summary>
    public static float Wander(Row row, List<(int Kind, Vector2 Place)> things, float border) => Enumerable.Range(0, 5).Max(seed =>
    {
        var chance = new Random(seed);
        var hole = new TriedHole(row, things, border);
        var (way, left) = (Vector2.UnitY, seed == 0 ? 1000 : 1f);
        return hole.Play(() =>
        {
            if ((left -= Step) > 0)
                return way;

            var (sin, cos) = MathF.SinCos(chance.NextSingle() * MathF.Tau);
            (way, left) = (new Vector2(sin, cos), 0.5f + (2 * chance.NextSingle()));
            return way;
        });
    });

    private static float ViewOf(float scale) => ((scale - 1) * 0.5f) + 1;

    private float Play(Func<Vector2> steer)
    {
        var points = 0f;
        for (var time = 0f; time < row.nLevelTime; time += Step)
        {
            for (var i = speedUps.Count - 1; i >= 0; i--)
            {
                speed += SpeedUp * Step / SpeedUpTime;
                if ((speedUps[i] -= Step) <= 0)
                    speedUps.RemoveAt(i);
            }

            Move(steer());
            for (var i = things.Count - 1; i >= 0; i--)
            {
                if (Vector2.DistanceSquared(things[i].Place, place) > 0.75f * 0.75f * Radius * Radius || Weapons.SizeFor(things[i].Kind) > size)
                    continue;

                points += Weapons.PointsOf(things[i].Kind);
                experience += Weapons.PointsOf(things[i].Kind);
                things.RemoveAt(i);
            }

            if (experience >= level * 10)
                Grow();
        }

        return points / row.nBossLife;
    }

    private void Move(Vector2 way)
    {
        var (x, y) = (MathF.Abs(way.X), MathF.Abs(way.Y));
        place += new Vector2(x > y * Slope && x > 0.003f ? MathF.Sign(way.X) : 0, y > x * Slope && y > 0.003f ? MathF.Sign(way.Y) : 0) * Speed * speed * Step;
        if (place.Length() > border - Radius)
            place = Vector2.Normalize(place) * (border - Radius);
    }

    private void Grow()
    {
        experience -= level++ * 10;
        size++;
        var (isLarge, isGrown) = (size > (2 * row.nWeaponMaxlevel) + 1, size >= 4 * row.nWeaponMaxlevel);
        if (isGrown)
            return;

        scale += isLarge ? 0.1f : row.nLevelID <= 10 ? 0.3f : 0.4f;
        if (isLarge)
            speed += 0.05f;
        else
            speedUps.Add(SpeedUpTime);
        if (level % 2 == 1)
            view = ViewOf(scale);
    }

    private List<Player.Food> Look()
    {
        var food = new List<Player.Food>(things.Count);
        foreach (var (kind, at) in things)
            if (Weapons.SizeFor(kind) <= size)
                food.Add(new Player.Food(at, Weapons.PointsOf(kind), IsSeen((at - place) / view)));
        return food;
    }

    /// <summary>Whether it is on the screen, which shows more of what is further away.</summary>
    private static bool IsSeen(Vector2 way) => way.Y is > -0.28f and < 0.31f && MathF.Abs(way.X) < 0.156f + (0.097f * way.Y);
}
