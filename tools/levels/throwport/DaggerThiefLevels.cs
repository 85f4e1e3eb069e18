using System.Globalization;
using System.Text;
using Engine;
using MiniGames.Tests;
using MiniGames.Tests.ThrowPort;
using ThrowPort;

namespace Levels;

/// <summary>
/// Hangs islands, foes and traps of Dagger Thief into the sky by chance, after what a level is to be about, and keeps those levels that the
/// test player wins without many detours. Takes the numbers of the levels to be made anew, else all.
/// </summary>
internal sealed class DaggerThiefLevels : LevelMaker
{
    private const string Folder = "content/casualgame/throwport/template/level/";
    private const string Things = "casualgame/throwport/template/things/";
    private const int First = 11;
    private const int Last = 48;
    private const int LevelsOfPlace = 3;
    private const float ThrowsForEach = 3;
    private const int FirstForm = 27; // by then, all foes and traps are known
    private const int LongBosses = 25; // from there on, they take five hits

    private static readonly Place[] places =
    [
        new("night", "#d8d0f6", "", "tower", "pine"), new("meadow", "#dff1fb", """ "grass": "#7fd069" """, "house", "tree"), new("desert", "#fbe6d2", """ "rock": "#FF8A3C" """, "house", "tree"),
        new("space", "#5b5a9c", """ "grass": "#8FA0E8", "rock": "#5e6690" """, "tower", "pine"), new("snow", "#e6eefb", """ "grass": "#FFF8EA" """, "pine", "pine"), new("beach", "#dcf4f6", """ "grass": "#FFE3A0" """, "tower", "tree"),
    ];

    /// <summary>What is new, level by level; bosses come each fifth level.</summary>
    private static readonly (int From, string Foe)[] foes =
    [
        (0, "unarmed unarmed"), (0, "knife knife"), (0, "sword sword"), (0, "shielder shielder"), (0, "knife boomerang"), (11, "unarmedfight unarmed"), (12, "sword sword2"), (14, "knife knife2"),
        (16, "sword sword3"), (18, "rocket rocket"), (21, "sword sword4"), (26, "sword sword5"),
    ];

    private static readonly (int From, string Trap)[] traps = [(13, "rising gear"), (14, "gear"), (16, "bomb"), (17, "crates"), (19, "powder"), (22, "cannon"), (23, "rising gear")];

    /// <summary>On which side the islands hang, one after the other, and whether each is higher than the one before. From <see cref="FirstForm"/> on, levels take turns.</summary>
    private static readonly (int Side, bool Rises)[][] forms =
    [
        [(1, true), (-1, true)], // stairs
        [(1, true), (-1, false)], // face to face
        [(1, true), (1, true), (-1, true), (-1, true)], // one above the other
    ];

    private readonly Random chance = new();

    public override string Game => "throwport";

    public override void Make(string[] arguments)
    {
        var levels = arguments.Length > 0 ? arguments.Select(static number => int.Parse(number, CultureInfo.InvariantCulture)).ToArray() : [.. Enumerable.Range(First, Last - First + 1)];
        var before = levels.Select(static level => File.ReadAllText(FileOf(level))).ToList();
        foreach (var level in levels)
            File.WriteAllText(FileOf(level), level % 5 == 0 ? DrawBoss(level) : Draw(level));

        foreach (var (level, old) in levels.Zip(before))
        {
            using var game = new PlayedLevel(Game, level, isFilmed: false).Load();
            game.Run(0.5f);
            var most = level % 5 == 0 ? int.MaxValue : Scene.FindAll<EnemyBase>().Count * ThrowsForEach; // bosses go where they like
            var thief = new Thief(game);
            thief.Play(60);
            var isGood = game.Won == true && thief.Throws <= most;
            Console.WriteLine($"{level}: {(game.Won == true ? "won" : "not won")} by {thief.Throws} throws{(isGood ? "" : "; stays as it was, so try again")}");
            if (!isGood)
                File.WriteAllText(FileOf(level), old);
        }
    }

    private static string FileOf(int level) => $"{Folder}level{level}.template";

