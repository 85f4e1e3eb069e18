using Row = HoleGame.Levels;

namespace Levels;

internal sealed class KnightsMaker : HoleMaker
{
    private const string Own = "casualgame/veskextremehole/things/";
    private const string Kit = "common/solids/";

    public override string Game => "veskextremehole";

    protected override int Seed => 3;

    protected override (string[] Things, float Gap)[] GetKinds(Row row) =>
    [
        ([Own + "sword"], 0.056f), ([Own + "star"], 0.064f), ([Own + "shield"], 0.085f), ([Own + "spiky-ball"], 0.086f), ([Own + "bomb"], 0.112f),
        (["casualgame/holegame/things/big-bomb"], 0.12f), (["casualgame/holegame/things/blaster"], 0.14f), (["casualgame/holegame/things/canister"], 0.13f),
    ];

    /// <summary>The same walls in all lands; in front of them, what grows or lies there.</summary>
    protected override (int Land, List<(string[] Things, float Distance, float Gap, float Scale, float Facing)> Border) Surround(Row row, float radius) =>
        (0, [
            ([Kit + "wall", Kit + "wall", Kit + "tower", Kit + "wall"], radius + 0.2f, 0.285f, 0.095f, 90),
            (row.nMapType switch
            {
                0 => [Kit + "tree", Kit + "bush", Kit + "bush"],
                1 => [Kit + "stone", Kit + "cannon", Kit + "stone"],
                2 => [Kit + "palm", Kit + "barrel", Kit + "chest"],
                _ => [Kit + "snow-pine", Kit + "snow-pine", "casualgame/veskextremehole/art/snow-knight"],
            }, radius + 0.07f, 0.3f, 0.06f, 90),
        ]);
}
