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
        var solid = new SolidBuilder(job).Build();
        var coarser = Array.ConvertAll(Fineness.Coarser, fineness => new SolidBuilder(job) { Fineness = fineness }.Build());
        job.Write(path + ".template", new SolidAsset(job).ObjectFor(solid, coarser, path));
    }

    private JsonObject ObjectFor(Part part, Part[] coarser, string path)
    {
        var made = new JsonObject { ["name"] = part.Name };
        if (part.Pivot != default)
            made["Transform"] = new JsonObject { ["LocalPosition"] = new JsonArray(part.Pivot.X, part.Pivot.Y, part.Pivot.Z) };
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
