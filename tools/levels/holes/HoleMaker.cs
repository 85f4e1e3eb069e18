using System.Globalization;
using System.Numerics;
using System.Text;
using HoleGame;
using MiniGames.Tests;
using Row = HoleGame.Levels;

namespace Levels;

/// <summary>
/// Fields for the games with a hole, from level 11: two forms each, one around the other, with just as much on them as somebody
/// needs who plans his way. Arguments: the levels to be made anew.
/// </summary>
internal abstract class HoleMaker : LevelMaker
{
    private const int First = 11;
    private const int Last = 64;
    private const int Most = 400; // things on a field
    private const float Widest = 2.8f;
    private const float Sight = 0.16f; // around the hole when the level begins
    private const int FirstBite = 6; // things that can be swallowed there, so that nobody has to seek the first ones

    private static readonly (string Name, Func<Field, List<Pile>> Lay)[] forms =
    [
        ("rings", static field => field.Rings()),
        ("stars", static field => field.Outlines(Form.Star, 0.45f, 0.5f)),
        ("islands", static field => field.Islands(3, Form.Disc)),
        ("a spiral", static field => field.Spiral()),
        ("hearts", static field => field.Outlines(Form.Heart, 0.65f, 0.6f)),
        ("rays", static field => field.Rays(360)),
        ("rows", static field => field.Rows()),
        ("half moons", static field => field.HalfMoons()),
        ("squares", static field => field.Outlines(Form.Square, 0.7f, 0.7f)),
        ("blocks", static field => field.Islands(2, Form.Block)),
        ("winding lines", static field => field.Lines()),
        ("triangles", static field => field.Outlines(Form.Triangle, 0.5f, 0.5f)),
        ("a fan", static field => field.Rays(170)),
        ("flowers", static field => field.Outlines(Form.Flower, 0.75f, 0.6f)),
        ("handfuls", static field => field.Islands(9, Form.Disc)),
    ];

    // Far from the middle, outlines would take too much room.
    private static readonly (string Name, Func<Field, List<Pile>> Lay)[] farForms =
        [.. forms.Where(static form => form.Name is not ("stars" or "hearts" or "triangles" or "flowers"))];

    /// <summary>For each kind: the files of its things, and how far they lie apart.</summary>
    protected abstract (string[] Things, float Gap)[] GetKinds(Row row);

    /// <summary>Another game has other fields.</summary>
    protected abstract int Seed { get; }

    public override void Make(string[] arguments)
    {
        var levels = arguments.Length > 0 ? arguments.Select(int.Parse) : Enumerable.Range(First, Last - First + 1);
        foreach (var row in levels.Select(GetRow))
            Console.WriteLine($"{row.nLevelID}: {Make(row)}");
    }

    /// <summary>What stands around a field of that size, and what its ground is like.</summary>
    protected abstract (int Land, List<(string[] Things, float Distance, float Gap, float Scale, float Facing)> Border) Surround(Row row, float radius);

    /// <summary>
    /// Lets people of two kinds try in the game itself what the quick hole likes, and asks that for more or less the next time:
    /// who thinks wins, who goes to what is nearest doesn't.
    /// </summary>
    private string Make(Row row)
    {
        const int attempts = 10;
        const float close = 0.12f;
        const float amount = 2.4f; // more than anybody can swallow, so that it matters where one goes
        const float enough = 0.95f; // for who doesn't think
        var path = $"casualgame/{Game}/template/levelcomponents/level{row.nLevelID}.template";
        var tried = Path.Combine(Content.Packed, path);

        // A level with something new is easier, the next ones ask for more and more.
        var goal = row.nLevelID is 11 or 18 or 24 ? 1.6f : 1.35f - (0.03f * (row.nLevelID % 4)) - (0.1f * row.nLevelID / Last);
        var (wanted, least) = (goal, float.MaxValue);
        var told = "NOTHING FOUND";
        for (var attempt = 0; attempt < attempts && least > close; attempt++)
        {
            var field = FindRoom(row, attempt, amount, wanted);
            File.Delete(tried); // it may be linked to another one
            File.WriteAllText(tried, Write(row, field));
            var tries = Enumerable.Range(1, 3).Select(seed => PlayedHole.Play(Game, row.nLevelID, thinks: true, seed)).ToList();
            var thoughtful = tries.Average();
            var careless = PlayedHole.Play(Game, row.nLevelID, thinks: false, seed: 1);
            var fault = MathF.Abs(thoughtful - goal) + (2 * MathF.Max(0, careless - enough));
            wanted *= Math.Clamp(goal / thoughtful, 0.75f, 1.3f);
            if (tries.Max() < 1.1f || fault >= least || field.Careless > 0.85f || field.Fault >= 1)
                continue;

            least = fault;
            told = $"{field.Thought}. {field.Things} things; thoughtful {thoughtful:f2}, careless {careless:f2}, straight on {field.Careless:f2}";
            File.Copy(tried, Path.Combine("content", path), overwrite: true);
        }

        File.Delete(tried); // the packer makes it anew
        return told;
    }

