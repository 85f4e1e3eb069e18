using System.Globalization;
using System.Numerics;
using System.Text;
using HoleGame;
using MiniGames.Tests;
using Row = HoleGame.Levels;

namespace Levels;

/// <summary>
/// Fields for the games with a hole, from level 11, on which those win who plan their way, and hardly those who take what is nearest.
/// Arguments: the levels to be made anew. With "try" before them, it only tells how people of both kinds do there; with "weigh", how the quick hole does.
/// </summary>
internal abstract class HoleMaker : LevelMaker
{
    private const int First = 11;
    private const int Last = 64;
    private const int Most = 400; // things on a field
    private const float Widest = 2.8f;
    private const float Edge = 0.07f; // of the field, where no hole gets
    private const float Sight = 0.16f; // around the hole when the level begins
    private const int Plays = 4; // of each kind
    private const float Fair = 0.4f; // who doesn't think, still gathers that much
    private const int Half = -1; // of the kinds
    private const int FirstBite = 4; // things that can be swallowed there, so that nobody has to seek the first ones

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

    private static readonly Result none = new([], "", 0, 0, float.MaxValue);

    /// <summary>What asks for a plan: who picks up all the crumbs on the way has no time for the rest.</summary>
    private static readonly Idea[] ideas =
    [
        new("A trail that winds past nests", 1, static field => field.Trail(isStar: false), HasCrumbs: true),
        new("Nests", Half, static field => field.Islands(field.Parts, Form.Disc, field.Room)),
        new("A trail with spikes, from the start, past nests", 0, static field => field.Trail(isStar: true), HasCrumbs: true),
        new("A chain of nests, one size after the other", 1, static field => field.Chain()),
        new("A trail that winds past nests, from the start", 0, static field => field.Trail(isStar: false), HasCrumbs: true),
        new("Treasures far off", Half, static field => field.Treasures()),
        new("A trail with spikes, past nests", 1, static field => field.Trail(isStar: true), HasCrumbs: true),
        new("Avenues", 2, static field => field.Avenues()),
        new("Stores", Half, static field => field.Islands(field.Parts, Form.Block, field.Room)),
        new("A wall of large things before the small ones", 2, static field => field.Wall()),
    ];

    /// <summary>For each kind: the files of its things, and how far they lie apart.</summary>
    protected abstract (string[] Things, float Gap)[] GetKinds(Row row);

    /// <summary>Another game has other fields.</summary>
    protected abstract int Seed { get; }

    public override void Make(string[] arguments)
    {
        Func<Row, string> work = arguments.FirstOrDefault() switch
        {
            "try" => row => Tell(Try(row, all: true)),
            "weigh" => Weigh,
            _ => Make,
        };
        var wanted = arguments.Where(static argument => char.IsDigit(argument[0])).Select(int.Parse).ToList();
        foreach (var row in (wanted.Count > 0 ? wanted : Enumerable.Range(First, Last - First + 1)).Select(GetRow))
            Console.WriteLine($"{row.nLevelID}: {work(row)}");
    }

    /// <summary>What stands around a field of that size, and what its ground is like.</summary>
    protected abstract (int Land, List<(string[] Things, float Distance, float Gap, float Scale, float Facing)> Border) Surround(Row row, float radius);

    /// <summary>Lets people of two kinds try in the game itself what the quick hole likes, and seeks on until they do as they should.</summary>
    private string Make(Row row)
    {
        const int attempts = 10;
        const int most = 4; // in the game itself
        const float close = 0.35f;
        var path = $"casualgame/{Game}/template/levelcomponents/level{row.nLevelID}.template";
        var tried = Path.Combine(Content.Packed, path);
        var least = Judge(row, Try(row));
        var told = "NOTHING BETTER FOUND";
        for (var (attempt, played) = (0, 0); attempt < attempts && played < most && least > close; attempt++)
        {
            var field = Seek(row, attempt);
            if (field.Fault > 0.15f + (0.03f * attempt)) // the longer it takes, the less it asks for
                continue;

            played++;
            File.Delete(tried); // it may be linked to another one
            File.WriteAllText(tried, Write(row, field));
            var points = Try(row);
            var fault = Judge(row, points);
            var tells = $"{field.Thought}. {field.Things} things; {Tell(points)}";
            Console.WriteLine($"tried {row.nLevelID}: {tells}");
            if (points.Thoughtful.Length < Plays || fault >= least)
                continue;

            (least, told) = (fault, tells);
            File.Copy(tried, Path.Combine("content", path), overwrite: true);
        }

        File.Copy(Path.Combine("content", path), tried, overwrite: true);
        return told;
    }

