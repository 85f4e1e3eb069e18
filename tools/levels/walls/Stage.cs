using System.Globalization;
using System.Numerics;
using System.Text;

namespace Levels;

/// <summary>
/// A level in which walls guard somebody, while it is thought up: who is guarded stands at (0, 0), and danger comes from ahead,
/// where v points. In the end all of it is turned about him.
/// </summary>
internal sealed class Stage(string folder, float turn)
{
    private float turn = turn;
    private readonly List<string> things = [];
    private readonly List<string> monsters = [];
    private readonly List<Vector2> way = [];
    private readonly List<Vector2> taken = [];
    private readonly List<Vector2> posts = [];

    public string Thought { get; set; } = "";

    /// <summary>The wall that holds, and the one that is drawn a second later.</summary>
    public List<Vector2> Wall { get; } = [];

    public List<Vector2> Then { get; } = [];

    /// <summary>Whence most of them come.</summary>
    public Vector2 Danger => Turn(Vector2.UnitY);

    /// <summary>How far ahead somebody can start, and be seen.</summary>
    public float Far => MathF.Abs(Danger.X) > 0.8f ? 1.3f : 2;

    /// <summary>Whether they don't come straight on.</summary>
    public bool IsWinding => way.Count > 0;

    /// <summary>Whether something drives there.</summary>
    public bool HasTrack => things.Exists(static thing => thing.Contains("/track.", StringComparison.Ordinal));

    /// <summary>Whether everything is in the picture, and no post just behind him.</summary>
    public bool IsSeen =>
        taken.Concat(Wall).Concat(Then).All(static place => MathF.Abs(place.X) < 1.45f + (place.Y * 0.08f) && MathF.Abs(place.Y) < 2.4f)
        && !posts.Exists(static place => MathF.Abs(place.X) < 0.25f && place.Y is > 0.15f and < 0.55f);

    public required string Place { get; init; }

    /// <summary>A word before the level.</summary>
    public string? Guide { get; init; }

    /// <summary>Whether nothing lies, and no wall ends, so near to a line from edge to edge.</summary>
    public bool IsFreeAcross(float ahead, float room) => taken.Concat(Wall).Concat(Then).All(place => MathF.Abs(Vector2.Dot(place, Danger) - ahead) > room);

    /// <summary>For monsters that keep their direction until they are near.</summary>
    public string MarchOn => $"\"gostraight\": true, \"GoDir\": \"{Along(0, -1)}\"";

    /// <summary>For those who know only four ways.</summary>
    public void Straighten() => turn = MathF.Round(turn / 90) * 90;

    /// <summary>The monsters' way, before its end.</summary>
    public void GoBy(params ReadOnlySpan<Vector2> places)
    {
        foreach (var place in places)
            way.Add(Turn(place));
    }

    public void AddPost(string look, float u, float v, float radius = 0.18f)
    {
        posts.Add(Turn(new Vector2(u, v)));
        AddThing(look, u, v, radius / 0.18f, 0);
    }

    /// <summary>They show who marches.</summary>
    public void AddArrows(float aside, float ahead)
    {
        AddThing("arrow", -aside, ahead, 1, 180);
        AddThing("arrow", aside, ahead, 1, 180);
    }

    /// <summary>They show who marches past him; those behind him keep nothing else from lying there.</summary>
    public void AddArrowsPast(float aside, float ahead)
    {
        AddArrows(aside, ahead);
        PutThing("arrow", Turn(new Vector2(-aside, -0.9f)), 1, 180);
        PutThing("arrow", Turn(new Vector2(aside, -0.9f)), 1, 180);
    }

    /// <summary>Something where a line straight across would go, unless the wall needs the place, or something drives there.</summary>
    public void AddStray(string look, Random chance)
    {
        const float room = 0.32f;
        if (HasTrack)
            return;

        for (var i = 0; i < 20; i++)
        {
            var (u, v) = ((chance.NextSingle() * 1.2f) - 0.6f, 0.66f + (chance.NextSingle() * 0.28f));
            var place = Turn(new Vector2(u, v));
            if (taken.Exists(other => Vector2.Distance(place, other) < room)
                || new[] { Wall, Then }.Any(wall => wall.Zip(wall.Skip(1)).Any(piece => Distance(place, piece.First, piece.Second) < room)))
                continue;

            AddPost(look, u, v);
            return;
        }
    }

    public void AddThing(string look, float u, float v, float size = 1, float angle = 0, string more = "")
    {
        var at = Turn(new Vector2(u, v));
        taken.Add(at);
        PutThing(look, at, size, angle, more);
    }

