using System.Numerics;

namespace Levels;

internal sealed class DrawProtectAMaker : ProtectMaker
{
    private const int FirstWalkers = 19;
    private const int LastWalkers = 80;
    private const int LevelsInPlace = 8;

    private static readonly string[] places = ["beach", "evening", "lake", "winter", "harbour", "island", "village"];

    private static readonly WalkerIdeas walkers = new("crab", "posts/bucket", "posts/barrel", "posts/rocks", "cart", "posts/puddle", "posts/brook");

    /// <summary>Each becomes known some levels after the last one.</summary>
    private static readonly Idea[] walking =
    [
        walkers.Gap, walkers.Close, Holes, walkers.Hook, walkers.March, walkers.Doors, walkers.Vehicle, walkers.Tied, walkers.Detour,
        walkers.Ring, walkers.Parade, walkers.Bank, walkers.Fork, walkers.Waves, walkers.Traffic,
    ];

    private static readonly Idea[] rolling = [Slope, Shots, Pipe, Bombs, Stones, Shower, Track];

    private static readonly int[] walkingOrder = Arrange(LastWalkers - FirstWalkers + 1, walking.Length, known: 3, every: 4);
    private static readonly int[] rollingOrder = Arrange(24, rolling.Length, known: 4, every: 4);
    private static readonly int firstMarch = FirstWalkers + Array.IndexOf(walkingOrder, Array.IndexOf(walking, walkers.March));

    public override string Game => "drawprotecta";

    protected override int First => 11;

    protected override int Last => 96;

    protected override string Stray => "posts/rock";

    protected override string Lines => "[0, 0, 0]";

    protected override Stage Think(int level, Random chance)
    {
        var kind = DrawProtectA.GameData.CountTimeList[level - 1].newlevel;
        var joins = kind == 0 && level > 58 && level % 3 == 0; // two thoughts
        var turn = kind == 3 ? 180 : kind == 2 ? 0 : joins ? chance.Next(2) * 180 : PickTurn(chance);
        var stage = new Stage("drawprotecta", turn) { Place = "places/" + places[level / LevelsInPlace % places.Length], Guide = level == firstMarch ? "guide" : null };
        var idea = kind == 0 ? walking[walkingOrder[level - FirstWalkers]]
            : rolling[rollingOrder[level < FirstWalkers ? level - First : level - LastWalkers - 1 + FirstWalkers - First]];
        idea(stage, chance, kind == 0 ? Math.Min(3 + (level / 20), 6) : 3 + (level / 30));
        if (joins && idea != walkers.Parade)
            walkers.AddPassers(stage);
        return stage;
    }

    /// <summary>Whom the wall turns away falls into a hole.</summary>
    private static void Holes(Stage stage, Random chance, int strength)
    {
        var (aside, ahead) = (Between(chance, 0.45f, 0.6f), Between(chance, 1.02f, 1.14f));
        stage.Thought = "The wall leads them into holes";
        stage.GoBy(new Vector2(0, 1.7f));
        stage.AddPost("posts/bucket", 0, ahead);
        stage.AddThing("hole", -aside, ahead - 0.42f);
        stage.AddThing("hole", aside, ahead - 0.42f);
        stage.AddRow("crab", strength, 0, 2.2f, 0.28f);
        stage.Draw(new(-0.5f, ahead + 0.27f), new(0.5f, ahead + 0.27f));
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

    /// <summary>The wall has to wind its way between stones.</summary>
    private static void Stones(Stage stage, Random chance, int strength)
    {
        var (low, high) = Lean(stage, chance);
        stage.Thought = "Between the stones there is only one way for a wall";
        stage.AddPost("posts/rock", low * 0.95f, high + Between(chance, 0.3f, 0.4f), 0.2f);
        stage.AddPost("posts/rock", -low * Between(chance, 1.05f, 1.2f), high - 0.12f, 0.2f);
        stage.AddRow(Roller(stage), strength, low * 0.1f, 2.1f, 0.36f);
    }

    /// <summary>A cart drives through whatever stands on its way.</summary>
    private static void Track(Stage stage, Random chance, int strength)
    {
        var (low, high) = Lean(stage, chance, 0.15f);
        stage.Thought = "A slope below the track";
        walkers.Drive(stage, low, Between(chance, 1.2f, 1.4f), high + 0.72f);
        stage.AddRow(Roller(stage), strength, 0, 2.2f, 0.32f);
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
    private static (int Low, float High) Lean(Stage stage, Random chance, float down = 0)
    {
        var low = chance.Next(2) == 0 ? -1 : 1;
        var (half, high, drop) = (Between(chance, 0.52f, 0.68f), Between(chance, 0.46f, 0.62f) - down, Between(chance, 0.25f, 0.4f));
        stage.AddPost("posts/rock", -low * half, high, 0.2f);
        stage.AddPost("posts/rock", low * half, high - drop, 0.2f);
        if (chance.Next(3) == 0)
            walkers.AddBrook(stage, chance);
        else if (chance.Next(2) == 0)
            stage.AddPost("posts/rock", low * Between(chance, -0.1f, 0.15f), high + Between(chance, 0.5f, 0.58f) - (drop / 2), 0.2f);
        var slope = drop / (2 * half);
        var lift = 0.27f + (slope * 0.12f);
        stage.Draw(new(-low * (half + 0.4f), high + lift + (slope * 0.4f)), new(-low * half, high + lift), new(low * half, high - drop + lift), new(low * (half + 0.5f), high - drop + lift - (slope * 0.5f)));
        return (low, high);
    }

    private static string Roller(Stage stage) => stage.Along(0, 1) == "Up" ? "coconut" : "wave";

    private static string Shoot(Stage stage, int side, float force) => FormattableString.Invariant($"\"GoDir\": \"{stage.Along(side, 0)}\", \"speed\": 1, \"force\": {force:0.####}");
}
