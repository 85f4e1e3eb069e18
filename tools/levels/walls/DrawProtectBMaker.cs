namespace Levels;

internal sealed class DrawProtectBMaker : ProtectMaker
{
    private static readonly WalkerIdeas walkers = new("ant", "posts/mug", "posts/sugar", "posts/book", "train", "posts/jam", "posts/smear");

    private static readonly int[] jammed = [24, 36, 38, 46, 48];

    /// <summary>Each becomes known some levels after the last one.</summary>
    private static readonly Idea[] ideas =
    [
        walkers.Gap, walkers.Close, walkers.Doors, walkers.Hook, walkers.Parade, walkers.Tied, walkers.Fork,
        walkers.Vehicle, walkers.Bank, walkers.Ring, walkers.Waves, walkers.Traffic,
    ];

    private static readonly int[] order = Arrange(38, ideas.Length, known: 3, every: 3);

    public override string Game => "drawprotectb";

    protected override int First => 11;

    protected override int Last => 48;

    protected override string Stray => "posts/sugar";

    protected override string Lines => "[0, 0, -0.75]";

    protected override Stage Think(int level, Random chance)
    {
        var joins = level > 30 && level % 3 == 0; // two thoughts
        var stage = new Stage("drawprotectb", joins ? chance.Next(2) * 180 : PickTurn(chance))
        {
            Place = new[] { "kitchen", "christmas", "picnic" }[level / 6 % 3],
        };
        var strength = Math.Min(3 + (level / 12), 6);
        var idea = jammed.Contains(level) ? walkers.Detour : ideas[order[level - First]];
        idea(stage, chance, strength);
        if (joins && idea != walkers.Parade)
            walkers.AddPassers(stage);
        return stage;
    }
}