    public void AddMonster(string kind, float u, float v, string move = "")
    {
        var at = Turn(new Vector2(u, v));
        taken.Add(at);
        monsters.Add($"{{ \"template\": \"casualgame/{folder}/template/{kind}.template\", \"Transform\": {{ \"LocalPosition\": {Tell(at, 0.14f)} }}{(move.Length > 0 ? $", \"MonsterMove\": {{ {move} }}" : "")} }}");
    }

    /// <summary>Monsters side by side.</summary>
    public void AddRow(string kind, int count, float u, float v, float step = 0.3f, string move = "")
    {
        for (var i = 0; i < count; i++)
            AddMonster(kind, u + ((i - ((count - 1) / 2f)) * step), v, move);
    }

    public void Draw(params ReadOnlySpan<Vector2> wall)
    {
        foreach (var point in wall)
            Wall.Add(Vector2.Round(Turn(point) * 100) / 100); // as it will be written
    }

    public void DrawThen(params ReadOnlySpan<Vector2> wall)
    {
        foreach (var point in wall)
            Then.Add(Vector2.Round(Turn(point) * 100) / 100);
    }

    /// <summary>Which of the four ways a direction is, once the stage is turned.</summary>
    public string Along(float u, float v)
    {
        var way = Turn(new Vector2(u, v));
        return MathF.Abs(way.X) > MathF.Abs(way.Y) ? way.X > 0 ? "Right" : "Left" : way.Y > 0 ? "Up" : "Down";
    }

    public string Write(string lines)
    {
        var text = new StringBuilder();
        text.AppendLine(CultureInfo.InvariantCulture, $"// {Thought}.");
        text.AppendLine("{");
        text.AppendLine("    \"namespace\": \"DrawProtect\",");
        text.AppendLine(CultureInfo.InvariantCulture, $"    \"template\": \"casualgame/{folder}/template/stage.template\",");
        text.AppendLine("    \"children\": [");
        foreach (var part in new[] { Place, Guide })
            if (part != null)
                text.AppendLine(CultureInfo.InvariantCulture, $"        {{ \"template\": \"casualgame/{folder}/template/{part}.template\" }},");
        var places = way.Append(Vector2.Zero).Select(static place => $"{{ \"Transform\": {{ \"LocalPosition\": {Tell(place, 0)} }} }}");
        text.AppendLine(CultureInfo.InvariantCulture, $"        {{ \"name\": \"Way\", \"GetPath\": {{}}, \"children\": [{string.Join(", ", places)}] }},");
        text.AppendLine("        { \"name\": \"End\", \"playerpos\": {}, \"children\": [{ \"name\": \"Marker\" }] },");
        foreach (var thing in things)
            text.AppendLine(CultureInfo.InvariantCulture, $"        {thing},");
        text.AppendLine("    ],");
        text.AppendLine("    \"changes\": {");
        text.AppendLine(CultureInfo.InvariantCulture, $"        \"Lines\": {{ \"Transform\": {{ \"LocalPosition\": {lines} }} }},");
        text.AppendLine("        \"Monster\": { \"children\": [");
        foreach (var monster in monsters)
            text.AppendLine(CultureInfo.InvariantCulture, $"            {monster},");
        text.AppendLine("        ] },");
        var hints = new[] { ("Wall", Wall), ("Then", Then) }.Where(static hint => hint.Item2.Count > 0)
            .Select(static hint => $"{{ \"name\": \"{hint.Item1}\", \"children\": [{string.Join(", ", hint.Item2.Select(static point => $"{{ \"Transform\": {{ \"LocalPosition\": {Tell(point, 0)} }} }}"))}] }}");
        text.AppendLine(CultureInfo.InvariantCulture, $"        \"Hint\": {{ \"children\": [{string.Join(", ", hints)}] }},");
        text.AppendLine("    },");
        text.AppendLine("}");
        return text.ToString();
    }

    private static float Distance(Vector2 place, Vector2 from, Vector2 to)
    {
        var way = to - from;
        var part = way == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(place - from, way) / way.LengthSquared(), 0, 1);
        return Vector2.Distance(place, from + (way * part));
    }

    private static string Tell(Vector2 place, float height) => string.Create(CultureInfo.InvariantCulture, $"[{place.X:0.##}, {height:0.##}, {place.Y:0.##}]");

    private void PutThing(string look, Vector2 at, float size, float angle, string more = "")
    {
        var transform = $"\"LocalPosition\": {Tell(at, 0)}";
        if (MathF.Abs(angle + turn) > 0.5f)
            transform += string.Create(CultureInfo.InvariantCulture, $", \"LocalRotation\": [0, {angle + turn:0}, 0]");
        if (MathF.Abs(size - 1) > 0.01f)
            transform += string.Create(CultureInfo.InvariantCulture, $", \"LocalScale\": [{size:0.##}, {size:0.##}, {size:0.##}]");
        things.Add($"{{ \"template\": \"casualgame/{(look == "arrow" ? "drawprotect" : folder + "/template")}/{look}.template\", \"Transform\": {{ {transform} }}{more} }}");
    }

    private Vector2 Turn(Vector2 place) => Vector2.Transform(place, Matrix3x2.CreateRotation(-turn * MathF.PI / 180));
}
