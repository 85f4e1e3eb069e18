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
    private const int Goals = 16; // that are tried for a shot
    private const int Branches = 3; // shots after which he seeks on
    private const int Step = 32; // pixels between two aims

    private readonly List<Hit2D> met = [];

    public override string Game => "rocketaim";

    public override void Make(string[] arguments)
    {
        var last = BlockPlans.First + BlockPlans.All.Length - 1;
        if (arguments.Length != 2 || int.Parse(arguments[0]) < BlockPlans.First || int.Parse(arguments[1]) > last)
        {
            Console.WriteLine($"Name the first and the last level to make anew, from {BlockPlans.First} to {last}.");
            return;
        }

        var levels = Enumerable.Range(int.Parse(arguments[0]), int.Parse(arguments[1]) - int.Parse(arguments[0]) + 1).ToArray();
        var before = levels.Select(static level => File.ReadAllText($"{Folder}{level}.template")).ToArray();
        foreach (var level in levels)
            Write(level, []);
        foreach (var (i, level) in levels.Index())
        {
            var shots = Seek(level, []);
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

    /// <summary>Shot by shot; what leaves the fewest foes is followed first. Shots that bring the tower down on himself lead nowhere.</summary>
    /// <param name="shots">Those before.</param>
    private Vector2[] Seek(int level, Vector2[] shots)
    {
        var open = new List<(Vector2[] Shots, int Foes)>();
        foreach (var aim in FindAims(level, shots))
        {
            Vector2[] next = [.. shots, aim];
            var (won, foes) = Try(level, next);
            if (won == true && Shooter.Play(level, next).Won)
                return next;
            if (won == null)
                open.Add((next, foes));
        }

        return shots.Length + 1 == Shells ? [] : open.OrderBy(static one => one.Foes).Take(Branches).Select(one => Seek(level, one.Shots)).FirstOrDefault(static found => found.Length > 0, []);
    }

    /// <summary>As the shooter plays, but no longer than until all lies still.</summary>
    /// <returns>Null if he may go on.</returns>
    private static (bool? Won, int Foes) Try(int level, Vector2[] shots)
    {
        using var game = Begin(level, shots);
        if (RocketAimLevel.Instance.EnemyNum == 0)
            game.RunToEnd(4);
        return (game.Won, RocketAimLevel.Instance.EnemyNum);
    }

    private static PlayedLevel Begin(int level, Vector2[] shots)
    {
        var game = new PlayedLevel("rocketaim", level, isFilmed: false).Load();
        game.Run(0.5f);
        foreach (var shot in shots)
        {
            Shooter.Shoot(game, shot);
            for (var ticks = 0; ticks < 21 && game.Won == null && (Scene.Find<Bullet>() != null || IsFalling()); ticks++)
                game.RunFrames(10);
        }

        return game;

        static bool IsFalling() => RocketAimLevel.Instance.ItemRoot.Children.Concat(RocketAimLevel.Instance.enemyRoot.Children)
            .Select(static thing => thing.Get<Body2D>()).Any(static body => body.Type == BodyType.Dynamic && body.IsAwake);
    }

    /// <returns>For each thing that can be hit, where the finger has the most room to do so; what is hit most easily comes first.</returns>
    private List<Vector2> FindAims(int level, Vector2[] shots)
    {
        using var game = Begin(level, shots);
        var aims = new Dictionary<(SceneObject, int), List<Vector2>>();
        game.Press(new Vector2(300, 400));
        // Where the hand that shows it is seen whole.
        for (var x = 40; x < 620; x += Step)
            for (var y = 264; y < 1060; y += Step)
            {
                game.MoveTo(new Vector2(x, y));
                if (game.Won != null || RocketAimLevel.Instance.EnemyNum == 0)
                    return []; // the tower went on falling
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
                if (hit.Collider.Object is var thing && thing.Name != "Fallen" && (!hit.Collider.IsTrigger || thing.Find<Pill>() != null))
                    return thing.Name is "rock" or "Ground" or "Player" ? null : (thing, (int)hit.Point.Y);
            place = next;
        }

        return null;

        static Vector2 PlaceOf(SceneObject dot) => new(dot.Transform.Position.X, dot.Transform.Position.Y);
    }
}