    /// <summary>How far a field is from what its level should ask for. The later the level, the less has who thinks to spare.</summary>
    private static float Judge(Row row, (float[] Thoughtful, float[] Careless) points)
    {
        const float sure = 1.05f;
        return MathF.Abs(points.Thoughtful.Average() - (1.6f - (0.35f * PartOf(row))))
            + (4 * points.Thoughtful.Average(static gathered => MathF.Max(0, sure - gathered)))
            + JudgeCareless(row, points.Careless);
    }

    /// <summary>The later the level, the less gets who doesn't think; but nobody gets lost.</summary>
    private static float JudgeCareless(Row row, float[] points) =>
        (4 * points.Average(gathered => MathF.Max(0, gathered - (0.9f - (0.15f * PartOf(row)))))) + (2 * MathF.Max(0, Fair - points.Average()));

    private static float PartOf(Row row) => (row.nLevelID - First) / (float)(Last - First);

    /// <summary>What people of both kinds gather in the game, as parts of the boss's life.</summary>
    /// <param name="all">Else no others try where the first ones do as they shouldn't.</param>
    private (float[] Thoughtful, float[] Careless) Try(Row row, bool all = false)
    {
        var (thoughtful, careless, wrong) = (new List<float>(), new List<float>(), 0f);
        for (var seed = 1; seed <= Plays && (all || wrong < 0.25f); seed++)
        {
            thoughtful.Add(PlayedHole.Play(Game, row.nLevelID, new Player(thinks: true, new Random(seed))));
            careless.Add(PlayedHole.Play(Game, row.nLevelID, new Player(thinks: false, new Random(seed))));
            wrong += MathF.Max(0, 1 - thoughtful[^1]) + MathF.Max(0, careless[^1] - 1);
        }

        return ([.. thoughtful], [.. careless]);
    }

