using System.Numerics;
using HoleGame;

namespace Levels;

/// <summary>Things of a kind; before they are laid, only how many there are, and how far they lie apart.</summary>
internal sealed record Pile(int Kind, Shape Shape)
{
    public int Count => Shape.Count;

    public float Gap => Shape.Gap;
}

/// <summary>Ways to lay piles around the hole, the smallest things next to it.</summary>
/// <param name="from">What lies nearer to the middle is taken.</param>
internal sealed class Field(List<Pile> piles, float from, Random chance)
{
    private readonly float turn = chance.Next(360);

    /// <summary>What trails are made of.</summary>
    public List<Pile> Smallest { get; init; } = [];

    /// <summary>How much room the hole needs at first. Trails are as wide and long as that asks for.</summary>
    public float Start { get; init; }

    /// <summary>From one nest to the next.</summary>
    public float Room { get; } = 0.2f * chance.NextSingle();

    /// <summary>The most nests of a kind.</summary>
    public int Parts { get; } = 4 + chance.Next(12);

    public static float EdgeOf(List<Pile> laid) => laid.SelectMany(static pile => pile.Shape.GetPlaces().Select(place => place.Place.Length() + (pile.Shape.Gap / 2))).Max();

    public List<Pile> Rings() => Surround(1);

    /// <summary>Each opens to another side.</summary>
    public List<Pile> HalfMoons() => Surround(0.55f);

    /// <summary>One picture in the other.</summary>
    /// <param name="nearest">How near the outline comes to the middle.</param>
    /// <param name="growth">How much further away the next one is, if its corners are one further.</param>
    public List<Pile> Outlines(Form form, float nearest, float growth)
    {
        var laid = new List<Pile>();
        var radius = from / nearest;
        foreach (var pile in piles)
            for (var left = pile.Count; left > 0;)
            {
                // Half a picture would be none.
                radius += pile.Gap / 2 / growth;
                var length = Shape.LengthOf(form) * radius;
                var count = Math.Max(1, (int)(length / pile.Gap));
                laid.Add(Make(pile, form, Vector2.Zero, count, length / count, radius, turn));
                left -= count * 3 / 2;
                radius += pile.Gap / 2 / growth;
            }

        return laid;
    }

    /// <summary>As on shelves, in turn on both sides of the middle.</summary>
    public List<Pile> Rows()
    {
        var laid = new List<Pile>();
        var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180);
        var length = MathF.Max(0.7f, 2 * from);
        Span<float> reached = [from, from];
        var side = 0;
        foreach (var pile in piles)
            for (var left = pile.Count; left > 0; side = 1 - side)
            {
                var count = Math.Min(left, Math.Max(1, (int)(length / pile.Gap)));
                var distance = (reached[side] + (pile.Gap / 2)) * (side == 0 ? 1 : -1);
                laid.Add(Make(pile, Form.Block, new Vector2(sin, cos) * distance, count, pile.Gap, count * pile.Gap, turn));
                left -= count;
                reached[side] += pile.Gap;
            }

