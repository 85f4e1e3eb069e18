namespace Levels;

internal sealed class DrawProtectBMaker : ProtectMaker
{
    private static readonly WalkerIdeas walkers = new("ant", "posts/mug", "posts/sugar", "posts/book");

    private const int Barred = 6;

    /// <summary>Each becomes known some levels after the last one.</summary>
    private static readonly Idea[] ideas =
    [
        walkers.Gap, walkers.March, walkers.Doors, walkers.Hook, walkers.Parade, walkers.Tied, walkers.Fork,
        static (stage, chance, strength) => walkers.Vehicle(stage, chance, strength, "train"),
        walkers.Ring, walkers.Waves,
    ];

    public override string Game => "drawprotectb";

    protected override int First => 11;

    protected override int Last => 48;

    protected override string Lines => "[0, 0, -0.75]";

    protected override Stage Think(int level, Random chance)
    {
        var idea = level is 24 or 36 or 38 or 46 or 48 ? Jam : Choose(ideas, 1 + ((level - 11) / 4), (level - 11) % 4);
        if (idea == ideas[Barred] && level > 31)
            idea = ideas[chance.Next(Barred)]; // few of these can be won, so there is only one
        var joins = level > 30 && level % 3 == 0; // two thoughts
        var stage = new Stage("drawprotectb", joins ? chance.Next(2) * 180 : chance.Next(3) switch { 0 => 0, 1 => chance.Next(-20, 21), _ => 180 })
        {
            Place = new[] { "kitchen", "christmas", "picnic" }[level / 6 % 3],
        };
        idea(stage, chance, Math.Min(3 + (level / 12), 6));
        if (joins)
            walkers.AddPassers(stage);
        return stage;
    }

    /// <summary>Ants walk through jam, but no icing holds on it.</summary>
    private static void Jam(Stage stage, Random chance, int strength)
    {
        var (half, ahead, aside) = (Between(chance, 0.7f, 0.8f), Between(chance, 0.32f, 0.42f), Between(chance, -0.12f, 0.12f));
        stage.Thought = "No icing holds on jam: draw around it";
        stage.AddPost("posts/sugar", -half, ahead);
        stage.AddPost("posts/sugar", half, ahead);
        stage.AddThing("posts/jam", aside, ahead + 0.4f);
        stage.AddRow("ant", strength, 0, 2.1f);
        stage.Draw(
            new(-half - 0.3f, ahead + 0.26f), new(aside - 0.42f, ahead + 0.3f), new(aside - 0.34f, ahead + 0.74f),
            new(aside + 0.34f, ahead + 0.74f), new(aside + 0.42f, ahead + 0.3f), new(half + 0.3f, ahead + 0.26f));
    }
}
