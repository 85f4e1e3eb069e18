using System.Numerics;

namespace Levels;

internal sealed class DrawProtectAMaker : ProtectMaker
{
    private const int FirstWalkers = 19;
    private const int LastWalkers = 80;
    private const int LastLevel = 96;
    private const int LastEasy = 30; // until there, rings often win
    private const int LevelsInPlace = 8;

    private static readonly string[] places = ["beach", "evening", "lake", "winter", "harbour", "island", "village"];

    private static readonly WalkerIdeas walkers = new("crab", "posts/bucket", "posts/barrel", "posts/rocks", "cart", "posts/brook");
    private static readonly BentIdeas bent = new(static _ => "crab", "posts/bucket", "posts/barrel", "posts/rocks", "posts/puddle");
    private static readonly BentIdeas bentRolling = new(Roller, "posts/rock", "posts/rock", "posts/rocks", "posts/puddle");

    /// <summary>Straight walls win some of these.</summary>
    private static readonly Idea[] firstWalking = [walkers.Gap, walkers.Close, Holes, bent.Door, walkers.Hook, bent.Arch, bent.March];
    private static readonly Idea[] firstRolling = [Slope, Shots, Pipe, Bombs, Shower, bentRolling.Arch, Track, bentRolling.Leg];

    /// <summary>Each becomes known some levels after the last one.</summary>
    private static readonly Idea[] walking =
    [
        walkers.Doors, bent.Leg, bent.Arch, walkers.Tied, bent.Corner, bent.Lever, bent.Behind, bent.Side, bent.Over, bent.Fort, bent.Cage,
        bent.Lane, bent.Arm, walkers.Ring, bent.Clamp, walkers.Fork, bent.Hat, bent.Bell, bent.Sides, walkers.Waves, bent.Both,
    ];

    private static readonly Idea[] rolling = [bentRolling.Side, bentRolling.Lever, bentRolling.Arch, bentRolling.Sides, bentRolling.Leg, bentRolling.Bell, bentRolling.Over];

    private static readonly Idea[] ideas =
    [
        .. firstRolling, .. firstWalking,
        .. Arrange(LastWalkers - FirstWalkers + 1 - firstWalking.Length, walking.Length, known: 6, every: 3).Select(static idea => walking[idea]),
        .. Arrange(LastLevel - LastWalkers, rolling.Length, known: 3, every: 2).Select(static idea => rolling[idea]),
    ];

    /// <summary>What comes along with an idea that is known already.</summary>
    private enum More
    {
        Nothing = -1,
        FromSide,
        Cart,
        Passers,
    }

    public override string Game => "drawprotecta";

    protected override int First => 11;

    protected override int Last => LastLevel - 1; // the end is made by hand

    protected override string Lines => "[0, 0, 0]";

    protected override Stage Think(int level, Random chance)
    {
        var kind = DrawProtectA.GameData.CountTimeList[level - 1].newlevel;
        var idea = ideas[level - First];
        var isKnown = ideas.AsSpan(0, level - First).Contains(idea);
        var more = isKnown ? (More)chance.Next(3) : More.Nothing;
        var turn = kind switch
        {
            3 => 180,
            2 => 0,
            _ when more == More.FromSide => 90 + (chance.Next(2) * 180),
            _ when isKnown => chance.Next(2) * 180,
            _ => PickTurn(chance),
        };
        var stage = new Stage("drawprotecta", turn)
        {
            Place = "places/" + places[level / LevelsInPlace % places.Length],
            Guide = idea == bent.March ? "guide" : null,
        };
        idea(stage, chance, kind == 0 ? Math.Min(3 + (level / 20), 6) : 3 + (level / 30));
        if (level > LastWalkers)
            AddToRollers(stage, chance, level % 4);
        else if (more is More.Cart or More.Passers && !stage.IsWinding && !stage.HasTrack && !(more == More.Cart && TryDrive(stage, chance)))
            walkers.AddPassers(stage);
        if (level > LastEasy && chance.Next(3) > 0)
            AddBehind(stage, chance);
        return stage;
    }

    /// <summary>What bars the way for a ring around him.</summary>
    private static void AddBehind(Stage stage, Random chance)
    {
        var behind = Between(chance, -1.05f, -0.9f);
        if (!stage.IsFreeAcross(behind, 0.4f))
            return;

        if (MathF.Abs(stage.Danger.X) < 0.01f && chance.Next(2) == 0) // it is no longer than the picture is wide
            stage.AddThing("posts/brook", 0, behind);
        else
            stage.AddThing("posts/puddle", Between(chance, -0.3f, 0.3f), behind);
    }

    /// <summary>Far ahead, whatever stands there is taken along.</summary>
    private static bool TryDrive(Stage stage, Random chance)
    {
        var ahead = Between(chance, 1, 1.25f);
        if (!stage.IsFreeAcross(ahead, 0.4f))
            return false;

        walkers.Drive(stage, chance.Next(2) == 0 ? -1 : 1, Between(chance, 1.2f, 1.35f), ahead);
        stage.Thought += "; a cart clears all that is further away";
        return true;
    }

    private static void AddToRollers(Stage stage, Random chance, int what)
    {
        switch (what)
        {
            case 1:
                stage.AddThing(stage.Along(0, 1) == "Up" ? "spring" : "surf", Between(chance, -0.3f, 0.3f), 2.3f);
                stage.Thought += "; water comes again and again";
                break;
            case 2:
                stage.AddMonster("bomb", Between(chance, -0.5f, 0.5f), 2.3f);
                stage.AddMonster("bomb", Between(chance, -0.5f, 0.5f), 1.6f);
                stage.Thought += "; with bombs";
                break;
            case 3:
                _ = TryDrive(stage, chance);
                break;
        }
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