        return laid;
    }

    public List<Pile> Spiral()
    {
        var laid = new List<Pile>();
        var radius = from;
        foreach (var pile in piles)
        {
            // It goes on where the last kind ended.
            var last = laid.Count > 0 ? AngleOf(laid[^1].Shape.GetPlaces().Last().Place) : turn;
            var gap = pile.Gap * 1.1f;
            laid.Add(Make(pile, Form.Spiral, Vector2.Zero, pile.Count, gap, radius, last - (radius * 360 / gap)));
            radius = laid[^1].Shape.GetPlaces().Last().Place.Length() + pile.Gap;
        }

        return laid;
    }

    /// <summary>Each pile in so many parts, one after the other around the middle.</summary>
    public List<Pile> Islands(int parts, Form form, float room = 0)
    {
        var laid = new List<Pile>();
        var (angle, inside, outside) = (0f, from, from);
        foreach (var (pile, count, size) in Split(parts, 3, room))
        {
            var distance = inside + size;
            var half = MathF.Asin(MathF.Min(1, size / distance)) * 180 / MathF.PI;
            if (angle + (2 * half) > 362 && angle > 0)
            {
                (angle, inside) = (0, outside);
                distance = inside + size;
                half = MathF.Asin(MathF.Min(1, size / distance)) * 180 / MathF.PI;
            }

            angle += half;
            var (sin, cos) = MathF.SinCos((angle + turn) * MathF.PI / 180);
            var columns = (int)MathF.Ceiling(MathF.Sqrt(count));
            laid.Add(Make(pile, form, new Vector2(sin, cos) * distance, count, pile.Gap, form == Form.Block ? columns * pile.Gap : 0, form == Form.Block ? angle + turn : 0));
            angle += half;
            outside = MathF.Max(outside, distance + size);
        }

        return laid;
    }

    /// <summary>Nests on a line that winds around the middle, the smallest things first.</summary>
    public List<Pile> Chain()
    {
        const float most = 0.3f;
        var laid = new List<Pile>();
        var (angle, radius, last) = (0f, from, 0f);
        var side = chance.Next(2) == 0 ? 1 : -1;
        foreach (var (pile, count, size) in Split(Parts, 4, 0))
        {
            // One turn leaves room for the next one.
            var part = (last + size + Room) / (radius + size);
            radius += part / MathF.Tau * (most + Room);
            angle += part * side * 180 / MathF.PI;
            laid.Add(MakeNest(pile, count, radius + size, angle + turn));
            last = size;
        }

        return laid;
    }

    /// <summary>Nests along straight ways that lead outwards.</summary>
    public List<Pile> Avenues()
    {
        var laid = new List<Pile>();
        var reached = Enumerable.Repeat(from, 2 + chance.Next(4)).ToArray();
        foreach (var (i, (pile, count, size)) in Split(Parts, 4, 0).Index())
        {
            var way = i % reached.Length;
            laid.Add(MakeNest(pile, count, reached[way] + size, turn + (360f * way / reached.Length)));
            reached[way] += (2 * size) + (Room / 2);
        }

        return laid;
    }

    /// <summary>All in a few places, the largest things in their middle.</summary>
    public List<Pile> Treasures()
    {
        var laid = new List<Pile>();
        var count = 1 + chance.Next(4);
        for (var i = 0; i < count; i++)
        {
            var parts = piles.Select(pile => new Pile(pile.Kind, new Shape { Gap = pile.Gap, Count = (pile.Count + i) / count })).Where(static pile => pile.Count > 0).Reverse().ToList();
            if (parts.Count == 0)
                continue;

            var treasure = new Field(parts, 0, chance);
            var things = chance.Next(2) == 0 ? treasure.Rings() : treasure.Spiral();
            var size = EdgeOf(things);
            var (sin, cos) = MathF.SinCos((turn + (360f * i / count)) * MathF.PI / 180);
            var distance = MathF.Max(from + size + Room, count > 1 ? size * 1.05f / MathF.Sin(MathF.PI / count) : 0);
            foreach (var pile in things)
                pile.Shape.At += new Vector2(sin, cos) * distance;
            laid.AddRange(things);
        }

        return laid;
    }

    /// <summary>The largest things come first: one has to come back to them.</summary>
    public List<Pile> Wall()
    {
        var large = piles[piles.Count / 2];
        var wall = new Field([new Pile(large.Kind, new Shape { Gap = large.Gap * 1.3f, Count = large.Count })], from + 0.05f, chance).Rings();
        return piles.Count == 1 ? wall : [.. wall, .. new Field([.. piles.Except([large])], EdgeOf(wall) + 0.03f, chance).Islands(Parts, Form.Disc, Room)];
    }

    /// <summary>A thin trail winds outwards. Between its turns lie nests, and one has to leave it for them.</summary>
    public List<Pile> Trail(bool isStar)
    {
        var sides = isStar ? 2 * (3 + chance.Next(4)) : 3 + chance.Next(6);
        var width = Start * (3 + (7 * chance.NextSingle())); // from turn to turn, at first
        var growth = 0.4f * chance.NextSingle();
        var moat = 0.15f + (0.2f * chance.NextSingle()); // of the width
        var thinness = Start * (1 + (2.5f * chance.NextSingle())); // from crumb to crumb
        var change = 1.5f * chance.NextSingle(); // of the trail's kind, with each turn
        var greed = 0.2f + (0.8f * chance.NextSingle()); // the less, the more nests of the largest things
        var length = Start * (50 + (90 * chance.NextSingle()));
        var pause = 3 * Start * chance.NextSingle(); // from nest to nest
        var trail = new List<Pile>();
        var nests = new List<(Vector2 Place, float Size)>();
        for (var corner = 0; length > 0; corner++)
        {
            var (start, end, turns) = (CornerAt(corner), CornerAt(corner + 1), corner / (float)sides);
            var way = end - start;
            var crumb = Smallest[Math.Min((int)(change * turns), Smallest.Count / 2)];
            var count = Math.Max(1, (int)MathF.Round(way.Length() / MathF.Max(crumb.Gap * 1.2f, thinness)));
            trail.Add(Make(crumb, Form.Snake, start, count, way.Length() / count, 0, AngleOf(way)));
            length -= way.Length();

            var aside = new Vector2(-way.Y, way.X) / way.Length();
            var room = Vector2.Dot(start, aside) * ((DistanceAt(turns + 1) / DistanceAt(turns)) - 1);
            var size = MathF.Abs(room) * (0.5f - moat);
            var parts = (int)((way.Length() + pause) / ((2 * size) + pause));
            for (var i = 0; i < parts; i++)
                nests.Add((Vector2.Lerp(start, end, (i + 0.5f) / parts) + (aside * room / 2), size));
        }

        // The largest things lie furthest out.
        var filled = nests.Select((nest, i) => (nest.Place, nest.Size, Pile: piles[(int)(MathF.Pow(i / (float)nests.Count, greed) * piles.Count)]))
            .Select(static nest => Make(nest.Pile, Form.Disc, nest.Place, Math.Max(1, (int)MathF.Pow(nest.Size / (0.6f * nest.Pile.Gap), 2)), nest.Pile.Gap, 0, 0));
        return [.. trail, .. filled];

        float DistanceAt(float turns) => from + (width * turns * (1 + (growth * turns)));

        Vector2 CornerAt(int corner)
        {
            var (sin, cos) = MathF.SinCos((turn * MathF.PI / 180) + (corner * MathF.Tau / sides));
            return new Vector2(sin, cos) * DistanceAt(corner / (float)sides) * (isStar && corner % 2 == 1 ? 0.7f : 1);
        }
    }

    /// <summary>All over the field but the middle, where nothing else lies.</summary>
    public static Pile Crumbs(Pile pile, Form form, float from, float to, float gap) =>
        Make(pile, form, Vector2.Zero, (int)(MathF.PI * ((to * to) - (from * from)) / (gap * gap)), gap, from, 0);

    /// <summary>Double rows that lead outwards, the largest things at their ends.</summary>
    /// <param name="width">In degrees: all around, or only on one side.</param>
    public List<Pile> Rays(float width)
    {
        var laid = new List<Pile>();
        var count = Math.Clamp(piles.Sum(static pile => pile.Count) / 24, 3, 8);
        for (var ray = 0; ray < count; ray++)
        {
            var angle = turn + (width * ray / count);
            var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
            var near = from;
            foreach (var pile in piles)
            {
                var part = (pile.Count + ray) / count;
                if (part == 0)
                    continue;

                var length = (part + 1) / 2 * pile.Gap;
                laid.Add(Make(pile, Form.Block, new Vector2(sin, cos) * (near + (length / 2)), part, pile.Gap, 2 * pile.Gap, angle));
                near += length + 0.02f;
            }
        }

        return laid;
    }

    public List<Pile> Lines()
    {
        const float width = 0.07f;
        var laid = new List<Pile>();
        var all = piles.Select(pile => (Pile: pile, Parts: Math.Max(1, (int)MathF.Round(pile.Count * pile.Gap * 0.7f / 0.6f)))).ToList();
        var count = all.Sum(static pile => pile.Parts);
        var line = 0;
        foreach (var (pile, parts) in all)
            for (var i = 0; i < parts; i++, line++)
            {
                // Each other one begins further out. The smallest things come first, and stay where there isn't room for all.
                var angle = turn + (360f * line / count);
                var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
                var start = from + width + (line % 2 * 0.1f);
                laid.Add(Make(pile, Form.Snake, new Vector2(sin, cos) * start, (pile.Count + i) / parts, pile.Gap, width, angle));
            }

        return laid;
    }

    private List<Pile> Surround(float share)
    {
        var laid = new List<Pile>();
        var (radius, side) = (from, 0);
        foreach (var pile in piles)
            for (var left = pile.Count; left > 0; side++)
            {
                radius += pile.Gap / 2;
                var count = Math.Min(left, Math.Max(1, (int)(MathF.Tau * radius * share / pile.Gap)));
                var gap = share == 1 && count < left ? MathF.Tau * radius / count : pile.Gap;
                laid.Add(Make(pile, Form.Ring, Vector2.Zero, count, gap, radius, turn + (side * (share == 1 ? 77 : 180))));
                left -= count;
                radius += (pile.Gap / 2) + (share == 1 ? 0.005f : 0.02f);
            }

        return laid;
    }

    /// <param name="parts">Of each pile, at most.</param>
    /// <param name="least">In each part, if there are as many.</param>
    private IEnumerable<(Pile Pile, int Count, float Radius)> Split(int parts, int least, float room)
    {
        foreach (var pile in piles)
        {
            var most = Math.Max(1, Math.Min(parts, pile.Count / least));
            for (var i = 0; i < most; i++)
            {
                var count = (pile.Count + i) / most;
                yield return (pile, count, (pile.Gap * 0.6f * MathF.Sqrt(count)) + (pile.Gap * 0.7f) + room);
            }
        }
    }

    private static Pile MakeNest(Pile pile, int count, float distance, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return Make(pile, Form.Disc, new Vector2(sin, cos) * distance, count, pile.Gap, 0, 0);
    }

    private static float AngleOf(Vector2 place) => MathF.Atan2(place.X, place.Y) * 180 / MathF.PI;

    private static Pile Make(Pile pile, Form form, Vector2 at, int count, float gap, float size, float turn) =>
        new(pile.Kind, new Shape { Form = form, At = at, Count = count, Gap = gap, Size = size, Turn = MathF.Round(turn % 360) });
}

/// <summary>Chance that remembers what it drew: what came out of it can be drawn again, a little changed.</summary>
internal sealed class Draws(Random chance, List<float>? former = null) : Random
{
    private readonly List<float> drawn = [];

    public Draws Change() => new(chance, drawn);

    public override float NextSingle()
    {
        var value = chance.NextSingle();
        if (drawn.Count < former?.Count && chance.Next(4) > 0)
            value = Math.Clamp(former[drawn.Count] + (chance.Next(3) == 0 ? (value - 0.5f) * 0.1f : 0), 0, 0.999f);
        drawn.Add(value);
        return value;
    }

    public override int Next(int maxValue) => (int)(NextSingle() * maxValue);
}
