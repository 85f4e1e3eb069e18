using System.Numerics;
using HoleGame;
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

    /// <summary>
    /// Ripples around the hole, which stay away from the nests: the next crumb is nearer than any nest, so that who takes the nearest thing walks round and round.
    /// </summary>
    protected override IEnumerable<Pile> Scatter(List<Pile> kinds, List<Pile> nests, int most, float from, float to, Random chance)
    {
        var width = from * (1 + (2 * chance.NextSingle())); // from ripple to ripple
        var gap = width * (0.55f + (0.4f * chance.NextSingle()));
        var moat = width * (0.9f + (0.6f * chance.NextSingle()));
        var larger = 2 + chance.Next(5); // each so many-th ripple is of larger things
        var taken = nests.SelectMany(static nest => nest.Shape.GetPlaces()).Select(static thing => thing.Place).ToList();
        for (var (ripple, radius) = (1, MathF.Max(from, width)); radius < to; ripple++, radius += width)
        {
            var crumb = kinds[ripple % larger == 0 ? Math.Min(1, kinds.Count - 1) : 0];
            var count = (int)(MathF.Tau * radius / MathF.Max(gap, crumb.Gap * 1.3f));
            var angle = MathF.Tau / count;
            var isFree = Enumerable.Range(0, count).Select(i => IsFree(radius, i * angle)).ToArray();
            var start = Math.Max(0, Array.IndexOf(isFree, false)); // no arc goes on beyond it
            for (var i = start; i < start + count; i++)
            {
                var length = Enumerable.Range(i, start + count - i).TakeWhile(next => isFree[next % count]).Count();
                if (length > 0)
                    yield return new Pile(crumb.Kind, new Shape { Size = radius, Gap = angle * radius, Count = length, Turn = MathF.Round(i * angle * 180 / MathF.PI) % 360 });
                i += length;
            }
        }

        bool IsFree(float radius, float angle)
        {
            var (sin, cos) = MathF.SinCos(angle);
            return !taken.Exists(place => Vector2.Distance(place, new Vector2(sin, cos) * radius) < moat);
        }
    }
}
