using Row = HoleGame.Levels;

namespace Levels;

internal sealed class HoleBossMaker : HoleMaker
{
    private const string Own = "casualgame/holeboss/things/";
    private const string Kit = "common/solids/";

    public override string Game => "holeboss";

    protected override int Seed => 0;

    protected override (string[] Things, float Gap)[] GetKinds(Row row) =>
    [
        ([Own + "cone"], 0.052f), ([Own + "ball"], 0.061f), ([Own + "crate"], 0.07f), ([Own + LandOf(row) switch { 1 => "pine", 2 => "palm", 3 => "snow-pine", _ => "tree" }], 0.08f),
        ([Own + "car", Own + "car-leaf", Own + "car-sea", Own + "car-berry"], 0.125f),
        (["casualgame/holegame/things/big-bomb"], 0.12f), (["casualgame/holegame/things/blaster"], 0.14f), (["casualgame/holegame/things/canister"], 0.13f),
    ];

    protected override (int Land, List<(string[] Things, float Distance, float Gap, float Scale, float Facing)> Border) Surround(Row row, float radius)
    {
        var land = LandOf(row);
        return (land, land switch
        {
            0 => [([Kit + "house"], radius + 0.2f, 0.55f, 0.1f, 90), ([Kit + "tree", Kit + "truck", Kit + "pine", Kit + "bus"], radius + 0.06f, 0.3f, 0.055f, 0)],
            1 => [([Kit + "tree", Kit + "pine", Kit + "tree"], radius + 0.2f, 0.32f, 0.1f, 0), ([Kit + "bush", Kit + "bench", Kit + "bush", Kit + "lamp"], radius + 0.07f, 0.22f, 0.07f, 90)],
            2 => [([Kit + "palm", Kit + "boat", Kit + "palm"], radius + 0.2f, 0.42f, 0.1f, 90), ([Kit + "stone", Kit + "barrel", Kit + "bench"], radius + 0.07f, 0.26f, 0.07f, 90)],
            _ => [([Kit + "house", Kit + "snow-pine"], radius + 0.2f, 0.45f, 0.1f, 90), ([Kit + "snow-pine", Kit + "lamp"], radius + 0.07f, 0.28f, 0.065f, 90)],
        });
    }

    /// <summary>Eight levels in each part of the town.</summary>
    private static int LandOf(Row row) => (row.nLevelID - 1) / 8 % 4;
}
