using System.Numerics;
using MiniGames.Tests;
using MiniGames.Tests.DrawProtect;

namespace Levels;

/// <summary>
/// Levels for the games in which a wall guards somebody. Each idea knows its wall; the game itself tells whether it holds, with
/// a shaky hand too, and how often a line without a thought does. Arguments: the levels to be made anew, as 11 or 19-80, or 55+1 for another one that can be made there.
/// </summary>
internal abstract class ProtectMaker : LevelMaker
{
    private const int Attempts = 6;
    private const int MostAttempts = 24; // where nothing was found before
    private const int UsualBreak = 3; // levels without an idea that was just there
    private const int LongBreak = 8;
    private const int Easy = 8; // levels that may be won without a thought

    protected delegate void Idea(Stage stage, Random chance, int strength);

    protected abstract int First { get; }

    protected abstract int Last { get; }

    /// <summary>What may lie where a line straight across would go.</summary>
    protected virtual string? Stray => null;

    /// <summary>Where the object lies that draws.</summary>
    protected abstract string Lines { get; }

    public override void Make(string[] arguments)
    {
        foreach (var argument in arguments.Length == 0 ? [$"{First}-{Last}"] : arguments)
        {
            var parts = argument.Split('+');
            var ends = parts[0].Split('-').Select(int.Parse).ToArray();
            for (var level = ends[0]; level <= ends[^1]; level++)
                Console.WriteLine($"{level}: {Make(level, parts.Length > 1 ? int.Parse(parts[1]) : 0)}");
        }
    }

    /// <summary>Thinks a level up; each attempt is another one.</summary>
    protected abstract Stage Think(int level, Random chance);

    protected static float Between(Random chance, float least, float most) => least + (chance.NextSingle() * (most - least));

    /// <summary>From above, from below, or askew.</summary>
    protected static float PickTurn(Random chance) => (chance.Next(2) * 180) + (chance.Next(2) * chance.Next(-30, 31));

    /// <summary>Which idea each level has. Now and then a new one becomes known; else it is one that was seen seldom, and not lately.</summary>
    /// <param name="known">So many are known in the first level.</param>
    /// <param name="every">So many levels later the next one is.</param>
    protected static int[] Arrange(int levels, int ideas, int known, int every)
    {
        var order = new int[levels];
        var seen = new int[ideas];
        for (var i = 0; i < levels; i++)
        {
            var now = Math.Min(known + (i / every), ideas);
            var isNew = i > 0 && i % every == 0 && seen[now - 1] == 0;
            if (isNew)
                seen[now - 1] = seen.Take(now - 1).Min();
            var lately = order.AsSpan(Math.Max(0, i - UsualBreak), Math.Min(i, UsualBreak)).ToArray();
            order[i] = isNew ? now - 1 : Enumerable.Range(0, now)
                .OrderBy(idea => lately.Contains(idea))
                .ThenBy(idea => i >= LongBreak && order[i - LongBreak] == idea)
                .ThenBy(idea => seen[idea])
                .First();
            seen[order[i]]++;
        }

        return order;
    }

    private string Make(int level, int other)
    {
        var path = $"casualgame/{Game}/template/levelcomponents/level{level}.template";
        var tried = Path.Combine(Content.Packed, path);
        var (best, fewest) = (default(string), int.MaxValue);
        var (told, faults) = ("", "");
        for (var attempt = 0; attempt < (best == null ? MostAttempts : Attempts); attempt++)
        {
            var chance = new Random((level * 100) + (other * MostAttempts) + attempt);
            var stage = Think(level, chance);
            if (attempt > 0 && Stray is { } stray)
                stage.AddStray(stray, chance);
            var text = stage.Write(Lines);
            File.Delete(tried); // it may be linked to another one
            File.WriteAllText(tried, text);
            var fault = !stage.IsSeen ? "hidden " : Play(level, [new(1.4f, 2.8f), new(1.4f, 3.1f)], []) ? "idle "
                : !Play(level, stage.Wall, stage.Then) ? "weak "
                : !Enumerable.Range(0, 2).All(seed => Play(level, Shake(stage.Wall, seed), Shake(stage.Then, seed + 2))) ? "touchy " : "";
            faults += fault;
            if (fault.Length > 0)
                continue;

            var lucky = 0;
            foreach (var usual in DrawThoughtlessly(stage.Danger))
                lucky += lucky < fewest && Play(level, usual, []) ? 1 : 0;
            if (lucky >= fewest)
                continue;

            (best, fewest) = (text, lucky);
            told = $"{stage.Thought}; attempt {attempt + 1}, {lucky} thoughtless walls win";
            if (lucky <= (level < First + Easy ? 4 : 1))
                break;
        }

        File.Delete(tried); // the packer makes it anew
        if (best == null)
            return "NOTHING FOUND: " + faults;

        File.WriteAllText(Path.Combine("content", path), best);
        return told;
    }