    private static Row GetRow(int level)
    {
        GameManager.Getinstance.levelNum = level;
        return LevelData.GetData();
    }

    private static int[] ChooseKinds(Row row)
    {
        var largest = Math.Max(row.nWeaponMaxlevel, row.nWeaponCount);
        var kinds = Enumerable.Range(largest - row.nWeaponCount, row.nWeaponCount).ToArray();
        if (Weapons.SizeFor(kinds[0]) > row.nLevelSize)
            kinds[0] = Enumerable.Range(0, Weapons.Count).Last(kind => Weapons.SizeFor(kind) <= row.nLevelSize);
        return kinds;
    }

    /// <summary>There is far more than anybody can swallow in time. Finds out how far apart it has to lie.</summary>
    private Result FindRoom(Row row, int attempt, float amount, float goal)
    {
        var (near, far) = (1f, 2.8f);
        Result? best = null;
        for (var i = 0; i < 7 && (best == null || best.Fault > 0.06f); i++)
        {
            var room = i == 0 ? 1.4f : (near + far) / 2;
            var tried = Measure(row, attempt, amount, room, goal);
            if (best == null || tried.Fault < best.Fault)
                best = tried;
            if (tried.Planned > goal)
                near = room;
            else
                far = room;
        }

        return best!;
    }

    private Result Measure(Row row, int attempt, float amount, float room, float goal)
    {
        var (kinds, known) = (ChooseKinds(row), GetKinds(row));
        var chance = new Random((Seed * 1000) + (row.nLevelID * 10) + attempt);
        var first = row.nLevelID + Seed + (attempt / 2 * 26); // those of a level far away, where the first ones don't do
        var inner = forms[first * 4 % forms.Length]; // neighbours differ, and so do those of other rows in the list of levels
        var outer = farForms[((first * 3) + (first / farForms.Length)) % farForms.Length];
        var counts = Count(row, kinds, amount);
        var split = (kinds.Length + 1) / 2;
        var start = (0.035f * (((row.nLevelSize - 1) * 0.4f) + 1)) + 0.05f;
        var all = kinds.Select((kind, i) => new Pile(kind, new Shape { Gap = known[kind].Gap * (i < split && kinds.Length > 1 ? MathF.Min(room, 1.15f) : room), Count = counts[i] })).ToList();
        var near = new Field(all[..split], start, chance);
        var piles = inner.Lay(near);
        var edge = piles.SelectMany(static pile => pile.Shape.GetPlaces().Select(place => place.Place.Length() + (pile.Shape.Gap / 2))).Max();
        if (split < kinds.Length)
        {
            piles.AddRange(outer.Lay(new Field(all[split..], edge + 0.03f, chance)));
            piles.AddRange(near.Trails(edge, [.. piles.Where(pile => pile.Kind >= kinds[Math.Max(split, kinds.Length - 2)]).SelectMany(static pile => pile.Shape.GetPlaces()).Select(static place => place.Place)]));
        }

        var things = Layout.Arrange([.. piles.Select(static pile => pile.Shape)]).Select(thing => (piles[thing.Shape].Kind, thing.Place)).ToList();
        var radius = things.Max(static thing => thing.Place.Length()) + 0.12f;
        var planned = TriedHole.Think(row, things, radius) / row.nBossLife;
        var careless = TriedHole.Wander(row, things, radius) / row.nBossLife;
        var inSight = things.Count(thing => Weapons.SizeFor(thing.Kind) <= row.nLevelSize && thing.Place.Length() < start + Sight);
        var fault = MathF.Abs(planned - goal) + (2 * MathF.Max(0, careless - 0.8f)) + MathF.Max(0, radius - Widest) + (inSight < FirstBite ? 1 : 0);
        var thought = split < kinds.Length ? $"{inner.Name}, then {outer.Name}" : inner.Name;
        return new Result(piles, char.ToUpperInvariant(thought[0]) + thought[1..], radius, things.Count, planned, careless, fault);
    }

    /// <summary>More than enough of each kind to grow to the next one; all kinds from the middle on are worth the same together.</summary>
    private static int[] Count(Row row, int[] kinds, float amount)
    {
        var counts = new int[kinds.Length];
        for (var (i, size, level) = (0, row.nLevelSize, 1); i < kinds.Length - 1; i++)
        {
            var needed = 0;
            for (; size < Weapons.SizeFor(kinds[i + 1]); size++)
                needed += 10 * level++;
            counts[i] = Math.Max(i < 2 ? 18 : 6, (int)(needed * 1.6f / Weapons.PointsOf(kinds[i])));
        }

        var half = kinds.Length / 2;
        var share = row.nBossLife * amount / (kinds.Length - half);
        for (var i = half; i < kinds.Length; i++)
            counts[i] = Math.Max(Math.Max(counts[i], 3), (int)(share / Weapons.PointsOf(kinds[i])));
        var tooMany = counts.Sum() / (float)Most;
        return tooMany <= 1 ? counts : [.. counts.Select(count => (int)(count / tooMany))];
    }

