using System.Text.Json.Nodes;

namespace Pack.Solids;

/// <summary>Turns a solid into a template, with an object and a mesh for each part.</summary>
internal static class SolidAsset
{
    private const string Material = "common/solids/toy.material";

    public static void Convert(Job job)
    {
        var path = Path.ChangeExtension(job.Source, null);
        var solid = new SolidBuilder(job).Build();
        job.Write(path + ".template", ObjectFor(job, solid, path));
    }

    private static JsonObject ObjectFor(Job job, Part part, string path)
    {
        var made = new JsonObject { ["name"] = part.Name };
        if (part.Pivot != default)
            made["Transform"] = new JsonObject { ["LocalPosition"] = new JsonArray(part.Pivot.X, part.Pivot.Y, part.Pivot.Z) };
        if (part.Mesh.Positions.Count > 0)
        {
            job.Write(path + ".mesh", part.Mesh.ToFile());
            made["MeshRenderer"] = new JsonObject { ["Mesh"] = path + ".mesh", ["Materials"] = new JsonArray(Material) };
        }

        if (part.Parts.Count > 0)
            made["children"] = new JsonArray([.. part.Parts.Select(child => ObjectFor(job, child, $"{path}/{child.Name}"))]);
        return made;
    }
}