    private bool Play(int level, IReadOnlyList<Vector2> wall, IReadOnlyList<Vector2> then)
    {
        using var game = new PlayedLevel(Game, level, isFilmed: false).Load();
        WallPlayer.Guard(game, wall, then);
        if (game.Errors.Count > 0)
            throw new InvalidDataException(game.Errors[0]);
        return game.Won == true;
    }

    private static List<Vector2> Shake(List<Vector2> wall, int seed)
    {
        var chance = new Random(seed);
        var aside = new Vector2(Between(chance, -0.04f, 0.04f), Between(chance, -0.01f, 0.05f));
        return [.. wall.Select(point => point + aside + new Vector2(Between(chance, -0.03f, 0.03f), Between(chance, -0.01f, 0.03f)))];
    }

    /// <summary>What somebody would draw who always draws the same: straight lines, rings and roofs.</summary>
    private static IEnumerable<List<Vector2>> DrawThoughtlessly(Vector2 danger)
    {
        const float ring = 6.2f;
        var isAbove = MathF.Abs(danger.Y) >= MathF.Abs(danger.X);
        var towards = isAbove ? new Vector2(0, MathF.Sign(danger.Y)) : new Vector2(MathF.Sign(danger.X), 0);
        var across = isAbove ? Vector2.UnitX : Vector2.UnitY;
        foreach (var ahead in new[] { 0.4f, 0.55f, 0.7f, 0.85f, 1.05f, 1.3f })
            foreach (var half in new[] { 0.7f, 1.3f })
                yield return [(towards * ahead) - (across * half), (towards * ahead) + (across * half)];

        var middle = MathF.Atan2(towards.X, towards.Y);
        yield return Arc(middle, MathF.PI, new Vector2(1));
        yield return Arc(middle, MathF.PI, new Vector2(0.7f));
        yield return Arc(middle + MathF.PI, ring, new Vector2(0.7f));
        yield return Arc(middle + MathF.PI, ring, new Vector2(1));
    }

    private static List<Vector2> Arc(float middle, float span, Vector2 radius) =>
        [.. Enumerable.Range(0, 17).Select(i =>
        {
            var (sin, cos) = MathF.SinCos(middle + (span * ((i / 16f) - 0.5f)));
            return new Vector2(sin, cos) * radius;
        })];
}

/// <summary>Ideas with those who walk, for both games.</summary>
/// <param name="post">Something round.</param>
/// <param name="cube">As wide as that.</param>
/// <param name="block">1 wide, and 0.4 deep.</param>
/// <param name="vehicle">Takes along whatever stands on its way.</param>
/// <param name="brook">No wall holds there. It goes from one edge to the other.</param>
internal sealed class WalkerIdeas(string walker, string post, string cube, string block, string vehicle, string brook)
{
    /// <summary>The wall leans on two things.</summary>
    public void Gap(Stage stage, Random chance, int strength)
    {
        var (half, left, right) = (Between(chance, 0.5f, 0.75f), Between(chance, 0.15f, 0.55f), Between(chance, 0.15f, 0.55f));
        stage.Thought = left > right + 0.15f || right > left + 0.15f ? "A wall that stands askew" : "A wall from one to the other";
        stage.AddPost(post, -half, left);
        stage.AddPost(post, half, right);
        stage.AddRow(walker, strength, Between(chance, -0.2f, 0.2f), 2);
        AddBrook(stage, chance);
        stage.Draw(new(-half - 0.32f, left + 0.26f), new(-half, left + 0.27f), new(half, right + 0.27f), new(half + 0.32f, right + 0.26f));
    }

