using System.Numerics;
using HoleGame;
using Row = HoleGame.Levels;

namespace Levels;

/// <summary>A hole that grows by the game's rules, but into which things fall at once: thousands of tries take no time.</summary>
internal sealed class TriedHole
{
    private const float Step = 0.05f;
    private const float Speed = 0.1728f;
    private const float Slope = 0.414f;
    private const float View = 0.2f; // how far one sees from the smallest hole
    private const float Slip = 0.03f; // how far from the middle of a thing a finger may lead
    private const float Astray = 0.4f; // and from what isn't seen yet

    private readonly Row row;
    private readonly List<(int Kind, Vector2 Place)> things;
    private readonly float border;
    private Vector2 place;
    private int size;
    private int level = 1;
    private float experience;
    private float scale;
    private float speed;
    private float gain; // of speed, that comes little by little

    private TriedHole(Row row, List<(int Kind, Vector2 Place)> things, float border)
    {
        (this.row, this.things, this.border, size) = (row, [.. things], border, row.nLevelSize);
        scale = ((size - 1) * 0.4f) + 1;
        speed = ((size - 1) * (row.nLevelID < 10 ? 0.15f : 0.2f)) + 1;
    }

    private float Radius => 0.035f * scale;

    /// <summary>
    /// What people get who think, as parts of the boss's life: they take a while to decide, guess what is best on the screen, and don't steer exactly.
    /// Where they see nothing, they seek.
    /// </summary>
    public static float[] Think(Row row, List<(int Kind, Vector2 Place)> things, float border) => Seek(row, things, border, thinks: true);

    /// <summary>What those get who always go to what is nearest.</summary>
    public static float[] Nibble(Row row, List<(int Kind, Vector2 Place)> things, float border) => Seek(row, things, border, thinks: false);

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

    private static float[] Seek(Row row, List<(int Kind, Vector2 Place)> things, float border, bool thinks) => [.. Enumerable.Range(0, 6).Select(seed =>
    {
        var chance = new Random(seed);
        var hole = new TriedHole(row, things, border);
        var (way, goal, patience) = (Vector2.UnitY, Vector2.Zero, 0f);
        return hole.Play(() =>
        {
            if (patience > PlayedHole.Reaction && Vector2.Distance(hole.place, goal) < MathF.Max(0.02f, hole.Radius * 0.45f))
                patience = PlayedHole.Reaction;
            if (patience <= 0)
                (goal, patience) = (hole.Choose(thinks, chance) + Aside(chance, Slip), PlayedHole.Patience);
            if (patience > PlayedHole.Reaction)
                way = goal - hole.place;
            patience -= Step;
            return way;
        });
    })];

    private float Play(Func<Vector2> steer)
    {
        var points = 0f;
        for (var time = 0f; time < row.nLevelTime - 0.5f; time += Step)
        {
            var part = MathF.Min(gain, Step / 1.5f * 0.2f);
            (speed, gain) = (speed + part, gain - part);
            Move(steer());
            for (var i = things.Count - 1; i >= 0; i--)
            {
                if (Weapons.SizeFor(things[i].Kind) > size || Vector2.Distance(things[i].Place, place) > Radius * 0.8f)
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
            gain += row.nLevelID < 10 ? 0.15f : 0.2f;
    }

    private Vector2 Choose(bool thinks, Random guess)
    {
        var food = things.Where(thing => Weapons.SizeFor(thing.Kind) <= size).ToList();
        if (food.Count == 0)
            return place + Vector2.UnitY;

        var view = View * (((scale - 1) * 0.5f) + 1);
        var nearest = food.MinBy(thing => Vector2.Distance(thing.Place, place)).Place;
        food.RemoveAll(thing => Vector2.Distance(thing.Place, place) > view);
        if (!thinks && food.Count > 0)
            return nearest;
        return food.Count == 0 ? nearest + Aside(guess, Astray) : food.MaxBy(thing => GuessOf(thing.Place)).Place;

        float GuessOf(Vector2 center) => WorthOf(center) / (0.1f + Vector2.Distance(place, center)) * (0.6f + (0.8f * guess.NextSingle()));

        float WorthOf(Vector2 center)
        {
            var worth = 0f;
            foreach (var (kind, at) in food)
                if (Vector2.DistanceSquared(at, center) < 0.01f)
                    worth += Weapons.PointsOf(kind);
            return worth;
        }
    }

    private static Vector2 Aside(Random chance, float most) => new Vector2((2 * chance.NextSingle()) - 1, (2 * chance.NextSingle()) - 1) * most;
}