    private string Write(Row row, Result field)
    {
        var text = new StringBuilder();
        text.AppendLine(CultureInfo.InvariantCulture, $"// {field.Thought}.");
        text.AppendLine("{");
        text.AppendLine("    \"namespace\": \"HoleGame\",");
        var (land, border) = Surround(row, field.Radius);
        text.AppendLine(CultureInfo.InvariantCulture, $"    \"name\": \"Level{row.nLevelID}\", \"LevelManager\": {(land > 0 ? $"{{ \"Land\": {land} }}" : "{}")},");
        text.AppendLine("    \"children\": [");
        var kinds = ChooseKinds(row).Select(static kind => $"{{ \"name\": \"{(weaponlevel)kind}\", \"tag\": \"tag{kind + 1}\" }}");
        text.AppendLine(CultureInfo.InvariantCulture, $"        {{ \"name\": \"Weapons\", \"Weapons\": {{}}, \"children\": [{string.Join(", ", kinds)}] }},");
        text.AppendLine("        { \"name\": \"Lying\", \"Layout\": { \"Shapes\": [");
        foreach (var (kind, shape) in field.Piles)
            text.AppendLine(CultureInfo.InvariantCulture, $"            {Tell(GetKinds(row)[kind].Things, shape)},");
        text.AppendLine("        ] } },");
        text.AppendLine("        { \"name\": \"Border\", \"Layout\": { \"Shapes\": [");
        foreach (var (things, distance, gap, scale, facing) in border)
        {
            var count = (int)MathF.Round(MathF.Tau * distance / gap);
            text.AppendLine(CultureInfo.InvariantCulture, $"            {Tell(things, new Shape { Size = distance, Gap = MathF.Tau * distance / count, Count = count, Scale = scale, Facing = facing })},");
        }

        text.AppendLine("        ] } },");
        text.AppendLine("    ],");
        text.AppendLine("}");
        return text.ToString();
    }

    private static string Tell(string[] things, Shape shape)
    {
        var text = new StringBuilder($"{{ \"Things\": [{string.Join(", ", things.Select(static thing => $"\"{thing}.template\""))}], \"Form\": \"{shape.Form}\"");
        if (shape.At != Vector2.Zero)
            text.Append(CultureInfo.InvariantCulture, $", \"At\": [{shape.At.X:0.###}, {shape.At.Y:0.###}]");
        text.Append(CultureInfo.InvariantCulture, $", \"Count\": {shape.Count}, \"Gap\": {shape.Gap:0.####}");
        foreach (var (name, value) in new[] { ("Size", shape.Size), ("Turn", shape.Turn), ("Facing", shape.Facing), ("Scale", shape.Scale) })
            if (value != 0)
                text.Append(CultureInfo.InvariantCulture, $", \"{name}\": {value:0.###}");
        return text.Append(" }").ToString();
    }

    private sealed record Result(List<Pile> Piles, string Thought, float Radius, int Things, float Planned, float Careless, float Fault);
}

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

    /// <summary>The smallest things lead outwards to the largest ones.</summary>
    public List<Pile> Trails(float start, List<Vector2> goals)
    {
        const int most = 7;
        const float apart = 25;
        var laid = new List<Pile>();
        goals.Sort(static (one, other) => AngleOf(one).CompareTo(AngleOf(other)));
        for (var trail = 0; trail < most; trail++)
        {
            var goal = goals[goals.Count * trail / most];
            var angle = AngleOf(goal);
            if (laid.Any(other => MathF.Abs(MathF.IEEERemainder(other.Shape.Turn - angle, 360)) < apart))
                continue;

            var pile = piles[laid.Count % Math.Min(2, piles.Count)];
            var gap = pile.Gap * 1.4f;
            var count = Math.Min(20, (int)((goal.Length() - start) / gap / 0.7f));
            if (count > 1)
                laid.Add(Make(pile, Form.Snake, Vector2.Normalize(goal) * (start + gap), count, gap, 0.05f, angle));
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
    public List<Pile> Islands(int parts, Form form)
    {
        var islands = new List<(Pile Pile, int Count, float Radius)>();
        foreach (var pile in piles)
        {
            var most = Math.Max(1, Math.Min(parts, pile.Count / 3));
            for (var i = 0; i < most; i++)
            {
                var count = (pile.Count + i) / most;
                islands.Add((pile, count, (pile.Gap * 0.6f * MathF.Sqrt(count)) + (pile.Gap * 0.7f)));
            }
        }

        var laid = new List<Pile>();
        var (angle, inside, outside) = (0f, from, from);
        foreach (var (pile, count, size) in islands)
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

    private static float AngleOf(Vector2 place) => MathF.Atan2(place.X, place.Y) * 180 / MathF.PI;

    private static Pile Make(Pile pile, Form form, Vector2 at, int count, float gap, float size, float turn) =>
        new(pile.Kind, new Shape { Form = form, At = at, Count = count, Gap = gap, Size = size, Turn = MathF.Round(turn % 360) });
}