    /// <summary>An island for each foe, with traps in between.</summary>
    private string Draw(int level)
    {
        var things = new StringBuilder();
        var islands = new List<(float X, float Y, float Width)>();
        var known = foes.Where(foe => foe.From <= level).Select(static foe => foe.Foe).ToList();
        var newest = foes.LastOrDefault(foe => foe.From <= level && foe.From >= level - 1).Foe;
        var count = 3 + Math.Min((level - First) / 9, 3);
        var form = forms[level < FirstForm ? 0 : level % forms.Length];
        var turned = chance.Next(2) == 0 ? -1 : 1;
        var height = 0f;
        var isShielded = new bool[count];
        for (var i = 0; i < count; i++)
        {
            var (side, rises) = form[i % form.Length];
            height += rises ? Between(3.6f, 5) : 0;
            var x = turned * side * Between(rises ? 1.9f : 2.3f, 2.7f);
            islands.Add((x, height, 1));
            var foe = (newest != null && i < 2 ? newest : known[chance.Next(level < 20 ? 0 : 1, known.Count)]).Split(' ');
            isShielded[i] = foe[0] == "shielder";
            var walks = isShielded[i] && level > 20 ? ", \"canMove\": true" : "";
            things.Append($$"""        { "template": "{{Things}}foe.template", "name": "Foe{{i}}", "Transform": { "LocalPosition": [{{Text(x)}}, {{Text(height)}}, 0] }, "EnemyBase": { "enemyType": "{{foe[0]}}", "enemyWeaponType": "{{foe[1]}}"{{walks}}{{(x > 0 ? ", \"looksLeft\": true" : "")}} } },{{'\n'}}""");
        }

        var possible = traps.Where(trap => trap.From <= level).Select(static trap => trap.Trap).ToList();
        for (var i = 0; i < count - 1 && i < 1 + ((level - First) / 12) && possible.Count > 0; i++)
            if (islands[i + 1].Y > islands[i].Y)
            {
                var trap = i == 0 && traps.Any(trap => trap.From == level) ? traps.Last(trap => trap.From == level).Trap : possible[chance.Next(possible.Count)];
                things.Append(DrawTrap(trap == "cannon" && isShielded[i] ? "gear" : trap, islands, i)); // nobody could be hit behind both
            }

        return Frame(level, height + 7, islands, things.ToString());
    }

    private string DrawTrap(string kind, List<(float X, float Y, float Width)> islands, int floor)
    {
        var (x, low, _) = islands[floor];
        var middle = (low + islands[floor + 1].Y) / 2;
        switch (kind)
        {
            case "gear":
                return Thing("gear", -1.3f, middle, """, "Gear": { "moveLength": 2.6, "internalTime": 2 }""");
            case "rising gear":
                return Thing("gear", islands.Count(island => island.Y == low) > 1 ? 0 : -0.35f * x, low - 0.6f, """, "Gear": { "isUpDown": true, "moveLength": 3.2, "internalTime": 1.8 }""");
            case "bomb":
                return Thing("bomb", -1.6f, middle, """, "Bomb": { "canMove": true, "moveLength": 1.6, "internalTime": 2.2 }""");
            case "crates":
                return Thing("crates", x - (MathF.Sign(x) * 1.1f), low, "");
            case "powder":
                islands.Add((-0.2f * x, middle, 0.4f));
                return Thing("powder", -0.2f * x, middle, "");
            default: // at the edge of an island, so that it can fire downwards; its foe stands behind it
                return Thing("cannon", x - MathF.Sign(x), low, $$""", "Paotai": { "connectedEnemy": "/Foe{{floor}}" }""", x < 0 ? 90 : -90);
        }
    }

