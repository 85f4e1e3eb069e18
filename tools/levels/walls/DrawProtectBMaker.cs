namespace Levels;

internal sealed class DrawProtectBMaker : ProtectMaker
{
    private const int FirstLevel = 11;
    private const int LastLevel = 48;

    private static readonly WalkerIdeas walkers = new("ant", "posts/mug", "posts/sugar", "posts/book", "train", "posts/smear");
    private static readonly BentIdeas bent = new(static _ => "ant", "posts/mug", "posts/sugar", "posts/book", "posts/jam");

    /// <summary>Only there, jam keeps lines away, each time on another side; behind him it isn't seen.</summary>
    private static readonly Dictionary<int, float> jammed = new() { [24] = 180, [36] = 270, [LastLevel] = 90 };

    /// <summary>Straight walls win the first two.</summary>
    private static readonly Idea[] first = [walkers.Gap, walkers.Close, walkers.Doors, walkers.Hook, bent.Door, bent.Corner, walkers.Bank, walkers.Doors];

    /// <summary>Where the one whose turn it is would come too often, or ask for too little.</summary>
    private static readonly Dictionary<int, Idea> instead = new() { [27] = bent.March, [30] = bent.Door, [38] = bent.Behind, [40] = bent.Fort, [46] = bent.Arm };

    /// <summary>Each becomes known some levels after the last one.</summary>
    private static readonly Idea[] later =
    [
        bent.Arch, walkers.Tied, bent.Leg, bent.Corner, walkers.Fork, bent.Lever, bent.Behind, walkers.Traffic, bent.Fort, bent.Cage,
        bent.Arm, walkers.Ring, bent.Clamp, bent.Hat, bent.Bell, walkers.Waves, bent.Both,
    ];

    private static readonly Idea[] ideas =
    [
        .. first, .. Arrange(LastLevel + 1 - FirstLevel - first.Length, later.Length, known: 4, every: 2).Select(static idea => later[idea]),
    ];

    public override string Game => "drawprotectb";

    protected override int First => FirstLevel;

    protected override int Last => LastLevel;

    protected override string Stray => "posts/sugar";

    protected override string Lines => "[0, 0, -0.75]";

    protected override Stage Think(int level, Random chance)
    {
        var isJammed = jammed.TryGetValue(level, out var turn);
        var idea = isJammed ? bent.Over : instead.GetValueOrDefault(level, ideas[level - First]);
        if (!isJammed)
            turn = ideas.AsSpan(0, level - First).Contains(idea) ? chance.Next(2) * 180 : PickTurn(chance);
        var stage = new Stage("drawprotectb", turn)
        {
            Place = new[] { "kitchen", "christmas", "picnic" }[level / 6 % 3],
        };
        idea(stage, chance, Math.Min(3 + (level / 12), 6));
        if (level > 30 && level % 3 == 0 && turn % 180 != 90 && !stage.IsWinding && !stage.HasTrack) // two thoughts
            walkers.AddPassers(stage);
        return stage;
    }
}