    /// <summary>They are there already, and leave little room for a wall.</summary>
    public void Close(Stage stage, Random chance, int strength)
    {
        var (half, left, right) = (Between(chance, 0.5f, 0.62f), Between(chance, 0.05f, 0.3f), Between(chance, 0.05f, 0.3f));
        stage.Thought = "They are close: the wall has to fit between";
        stage.AddPost(post, -half, left);
        stage.AddPost(cube, half, right);
        stage.AddRow(walker, Math.Min(strength, 4), Between(chance, -0.15f, 0.15f), Between(chance, 0.92f, 1.02f), 0.28f);
        stage.AddRow(walker, Math.Max(0, strength - 4) + 1, 0, 1.35f, 0.28f);
        stage.Draw(new(-half - 0.32f, left + 0.24f), new(-half, left + 0.27f), new(half, right + 0.27f), new(half + 0.32f, right + 0.24f));
    }

    /// <summary>There is only one thing to hang it on, and that is far out.</summary>
    public void Hook(Stage stage, Random chance, int strength)
    {
        var ahead = Between(chance, 1.05f, 1.25f);
        stage.Thought = "Hang the wall on the only thing there";
        stage.AddPost(post, 0, ahead, 0.24f);
        stage.AddRow(walker, Math.Min(strength, 5), 0, 2.2f, 0.27f);
        stage.Draw(new(-0.75f, ahead - 0.12f), new(-0.5f, ahead + 0.28f), new(0, ahead + 0.37f), new(0.5f, ahead + 0.28f), new(0.75f, ahead - 0.12f));
    }

    /// <summary>They are fenced in where they wait.</summary>
    public void Tied(Stage stage, Random chance, int strength)
    {
        var ahead = Between(chance, 1.65f, 2.05f);
        stage.Thought = "Don't guard him: tie them up";
        stage.AddPost(post, 0, ahead, 0.2f);
        stage.AddRow(walker, Math.Clamp(strength - 2, 2, 3), 0, ahead - 0.4f, strength > 4 ? 0.28f : 0.4f);
        stage.Draw(
            new(0, ahead - 0.72f), new(0.5f, ahead - 0.62f), new(0.6f, ahead - 0.1f), new(0.4f, ahead + 0.35f), new(0, ahead + 0.45f),
            new(-0.4f, ahead + 0.35f), new(-0.6f, ahead - 0.1f), new(-0.5f, ahead - 0.62f), new(-0.05f, ahead - 0.72f));
    }

    /// <summary>One line closes both doors.</summary>
    public void Doors(Stage stage, Random chance, int strength)
    {
        var ahead = Between(chance, 0.56f, 0.66f);
        stage.Thought = "Two doors, and one line around the corner";
        stage.AddThing(block, 0, ahead);
        stage.AddThing(block, 0, -ahead);
        var aside = Between(chance, 0.9f, 1.1f);
        for (var i = 0; i < strength; i++)
            stage.AddMonster(walker, (i % 2 == 0 ? -1 : 1) * (aside + (i / 4 * 0.25f)), i / 2 % 2 == 0 ? 0.15f : -0.15f);
        stage.Draw(new(-0.7f, ahead + 0.15f), new(-0.7f, -ahead - 0.2f), new(-0.6f, -ahead - 0.4f), new(0.6f, -ahead - 0.4f), new(0.7f, -ahead - 0.2f), new(0.7f, ahead + 0.15f));
    }

    /// <summary>All around him.</summary>
    public void Ring(Stage stage, Random chance, int strength)
    {
        var (aside, ahead) = (Between(chance, 0.45f, 0.55f), Between(chance, 0.42f, 0.52f));
        stage.Thought = "From three sides: a ring with something to hold it";
        stage.AddPost(post, -aside, ahead);
        stage.AddPost(post, aside, ahead);
        stage.AddPost(cube, 0, -0.6f);
        stage.AddRow(walker, Math.Max(2, strength - 4), 0, 2);
        for (var i = 0; i < 4; i++)
            stage.AddMonster(walker, i % 2 == 0 ? -1.15f : 1.15f, -0.3f - (i / 2 * 0.3f));
        stage.Draw(
            new(0, 0.82f), new(0.6f, 0.82f), new(0.85f, 0.5f), new(0.75f, -0.2f), new(0.5f, -0.85f), new(0, -0.92f),
            new(-0.5f, -0.85f), new(-0.75f, -0.2f), new(-0.85f, 0.5f), new(-0.6f, 0.82f), new(-0.05f, 0.82f));
    }