    /// <summary>A place for each of his lives.</summary>
    private string DrawBoss(int level)
    {
        var (lives, kind) = (level < LongBosses ? 3 : 5, (level / 5) switch { 3 => 0, var five => five - 2 });
        var islands = new List<(float X, float Y, float Width)>();
        var side = chance.Next(2) == 0 ? -1 : 1;
        var height = 1.2f;
        for (var i = 0; i < lives; i++, side = -side)
            islands.Add((side * Between(2, 2.4f), height += Between(4, 5), 1.33f));
        var where = string.Join(", ", islands.Select(static island => $"[{Text(island.X)}, {Text(island.Y)}, 0]"));
        var traps = "";
        for (var i = 1; i <= (level - LongBosses + 10) / 10; i++) // one more each second time
            traps += DrawTrap("rising gear", islands, i); // what goes across would touch him
        return Frame(level, height + 7, islands, traps + $$"""        { "template": "{{Things}}boss.template", "Transform": { "LocalPosition": {{where[..(where.IndexOf(']') + 1)]}} }, "EnemyBossStateMachine": { "healtlh": {{lives}} }, "EnemyBossBase": { "bossTpye": {{kind}}, "allPosArray": [{{where}}] } },{{'\n'}}""");
    }

    private static string Frame(int level, float top, List<(float X, float Y, float Width)> islands, string things)
    {
        var place = places[(level - First) / LevelsOfPlace % places.Length];
        var dyed = place.Dyes == "" ? "" : $", \"Dyed\": {{ \"Colors\": {{{place.Dyes}}} }}";
        var text = new StringBuilder($$"""
            {
                "namespace": "ThrowPort",
                "name": "Level",
                "Scenery": { "Settings": { "AmbientMode": "Flat", "AmbientColor": "#b3b3b3", "Fog": true, "FogColor": "{{place.Fog}}", "FogStart": 18, "FogEnd": 44 } },
                "children": [
                    { "name": "Room", "layer": "L18", "Transform": { "LocalPosition": [0, {{Text((top - 0.4f) / 2)}}, 0] }, "BoxCollider3D": { "IsTrigger": true, "Size": [7.8, {{Text(top - 2.4f)}}, 1] }, "ColliderTag": { "Sky": "/Sky" } },
                    { "name": "Sky", "Transform": { "LocalPosition": [0, 0, 76], "LocalScale": [6.4, 6.4, 1] }, "SpriteRenderer": { "Sprite": "common/grounds/{{place.Sky}}-back.sprite", "SortingOrder": -10 } },
                    { "name": "Clouds", "Clouds": { "Cloud": "casualgame/throwport/art/cloud.sprite", "Left": -3.9, "Right": 3.9, "Bottom": -1.6, "Top": {{Text(top)}} } },


            """);
        for (var (y, i) = (1.5f, 0); y < top; y += 4.1f, i++)
            text.Append($$"""        { "template": "casualgame/throwport/art/island.template", "Transform": { "LocalPosition": [{{Text(i % 2 == 0 ? -4 : 4)}}, {{Text(y)}}, {{16 + (i % 3 * 2)}}], "LocalScale": [1.3, 1.3, 1.3] }{{dyed}}, "children": [{ "template": "common/solids/{{(i % 3 == 0 ? place.Far : place.Near)}}.template", "Transform": { "LocalRotation": [0, 180, 0] } }] },{{'\n'}}""");
        text.Append('\n');
        foreach (var (x, y, width) in islands.Prepend((0, 0, 1)))
            text.Append($$"""        { "template": "{{Things}}island.template", "Transform": { "LocalPosition": [{{Text(x)}}, {{Text(y)}}, 0], "LocalScale": [{{Text(width)}}, 1, 1] }{{dyed}} },{{'\n'}}""");
        text.Append($$"""        { "template": "common/solids/{{place.Near}}.template", "Transform": { "LocalPosition": [1, 0, 0.5], "LocalScale": [0.8, 0.8, 0.8] } },{{'\n'}}{{'\n'}}""");
        return text.Append(things).Append("    ],\n}\n").ToString();
    }

    private static string Thing(string name, float x, float y, string more, int turn = 0) =>
        $$"""        { "template": "{{Things}}{{name}}.template", "Transform": { "LocalPosition": [{{Text(x)}}, {{Text(y)}}, 0]{{(turn == 0 ? "" : $", \"LocalRotation\": [0, {turn}, 0]")}} }{{more}} },{{'\n'}}""";

    private static string Text(float number) => MathF.Round(number, 1).ToString(CultureInfo.InvariantCulture);

    private float Between(float least, float most) => least + (chance.NextSingle() * (most - least));

    private sealed record Place(string Sky, string Fog, string Dyes, string Far, string Near);
}