    /// <summary>What the quick hole gathers on a field that there is.</summary>
    private string Weigh(Row row)
    {
        using var played = new PlayedLevel(Game, row.nLevelID, isFilmed: false).Load();
        var things = GameManager.Getinstance.levelManager.Object.Children[1].Children.ToArray()
            .Select(static thing => (Weapons.KindOf(thing.Tag), new Vector2(thing.Transform.Position.X, thing.Transform.Position.Z)))
            .ToList();
        var radius = things.Max(static thing => thing.Item2.Length()) + 0.12f;
        return Tell((TriedHole.Play(row, things, radius, thinks: true), TriedHole.Play(row, things, radius, thinks: false)));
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

    /// <summary>Tries many fields with the quick hole, then changes the best one little by little. Neighbours have other ideas, and other forms around the hole.</summary>
    private Result Seek(Row row, int attempt)
    {
        const int random = 16;
        const int changed = 48;
        const int most = 1000; // with those that have no room
        const float close = 0.08f;
        var number = row.nLevelID + Seed;
        var idea = ideas[(number + (number / 8) + attempt) % ideas.Length];
        var inner = forms[((number * 4) + attempt) % forms.Length];
        var chance = new Random((number * 1000) + attempt);
        var (best, drawn) = (none, new Draws(chance));
        for (var (i, drafts) = (0, 0); i < random + changed && drafts < most && best.Fault > close; drafts++)
        {
            var draws = i < random ? new Draws(chance) : drawn.Change();
            var tried = Measure(row, idea, inner, draws, best.Fault);
            if (tried != none)
                i++;
            if (tried.Fault < best.Fault)
                (best, drawn) = (tried, draws);
        }

        return best;
    }

    /// <summary>Around the hole, what makes it grow; further out, what is worth most; and crumbs between all of it.</summary>
    private Result Measure(Row row, Idea idea, (string Name, Func<Field, List<Pile>> Lay) inner, Random chance, float worst)
    {
        var (kinds, known) = (ChooseKinds(row), GetKinds(row));
        var counts = Count(row, kinds, amount: 1.2f + (2 * chance.NextSingle()));
        var split = idea.First == Half ? kinds.Length / 2 : Math.Min(idea.First, kinds.Length - 1);
        var start = (0.035f * (((row.nLevelSize - 1) * 0.4f) + 1)) + 0.05f;
        var all = kinds.Select((kind, i) => new Pile(kind, new Shape { Gap = known[kind].Gap * 1.1f, Count = counts[i] })).ToList();
        var piles = split > 0 ? inner.Lay(new Field(all[..split], start, chance)) : [];
        var nests = idea.Lay(new Field(all[split..], split > 0 ? Field.EdgeOf(piles) + 0.03f : start, chance) { Smallest = all, Start = start });
        piles.AddRange(nests);
        var radius = piles.SelectMany(static pile => pile.Shape.GetPlaces()).Max(static thing => thing.Place.Length()) + 0.12f;
        if (radius > Widest)
            return none;

        if (!idea.HasCrumbs)
            piles.AddRange(Scatter(all, nests, Most - piles.Sum(static pile => pile.Count), start, radius - Edge, chance));

        var things = Layout.Arrange([.. piles.Select(static pile => pile.Shape)]).Select(thing => (piles[thing.Shape].Kind, thing.Place)).ToList();
        var inSight = things.Count(thing => Weapons.SizeFor(thing.Kind) <= row.nLevelSize && thing.Place.Length() < start + Sight);
        if (things.Count > Most || inSight < FirstBite || things.DistinctBy(static thing => thing.Kind).Count() < kinds.Length)
            return none;

        float[] careless = [.. TriedHole.Play(row, things, radius, thinks: false), TriedHole.Wander(row, things, radius)];
        if (JudgeCareless(row, careless) is var fault && fault >= worst)
            return none with { Fault = fault };

        var thoughtful = TriedHole.Play(row, things, radius, thinks: true);
        return new Result(piles, $"{idea.Name}{(split > 0 ? $", around {inner.Name}" : "")}", radius, things.Count, Judge(row, (thoughtful, careless)));
    }

    /// <summary>Crumbs all over the field. Some of them are larger, so that who leaves the way still grows.</summary>
    protected virtual IEnumerable<Pile> Scatter(List<Pile> kinds, List<Pile> nests, int most, float from, float to, Random chance)
    {
        var gap = MathF.Max(to / (0.45f * MathF.Sqrt(Math.Max(1, most))), kinds[0].Gap * (1.4f + (2 * chance.NextSingle())));
        for (var larger = Math.Min(2, kinds.Count / 2); larger > 0; larger--)
            yield return Field.Crumbs(kinds[larger], Form.Disc, from, to, gap * (1 + (0.3f * larger) + (0.8f * chance.NextSingle())));
        yield return Field.Crumbs(kinds[0], chance.Next(2) == 0 ? Form.Disc : Form.Spiral, from, to, gap);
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
        var tooMany = counts.Sum() / (Most * 0.65f); // crumbs need room, too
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

    /// <param name="First">Of the kinds, that it lays; the smaller ones lie around the hole.</param>
    /// <param name="HasCrumbs">Else they lie all over the field.</param>
    private sealed record Idea(string Name, int First, Func<Field, List<Pile>> Lay, bool HasCrumbs = false);

    private sealed record Result(List<Pile> Piles, string Thought, float Radius, int Things, float Fault);
}
