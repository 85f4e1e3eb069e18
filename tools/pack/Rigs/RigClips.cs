using System.Text.Json.Nodes;

namespace Pack.Rigs;

/// <summary>Writes a rig's clips as the engine plays them: in seconds and world units, with whole paths and values.</summary>
internal sealed class RigClips(Rig rig, RigPictures pictures)
{
    public JsonObject Convert(string name, RigClip clip)
    {
        var curves = new JsonObject();
        foreach (var (partName, moves) in clip.Parts)
        {
            var part = rig.Get(partName);
            var source = moves.Like == null ? moves : clip.Parts.GetValueOrDefault(moves.Like)
                ?? throw new InvalidDataException($"{name}: {partName} is like \"{moves.Like}\", which doesn't move");
            curves[rig.PathOf(part)] = CurvesOf(part, source, new Timing(clip, moves.Late));
        }

        var made = new JsonObject { ["Length"] = clip.Time, ["Loop"] = clip.Loop };
        if (clip.Speed is [var x, var y])
            made["Speed"] = new JsonArray(x / RigPictures.UnitsInWorldUnit, y / RigPictures.UnitsInWorldUnit);
        if (clip.Events.Length > 0)
            made["Events"] = new JsonArray([.. clip.Events.Select(call => EventFor(call, clip))]);
        made["Curves"] = curves;
        return made;
    }

    /// <summary>A clip of one moment, which puts the gear on.</summary>
    public JsonObject ConvertGear(Dictionary<string, string> worn)
    {
        var curves = new JsonObject();
        foreach (var (part, picture) in worn)
            curves[rig.PathOf(rig.Get(part))] = SpriteCurve([new JsonArray(0, pictures.SpriteOf(picture))]);
        return new JsonObject { ["Curves"] = curves };
    }

    /// <summary>"hit" calls OnHit.</summary>
    private static JsonObject EventFor(NameKey call, RigClip clip) => new()
    {
        ["Time"] = call.Time * clip.Time,
        ["Method"] = $"On{char.ToUpperInvariant(call.Name[0])}{call.Name[1..]}",
    };

    private JsonObject CurvesOf(RigPart part, RigMoves moves, Timing timing)
    {
        var transform = new JsonObject();
        if (moves.Turn != null)
            transform["LocalAngles.Z"] = timing.Keys(moves.Turn, turn => [part.Turn + turn[0]]);
        if (moves.Move != null)
            transform["LocalPosition"] = timing.Keys(moves.Move, move =>
                [(part.At[0] + move[0]) / RigPictures.UnitsInWorldUnit, (part.At[1] + move[1]) / RigPictures.UnitsInWorldUnit, 0]);
        if (moves.Size != null)
            transform["LocalScale"] = timing.Keys(moves.Size, size => [part.Size[0] * size[0], part.Size[1] * size[1], 1]);

        var curves = moves.Picture == null ? [] : SpriteCurve(timing.Keys(moves.Picture, part.Picture, pictures));
        if (transform.Count > 0)
            curves["Transform"] = transform;
        return curves;
    }

    private static JsonObject SpriteCurve(JsonArray keys) => new() { ["SpriteRenderer"] = new JsonObject { ["Sprite"] = keys } };

    /// <summary>Turns shares of a clip into seconds.</summary>
    private sealed class Timing(RigClip clip, float late)
    {
        public JsonArray Keys(NumberKey[] keys, Func<float[], float[]> valuesFor) =>
            new([.. keys.OrderBy(key => ShareOf(key.Time)).Select(key => KeyFor(key, valuesFor(key.Values)))]);

        /// <summary>Before the first key, the picture is that of the figure at rest.</summary>
        public JsonArray Keys(NameKey[] keys, string? rest, RigPictures pictures)
        {
            var sorted = keys.OrderBy(key => ShareOf(key.Time)).Select(key => new JsonArray(SecondsOf(key.Time), pictures.SpriteOf(key.Name))).ToList();
            if (keys.Min(key => SecondsOf(key.Time)) > 0)
                sorted.Insert(0, new JsonArray(0, pictures.SpriteOf(rest)));
            return new JsonArray([.. sorted]);
        }

        private JsonArray KeyFor(NumberKey key, float[] values)
        {
            var made = new JsonArray(SecondsOf(key.Time));
            foreach (var value in values)
                made.Add(MathF.Round(value, 4));
            if (key.IsCorner)
                made.Add("corner");
            return made;
        }

        private float SecondsOf(float time) => MathF.Round(ShareOf(time) * clip.Time, 4);

        private float ShareOf(float time) => clip.Loop ? time + late - MathF.Floor(time + late) : time + late;
    }
}
