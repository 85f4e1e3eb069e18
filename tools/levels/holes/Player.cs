using System.Numerics;

namespace Levels;

/// <summary>Steers a hole as people do: they see only the screen, need a moment for each decision, and steer inexactly.</summary>
/// <param name="thinks">They guess what is best on the screen. Else they go to what is nearest.</param>
internal sealed class Player(bool thinks, Random chance)
{
    private const float Reaction = 0.2f;
    private const float Patience = 0.7f; // then they look again
    private const float Slip = 0.03f;
    private const float Astray = 0.25f; // where they remember something
    private const float Reach = 0.1f; // of a glance, from the nearest camera

    private Vector2 way = Vector2.UnitY;
    private Vector2? goal;
    private float patience;

    /// <param name="view">How far the camera is, in steps of its nearest place.</param>
    /// <param name="look">Tells what there is to swallow.</param>
    /// <param name="step">Seconds since the last call.</param>
    public Vector2 Steer(Vector2 hole, float radius, float view, Func<List<Food>> look, float step)
    {
        if (patience > Reaction && goal is { } near && Vector2.Distance(near, hole) < MathF.Max(0.02f, radius * 0.45f))
            patience = Reaction; // they go on the same way until they know better
        if (patience <= 0)
            (goal, patience) = (Choose(hole, radius, view, look()), Patience);
        if (goal is { } target && patience > Reaction)
            way = target - hole;
        patience -= step;
        return way;
    }

    private Vector2? Choose(Vector2 hole, float radius, float view, List<Food> food)
    {
        food.RemoveAll(thing => Vector2.Distance(thing.Place, hole) < MathF.Max(Slip, radius * 0.6f)); // it falls already
        if (food.Count == 0)
            return null;

        var seen = food.FindAll(static thing => thing.IsSeen);
        if (seen.Count == 0)
            return food.MinBy(DistanceOf).Place + Aside(Astray);
        return (thinks ? seen.MaxBy(GuessOf) : seen.MinBy(DistanceOf)).Place + Aside(Slip);

        float DistanceOf(Food thing) => Vector2.Distance(thing.Place, hole);

        float GuessOf(Food thing)
        {
            var worth = 0;
            foreach (var other in seen)
                if (Vector2.DistanceSquared(other.Place, thing.Place) < Reach * Reach * view * view)
                    worth += other.Points;
            return worth / (0.1f + DistanceOf(thing)) * (0.6f + (0.8f * chance.NextSingle()));
        }
    }

    private Vector2 Aside(float most) => new Vector2((2 * chance.NextSingle()) - 1, (2 * chance.NextSingle()) - 1) * most;

    /// <summary>Something that the hole can swallow.</summary>
    public readonly record struct Food(Vector2 Place, int Points, bool IsSeen);
}
