using System.Security.Cryptography;
using System.Text.Json.Nodes;

namespace Pack.Solids;

/// <summary>Turns a solid into a template, with an object for each part. Parts that look the same share a mesh.</summary>
internal sealed class SolidAsset
{
    // The engine's usual material is right for all but glass.
    private static readonly string[] withGlass = ["common/solids/toy.material", "common/solids/glass.material"];

    private readonly Job job;
    private readonly Dictionary<string, string> meshes = []; // paths by what they hold

    private SolidAsset(Job job) => this.job = job;

    public static void Convert(Job job)
    {
        var path = Path.ChangeExtension(job.Source, null);
        var builder = new SolidBuilder(job);
        var solid = builder.Build();
        var coarser = Array.ConvertAll(Fineness.Coarser, fineness => new SolidBuilder(job) { Fineness = fineness }.Build());
        var made = new SolidAsset(job).ObjectFor(solid, coarser, path);
        if (builder.Clips is { Length: > 0 } clips)
            made["Animation"] = new JsonObject { ["Clips"] = new JsonArray([.. clips]) };
        job.Write(path + ".template", made);
    }

    private JsonObject ObjectFor(Part part, Part[] coarser, string path)
    {
        var made = new JsonObject { ["name"] = part.Name };
        var place = new JsonObject();
        if (part.Pivot != default)
            place["LocalPosition"] = new JsonArray(part.Pivot.X, part.Pivot.Y, part.Pivot.Z);
        if (!part.Turn.IsIdentity)
            place["LocalRotation"] = new JsonArray(part.Turn.X, part.Turn.Y, part.Turn.Z, part.Turn.W);
        if (place.Count > 0)
            made["Transform"] = place;
        if (part.Mesh.Positions.Count > 0)
            made["MeshRenderer"] = RendererFor(part.Mesh, coarser, path);
        if (part.Parts.Count > 0)
            made["children"] = new JsonArray([.. part.Parts.Select((child, i) => ObjectFor(child, Array.ConvertAll(coarser, other => other.Parts[i]), $"{path}/{child.Name}"))]);
        return made;
    }

    private JsonObject RendererFor(Mesh mesh, Part[] coarser, string path)
    {
        var renderer = new JsonObject { ["Mesh"] = Write(mesh.ToFile(Fineness.Coarser.Zip(coarser, static (fineness, part) => (fineness.Tolerance, part.Mesh))), path + ".mesh") };
        if (mesh.Glass.Count > 0)
            renderer["Materials"] = new JsonArray([.. withGlass]);
        return renderer;
    }

    private string Write(byte[] mesh, string path)
    {
        var content = System.Convert.ToHexString(SHA256.HashData(mesh));
        if (meshes.TryGetValue(content, out var known))
            return known;

        job.Write(path, mesh);
        return meshes[content] = path;
    }
}
