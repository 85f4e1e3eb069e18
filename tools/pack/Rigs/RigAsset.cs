using System.Text.Json.Nodes;

namespace Pack.Rigs;

/// <summary>Turns a rig into a template and its clips, once for each of its colourings.</summary>
internal static class RigAsset
{
    public static void Convert(Job job)
    {
        var rig = job.ReadJson<Rig>(job.Source);
        foreach (var part in rig.Parts)
            rig.PathOf(part); // complains if it hangs on nothing
        var path = Path.ChangeExtension(job.Source, null);
        Write(job, rig, path, []);
        foreach (var (name, changes) in rig.Colours)
            if (changes.Count > 0)
                Write(job, rig, $"{path}-{name}", changes);
    }

    private static void Write(Job job, Rig rig, string path, Dictionary<string, string> changes)
    {
        var pictures = new RigPictures(job, path, changes);
        var clips = new RigClips(rig, pictures);
        foreach (var (name, clip) in rig.Clips)
            job.Write($"{path}/{name}.clip", clips.Convert(name, clip));
        foreach (var (name, worn) in rig.Gear)
            job.Write($"{path}/wear-{name}.clip", clips.ConvertGear(worn));

        job.Write(path + ".template", new JsonObject
        {
            ["name"] = Path.GetFileName(path),
            ["SortingGroup"] = new JsonObject(),
            ["Animation"] = new JsonObject { ["Clips"] = new JsonArray([.. rig.Clips.Keys.Select(name => $"{path}/{name}.clip")]) },
            ["children"] = ChildrenOf(null, rig, pictures),
        });
        pictures.Write();
    }

    private static JsonArray ChildrenOf(string? parent, Rig rig, RigPictures pictures) =>
        new([.. rig.Parts.Where(part => part.In == parent).Select(part => ObjectFor(part, rig, pictures))]);

    private static JsonObject ObjectFor(RigPart part, Rig rig, RigPictures pictures)
    {
        var made = new JsonObject
        {
            ["name"] = part.Name,
            ["Transform"] = new JsonObject
            {
                ["LocalPosition"] = new JsonArray(part.At[0] / RigPictures.UnitsInWorldUnit, part.At[1] / RigPictures.UnitsInWorldUnit, 0),
                ["LocalRotation"] = new JsonArray(0, 0, part.Turn),
                ["LocalScale"] = new JsonArray(part.Size[0], part.Size[1], 1),
            },
        };
        if (ShowsPictures(part, rig))
            made["SpriteRenderer"] = new JsonObject
            {
                ["Sprite"] = pictures.SpriteOf(part.Picture),
                ["Color"] = part.Tint,
                ["SortingOrder"] = Array.IndexOf(rig.Parts, part),
            };
        made["children"] = ChildrenOf(part.Name, rig, pictures);
        return made;
    }

    /// <summary>Whether it has a picture, at least in a clip or with some gear.</summary>
    private static bool ShowsPictures(RigPart part, Rig rig) =>
        part.Picture != null
        || rig.Gear.Values.Any(worn => worn.ContainsKey(part.Name))
        || rig.Clips.Values.Any(clip => clip.Parts.TryGetValue(part.Name, out var moves) && moves.Picture != null);
}
