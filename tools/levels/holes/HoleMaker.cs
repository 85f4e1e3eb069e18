using System.Globalization;
using System.Numerics;
using System.Text;
using HoleGame;
using MiniGames.Tests;
using Row = HoleGame.Levels;

namespace Levels;

/// <summary>
/// Fields for the games with a hole, from level 11, on which those win who plan their way, and hardly those who take what is nearest.
/// Arguments: the levels to be made anew. With "try" before them, it only tells how people of both kinds do there.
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

    /// <summary>For each kind: the files of its things, and how far they lie apart.</summary>
    protected abstract (string[] Things, float Gap)[] GetKinds(Row row);

    /// <summary>Another game has other fields.</summary>
    protected abstract int Seed { get; }

    public override void Make(string[] arguments)
    {
        if (arguments is ["try", .. var wanted])
        {
            foreach (var row in wanted.Select(int.Parse).Select(GetRow))
                Console.WriteLine($"{row.nLevelID}: {Tell(Try(row))}");
            return;
        }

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
        const int attempts = 6;
        const float close = 0.2f;
        const float enough = 0.95f; // for who doesn't think
        var path = $"casualgame/{Game}/template/levelcomponents/level{row.nLevelID}.template";
        var tried = Path.Combine(Content.Packed, path);

        // A level with something new is easier, the next ones ask for more and more.
        var goal = row.nLevelID is 11 or 18 or 24 ? 1.6f : 1.35f - (0.03f * (row.nLevelID % 4)) - (0.1f * row.nLevelID / Last);
        var (wanted, least) = (goal, float.MaxValue);
        var told = "NOTHING FOUND";
        for (var attempt = 0; attempt < attempts && least > close; attempt++)
        {
            var field = Seek(row, attempt, wanted);
            if (field.Things == 0)
                continue;

            File.Delete(tried); // it may be linked to another one
            File.WriteAllText(tried, Write(row, field));
            var points = Try(row);
            var thoughtful = points.Thoughtful.Average();
            var fault = MathF.Abs(thoughtful - goal) + (2 * MathF.Max(0, points.Careless.Max() - enough));
            wanted *= Math.Clamp(goal / thoughtful, 0.75f, 1.3f);
            Console.WriteLine($"tried {row.nLevelID}: {field.Thought}. {field.Things} things; {Tell(points)}");
            if (points.Thoughtful.Order().ElementAt(1) < 1.05f || points.Careless.Min() > 1 || fault >= least || field.Fault >= 1)
                continue;

            least = fault;
            told = $"{field.Thought}. {field.Things} things; {Tell(points)}";
            File.Copy(tried, Path.Combine("content", path), overwrite: true);
        }

        File.Delete(tried); // the packer makes it anew
        return told;
    }

    /// <summary>What people of both kinds gather in the game, as parts of the boss's life.</summary>
    private (float[] Thoughtful, float[] Careless) Try(Row row)
    {
        return (Play(thinks: true, times: 3), Play(thinks: false, times: 2));

        float[] Play(bool thinks, int times) => [.. Enumerable.Range(1, times).Select(seed => PlayedHole.Play(Game, row.nLevelID, thinks, seed))];
    }

    private static string Tell((float[] Thoughtful, float[] Careless) points)
    {
        return $"thoughtful {Join(points.Thoughtful)}, careless {Join(points.Careless)}";

        static string Join(float[] parts) => string.Join(' ', parts.Select(static part => part.ToString("f2", CultureInfo.InvariantCulture)));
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

    /// <summary>Tries many fields with the quick hole.</summary>
    private Result Seek(Row row, int attempt, float goal) =>
        Enumerable.Range(0, 60).Select(i => Measure(row, new Random((Seed * 100000) + (row.nLevelID * 1000) + (attempt * 60) + i), goal)).MinBy(static tried => tried.Fault)!;

    /// <summary>
    /// In the middle, what makes the hole grow. Around it, nests of what is worth most, and crumbs between
    /// them: who picks up all of those has no time for the nests.
    /// </summary>
    private Result Measure(Row row, Random chance, float goal)
    {
        var (kinds, known) = (ChooseKinds(row), GetKinds(row));
        var counts = Count(row, kinds, amount: 1.2f + (2 * chance.NextSingle()));
        var split = kinds.Length / 2;
        var start = (0.035f * (((row.nLevelSize - 1) * 0.4f) + 1)) + 0.05f;
        var all = kinds.Select((kind, i) => new Pile(kind, new Shape { Gap = known[kind].Gap * 1.1f, Count = counts[i] })).ToList();
        var inner = forms[chance.Next(forms.Length)];
        var piles = split > 0 ? inner.Lay(new Field(all[..split], start, chance)) : [];
        var edge = split > 0 ? piles.SelectMany(static pile => pile.Shape.GetPlaces().Select(place => place.Place.Length() + (pile.Shape.Gap / 2))).Max() : start;
        piles.AddRange(new Field(all[split..], edge + 0.03f, chance).Islands(99, chance.Next(2) == 0 ? Form.Disc : Form.Block, room: 0.2f * chance.NextSingle()));
        var radius = piles.SelectMany(static pile => pile.Shape.GetPlaces()).Max(static thing => thing.Place.Length()) + 0.12f;
        if (radius > Widest)
            return new Result([], "", radius, 0, float.MaxValue);

        piles.Add(Field.Crumbs(all[0], radius, known[kinds[0]].Gap * (1.5f + (2 * chance.NextSingle()))));

        var things = Layout.Arrange([.. piles.Select(static pile => pile.Shape)]).Select(thing => (piles[thing.Shape].Kind, thing.Place)).ToList();
        if (things.Count > Most)
            return new Result([], "", radius, 0, float.MaxValue);

        var thoughtful = TriedHole.Think(row, things, radius) / row.nBossLife;
        var careless = MathF.Max(TriedHole.Nibble(row, things, radius), TriedHole.Wander(row, things, radius)) / row.nBossLife;
        var inSight = things.Count(thing => Weapons.SizeFor(thing.Kind) <= row.nLevelSize && thing.Place.Length() < start + Sight);
        var fault = MathF.Abs(thoughtful - goal) + (2 * MathF.Max(0, careless - 0.8f)) + MathF.Max(0, 0.6f - careless) + (inSight < FirstBite ? 1 : 0);
        return new Result(piles, $"Nests among crumbs{(split > 0 ? $", around {inner.Name}" : "")}", radius, things.Count, fault);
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

    private sealed record Result(List<Pile> Piles, string Thought, float Radius, int Things, float Fault);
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
        var islands = new List<(Pile Pile, int Count, float Radius)>();
        foreach (var pile in piles)
        {
            var most = Math.Max(1, Math.Min(parts, pile.Count / 3));
            for (var i = 0; i < most; i++)
            {
                var count = (pile.Count + i) / most;
                islands.Add((pile, count, (pile.Gap * 0.6f * MathF.Sqrt(count)) + (pile.Gap * 0.7f) + room));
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

    /// <summary>All over the field, where nothing else lies.</summary>
    public static Pile Crumbs(Pile pile, float radius, float gap) =>
        new(pile.Kind, new Shape { Form = Form.Disc, Count = (int)MathF.Pow(radius / (0.56f * gap), 2), Gap = gap });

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