    /// <summary>A second wall, once the first ones are held.</summary>
    public void Waves(Stage stage, Random chance, int strength)
    {
        stage.Thought = "Two walls, the second one while they run";
        var aside = Between(chance, 0.82f, 0.92f);
        stage.AddThing(block, -aside, 0, 1.15f);
        stage.AddThing(block, aside, 0, 1.15f);
        stage.AddRow(walker, Math.Min(strength, 3), 0, 1.9f);
        stage.AddRow(walker, 2, 0, -2.2f);
        stage.Draw(new(-0.65f, 0.35f), new(0, 0.36f), new(0.65f, 0.35f));
        stage.DrawThen(new(-0.65f, -0.35f), new(0, -0.36f), new(0.65f, -0.35f));
    }

    /// <summary>Something bars the straight way, so that they come from the sides.</summary>
    public void Fork(Stage stage, Random chance, int strength)
    {
        var ahead = Between(chance, -0.1f, 0.1f);
        stage.Thought = "The straight way is barred";
        stage.AddThing(block, 0, 1.2f, 1, 90);
        stage.AddPost(post, -0.6f, ahead);
        stage.AddPost(post, 0.6f, ahead);
        for (var i = 0; i < strength; i++)
            stage.AddMonster(walker, (i % 2 == 0 ? -1 : 1) * (1.2f - (i / 2 * 0.15f)), 0.9f + (i / 2 * 0.25f));
        Arch(stage, ahead);
    }

    /// <summary>Vehicles on both sides: what is drawn all around him is taken along twice.</summary>
    public void Traffic(Stage stage, Random chance, int strength)
    {
        var (ahead, side) = (Between(chance, 0.02f, 0.12f), chance.Next(2) == 0 ? -1 : 1);
        stage.Straighten();
        stage.Thought = "Traffic on both sides: only a short wall is in nobody's way";
        stage.AddPost(post, -0.55f, ahead);
        stage.AddPost(post, 0.55f, ahead);
        Drive(stage, side, Between(chance, 1.2f, 1.4f), 0.9f);
        Drive(stage, -side, Between(chance, 1.1f, 1.25f), -0.75f);
        stage.AddRow(walker, strength, 0, 2.2f, 0.28f);
        stage.Draw(new(-0.8f, ahead + 0.25f), new(-0.55f, ahead + 0.27f), new(0.55f, ahead + 0.27f), new(0.8f, ahead + 0.25f));
    }

    /// <summary>What nobody can draw across lies behind him, so that no wall goes around him.</summary>
    public void Bank(Stage stage, Random chance, int strength)
    {
        var (half, low) = (Between(chance, 0.85f, 1.05f), chance.Next(2) == 0 ? -1 : 1);
        var (near, far) = (Between(chance, -0.1f, 0.1f), Between(chance, 0.5f, 0.7f));
        stage.Straighten();
        stage.Thought = "He sits on the bank: no wall goes all around him";
        stage.AddThing(brook, 0, -0.5f);
        stage.AddPost(post, low * half, near);
        stage.AddPost(cube, -low * half * 0.6f, far);
        stage.AddRow(walker, strength, -low * 0.2f, 2.1f, 0.28f);
        stage.Draw(new(-low * (half + 0.15f), far + 0.26f), new(-low * half * 0.6f, far + 0.33f), new(low * half, near + 0.3f), new(low * (half + 0.3f), near + 0.2f));
    }

    /// <summary>They march past, and need no wall.</summary>
    public void AddPassers(Stage stage)
    {
        foreach (var side in new[] { -1.3f, 1.3f })
            for (var i = 0; i < 2; i++)
                stage.AddMonster(walker, side, 1.3f + (i * 0.35f), stage.MarchOn);
        stage.AddArrowsPast(1.3f, 1.1f);
        stage.Thought += "; others only march past";
    }

    /// <summary>Often no wall can go all around him.</summary>
    public void AddBrook(Stage stage, Random chance)
    {
        if (chance.Next(4) > 0)
            stage.AddThing(brook, 0, -0.5f);
    }

    /// <summary>Its track shows where.</summary>
    public void Drive(Stage stage, int side, float aside, float ahead)
    {
        stage.AddThing("track", 0, ahead);
        stage.AddThing(vehicle, side * aside, ahead, 1, side < 0 ? 0 : 180, $", \"WallMove\": {{ \"Type\": \"{stage.Along(-side, 0)}\" }}");
    }

    private static void Arch(Stage stage, float ahead) =>
        stage.Draw(new(-0.95f, ahead + 0.05f), new(-0.72f, ahead + 0.32f), new(0, ahead + 0.47f), new(0.72f, ahead + 0.32f), new(0.95f, ahead + 0.05f));

    private static float Between(Random chance, float least, float most) => least + (chance.NextSingle() * (most - least));
}
