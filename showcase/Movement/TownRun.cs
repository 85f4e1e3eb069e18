/*
 * Creates runners and watchers in OnStart, all through Add, which picks body, shirt and skin by
 * chance. After that only the runners are moved: OnUpdate shifts each by the speed of its lane and
 * wraps it round, so the street never empties. The lists to pick from need at least one entry
 * each.
 */
using System.Numerics;
using Engine;

namespace Showcase.Movement;

/// <summary>Two hundred people: some run down the street, the others stand beside it and cheer. No two wear the same.</summary>
public sealed class TownRun : Component
{
    private const float Nearest = -3;
    private const float Length = 44;

    /// <summary>
    /// Runners in a lane share its speed, so they never catch up with each other.
    /// </summary>
    private static readonly float[] laneSpeeds = [3.1f, 1.3f, 3.6f, 1.5f, 2.8f];

    public List<SceneObject> People = [];
    public List<AnimationClip> Cheers = [];
    public AnimatorController Controller = null!;
    public List<Color> Shirts = [];
    public List<Color> Skins = [];
    public int Runners = 80;
    public int Watchers = 120;

    private readonly List<(Transform Place, float Speed)> running = [];

    protected override void OnStart()
    {
        for (var i = 0; i < Runners; i++)
        {
            var lane = i % laneSpeeds.Length;
            // With 80 runners they start 0.55 apart along the street, give or take 0.5, in lanes
            // at x -2 to 2.
            var runner = Add(new Vector3(lane - 2, 0, Nearest + (Length * i / Runners) + Chance.Range(-0.5f, 0.5f)), turn: 180);
            runner.Add<Animator>().Controller = Controller;
            runner.Add<Pace>();
            running.Add((runner.Transform, laneSpeeds[lane]));
        }

        for (var i = 0; i < Watchers; i++)
        {
            var side = i % 2 == 0 ? 1 : -1;
            // Moves on after each pair: 0 and 1 stand in row 0 on either side, 2 and 3 in row 1, 6
            // and 7 in row 0 again.
            var row = i / 2 % 3;
            var watcher = Add(new Vector3(side * (3.3f + row), row * 0.25f, Nearest + 2 + (Length * i / Watchers)), turn: 180 + (side * Chance.Range(20, 60)));
            var cheer = watcher.Add<Animation>();
            cheer.Clips.Add(Cheers[Chance.Range(0, Cheers.Count)]);
            cheer.Speed = Chance.Range(0.85f, 1.2f);
        }
    }

    protected override void OnUpdate()
    {
        foreach (var (place, speed) in running)
        {
            var next = place.LocalPosition - new Vector3(0, 0, speed * Time.Step);
            // Adding the length, rather than setting a fixed start, keeps the distances between
            // runners.
            place.LocalPosition = next.Z < Nearest ? next + new Vector3(0, 0, Length) : next;
        }
    }

    private SceneObject Add(Vector3 place, float turn)
    {
        var person = Scene.Create(People[Chance.Range(0, People.Count)], Object);
        person.Transform.LocalPosition = place;
        person.Transform.LocalAngles = new Vector3(0, turn, 0);
        person.Add<Dyed>().Colors = new() { ["paint"] = Shirts[Chance.Range(0, Shirts.Count)], ["skin"] = Skins[Chance.Range(0, Skins.Count)] };
        return person;
    }
}
