using System.Numerics;
using Engine;
using MiniGames.Tests;
using MiniGames.Tests.RocketAim;
using RocketAim;

namespace Levels;

/// <summary>
/// Builds what <see cref="BlockPlans"/> tells, and seeks shots that win: the hand shows them to those who are stuck. What nobody
/// wins stays as it was. Arguments: the first and the last level to make anew.
/// </summary>
internal sealed class RocketAimMaker : LevelMaker
{
    private const string Folder = "content/casualgame/rocketaim/template/level/";
    private const int Shells = 3;
    private const int Goals = 12; // that are tried for a shot
    private const int Step = 32; // pixels between two aims

    private readonly List<Hit2D> met = [];

    public override string Game => "rocketaim";

    public override void Make(string[] arguments)
    {
        var levels = Enumerable.Range(int.Parse(arguments[0]), int.Parse(arguments[1]) - int.Parse(arguments[0]) + 1).ToArray();
        var before = levels.Select(static level => File.ReadAllText($"{Folder}{level}.template")).ToArray();
        foreach (var level in levels)
            Write(level, []);
        foreach (var (i, level) in levels.Index())
        {
            var shots = Seek(level);
            if (shots.Length > 0)
                Write(level, shots);
            else
                File.WriteAllText($"{Folder}{level}.template", before[i]);
            Console.WriteLine($"{level}: {(shots.Length > 0 ? string.Join(' ', shots) : "nobody wins")}");
        }
    }

    private static void Write(int level, Vector2[] shots)
    {
        var (about, place, build) = BlockPlans.All[level - BlockPlans.First];
        var plan = new BlockPlan();
        build(plan);
        File.WriteAllText($"{Folder}{level}.template", plan.Write(about, place, string.Join(", ", shots.Select(static shot => $"[{shot.X}, {shot.Y}]"))));
    }

    /// <summary>Shot by shot, the one that leaves the fewest foes.</summary>
    private Vector2[] Seek(int level)
    {
        var shots = new List<Vector2>();
        while (shots.Count < Shells)
        {
            var (best, least) = (Vector2.Zero, int.MaxValue);
            foreach (var aim in FindAims(level, [.. shots]))
            {
                var (won, foes) = Shooter.Play(level, [.. shots, aim]);
                if (won)
                    return [.. shots, aim];
                if (foes > 0 && foes < least)
                    (best, least) = (aim, foes);
            }

            shots.Add(best);
        }

        return [];
    }

    /// <returns>For each thing that can be hit, where the finger has the most room to do so; what is hit most easily comes first.</returns>
    private List<Vector2> FindAims(int level, Vector2[] shots)
    {
        using var game = new PlayedLevel("rocketaim", level, isFilmed: false).Load();
        game.Run(0.5f);
        foreach (var shot in shots)
        {
            Shooter.Shoot(game, shot);
            game.RunToEnd(3.5f);
        }

        if (game.Won != null)
            return []; // the tower fell on him

        var aims = new Dictionary<(SceneObject, int), List<Vector2>>();
        game.Press(new Vector2(300, 400));
        for (var x = 24; x < 710; x += Step)
            for (var y = 264; y < 1100; y += Step)
            {
                game.MoveTo(new Vector2(x, y));
                if (FindGoal() is not { } goal)
                    continue;
                if (!aims.TryGetValue(goal, out var all))
                    aims[goal] = all = [];
                all.Add(new Vector2(x, y));
            }

        return [.. aims.Values.OrderByDescending(static all => all.Count).Take(Goals).Select(static all => all.MaxBy(aim => all.Count(other => Vector2.Distance(aim, other) < 1.5f * Step)))];
    }

    /// <returns>What the dots lead to, and how high; null for what no shell moves.</returns>
    private (SceneObject Thing, int Height)? FindGoal()
    {
        var dots = Scene.Find("Dots")!.Children;
        var (a, b, c) = (PlaceOf(dots[0]), PlaceOf(dots[1]), PlaceOf(dots[2]));
        var time = MathF.Sqrt(MathF.Max((2 * b.Y) - a.Y - c.Y, 0.0001f) / -Physics2D.Gravity.Y); // between two dots
        var velocity = ((b - a) / time) - (Physics2D.Gravity * time / 2);
        const float Tick = 0.03f;
        for (var place = a; place.Y > 0; velocity += Physics2D.Gravity * Tick)
        {
            var next = place + (velocity * Tick);
            Physics2D.CastLine(place, next, met);
            foreach (var hit in met)
                if (!hit.Collider.IsTrigger || hit.Collider.Object.Find<Pill>() != null)
                    return hit.Collider.Object.Name is "rock" or "Ground" or "Player" ? null : (hit.Collider.Object, (int)hit.Point.Y);
            place = next;
        }

        return null;

        static Vector2 PlaceOf(SceneObject dot) => new(dot.Transform.Position.X, dot.Transform.Position.Y);
    }
}
