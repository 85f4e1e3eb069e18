using Row = HoleGame.Levels;

namespace Levels;

internal sealed class KnightsMaker : HoleMaker
{
    private const string Own = "casualgame/veskextremehole/things/";

    public override string Game => "veskextremehole";

    protected override int Seed => 3;

    protected override (string[] Things, float Gap)[] Kinds =>
    [
        ([Own + "sword"], 0.056f), ([Own + "star"], 0.064f), ([Own + "shield"], 0.085f), ([Own + "spiky-ball"], 0.086f), ([Own + "bomb"], 0.112f),
        (["casualgame/holegame/things/big-bomb"], 0.12f), (["casualgame/holegame/things/blaster"], 0.14f), (["casualgame/holegame/things/canister"], 0.13f),
    ];

    /// <summary>The walls are the same in all lands.</summary>
    protected override (int Land, List<(string[] Things, float Distance, float Gap, float Scale, float Facing)> Border) Surround(Row row, float radius) =>
        (0, [(["common/solids/wall", "common/solids/wall", "common/solids/tower", "common/solids/wall"], radius + 0.12f, 0.285f, 0.095f, 90)]);
}
