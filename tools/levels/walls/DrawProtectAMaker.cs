using System.Numerics;

namespace Levels;

internal sealed class DrawProtectAMaker : ProtectMaker
{
    private const int FirstMarch = 25;

    private static readonly WalkerIdeas walkers = new("crab", "posts/bucket", "posts/barrel", "posts/rocks");

    /// <summary>Each becomes known some levels after the last one.</summary>
    private static readonly Idea[] walking =
    [
        walkers.Gap, walkers.Hook, Holes, walkers.March, walkers.Doors, walkers.Tied,
        static (stage, chance, strength) => walkers.Vehicle(stage, chance, strength, "cart"),
        walkers.Ring, walkers.Parade, walkers.Fork, walkers.Waves,
    ];

    private static readonly Idea[] rolling = [Slope, Shots, Pipe, Bombs, Shower];

    public override string Game => "drawprotecta";

    protected override int First => 11;

    protected override int Last => 96;

    protected override string Lines => "[0, 0, 0]";

    protected override Stage Think(int level, Random chance)
    {
        var kind = DrawProtectA.GameData.CountTimeList[level - 1].newlevel;
        var place = level / 8 % 4;
        var isFromSea = kind == 3;
        var joins = kind == 0 && level > 58 && level % 3 == 0; // two thoughts
        var turn = isFromSea || (joins && chance.Next(2) == 0) ? 180 : kind == 2 || joins ? 0 : chance.Next(3) switch { 0 => 0, 1 => chance.Next(-20, 21), _ => 180 };
        Idea idea;
        if (kind == 0)
        {
            // Every six levels there is something new.
            idea = Choose(walking, 2 + ((level - 19) / 6), (level - 19) % 6);
        }
        else
        {
            idea = rolling[(level + (level / 11)) % rolling.Length];
        }

        var stage = new Stage("drawprotecta", turn) { Place = level == FirstMarch ? "guide" : null };
        idea(stage, chance, kind == 0 ? Math.Min(3 + (level / 20), 6) : 3 + (level / 30));
        if (joins)
            walkers.AddPassers(stage);
        if (place > 0)
            stage.Changes.AddRange(["\"Day\": { \"active\": false }", $"\"{new[] { "", "Evening", "Lake", "Winter" }[place]}\": {{ \"active\": true }}"]);
        if (place > 1 || kind == 0 || chance.Next(2) == 0)
            stage.Changes.Add("\"Palm\": { \"active\": false }");
        return stage;
    }

    /// <summary>Whom the wall turns away falls into a hole.</summary>
    private static void Holes(Stage stage, Random chance, int strength)
    {
        var (aside, ahead) = (Between(chance, 0.8f, 0.95f), Between(chance, 0.4f, 0.6f));
        stage.Thought = "The wall leads them into holes";
        stage.GoBy(new Vector2(0, 1.6f));
        stage.AddPost("posts/bucket", 0, 0.75f);
        stage.AddThing("hole", -aside, ahead);
        stage.AddThing("hole", aside, ahead);
        stage.AddRow("crab", strength, 0, 2.1f, 0.28f);
        stage.Draw(new(-0.5f, 1.02f), new(0.5f, 1.02f));
    }

    /// <summary>What rolls down is led past them.</summary>
    private static void Slope(Stage stage, Random chance, int strength)
    {
        var (low, _) = Lean(stage, chance);
        stage.Thought = "A slope leads past them";
        stage.AddRow(Roller(stage), strength, low * 0.1f, 2.1f, 0.3f);
    }

    /// <summary>Balls fly in from the side, and fall in a curve.</summary>
    private static void Shots(Stage stage, Random chance, int strength)
    {
        var (low, from) = Lean(stage, chance);
        stage.Thought = "Balls fly in from the side";
        for (var i = 0; i < strength; i++)
            stage.AddMonster("ball", -low * 1.35f, 1.25f + (i * 0.32f), Shoot(stage, low, 0.017f - (i * 0.002f) + (from * 0.001f)));
    }

    /// <summary>Water comes again and again.</summary>
    private static void Pipe(Stage stage, Random chance, int strength)
    {
        var (low, _) = Lean(stage, chance);
        stage.Thought = "Water comes again and again";
        stage.AddThing(stage.Along(0, 1) == "Up" ? "spring" : "surf", low * Between(chance, -0.2f, 0.2f), 2.15f);
        stage.AddRow(Roller(stage), strength - 1, 0, 1.8f);
    }

    /// <summary>They burst at the first thing that they hit, and push it hard.</summary>
    private static void Bombs(Stage stage, Random chance, int strength)
    {
        var (low, _) = Lean(stage, chance);
        stage.Thought = "Bombs among what rolls";
        stage.AddRow(Roller(stage), strength, 0, 1.9f, 0.32f);
        stage.AddMonster("bomb", -low * 1.3f, 2, Shoot(stage, low, 0.01f));
        stage.AddMonster("bomb", -low * 0.4f, 2.25f);
    }

    /// <summary>Too many to be led past: they are caught.</summary>
    private static void Shower(Stage stage, Random chance, int strength)
    {
        var ahead = Between(chance, 0.5f, 0.8f);
        stage.Thought = "Catch them all";
        stage.AddPost("posts/rock", -0.85f, ahead, 0.22f);
        stage.AddPost("posts/rock", 0.85f, ahead, 0.22f);
        stage.AddPost("posts/rock", 0, ahead - 0.1f);
        stage.AddRow(Roller(stage), 4, 0, 1.9f, 0.45f);
        stage.AddRow(Roller(stage), strength, 0, 2.25f, 0.45f);
        stage.Draw(new(-1.15f, ahead + 0.55f), new(-0.85f, ahead + 0.34f), new(0, ahead + 0.24f), new(0.85f, ahead + 0.34f), new(1.15f, ahead + 0.55f));
    }

    /// <summary>Two rocks, one lower than the other, and a wall across them.</summary>
    /// <returns>On which side the lower one is, and how high the other one.</returns>
    private static (int Low, float High) Lean(Stage stage, Random chance)
    {
        var low = chance.Next(2) == 0 ? -1 : 1;
        var (half, high, drop) = (Between(chance, 0.52f, 0.68f), Between(chance, 0.4f, 0.6f), Between(chance, 0.25f, 0.4f));
        stage.AddPost("posts/rock", -low * half, high, 0.2f);
        stage.AddPost("posts/rock", low * half, high - drop, 0.2f);
        var slope = drop / (2 * half);
        var lift = 0.27f + (slope * 0.12f);
        stage.Draw(new(-low * (half + 0.4f), high + lift + (slope * 0.4f)), new(-low * half, high + lift), new(low * half, high - drop + lift), new(low * (half + 0.5f), high - drop + lift - (slope * 0.5f)));
        return (low, high);
    }

    private static string Roller(Stage stage) => stage.Along(0, 1) == "Up" ? "coconut" : "wave";

    private static string Shoot(Stage stage, int side, float force) => FormattableString.Invariant($"\"GoDir\": \"{stage.Along(side, 0)}\", \"speed\": 1, \"force\": {force:0.####}");
}
