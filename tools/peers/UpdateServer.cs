using System.Text;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Peers;

/// <summary>Has a resource server offer updates: the folder with which a client is installed has all of them, at other places.</summary>
public static partial class UpdateServer
{
    /// <param name="folder">That of a client which was made later.</param>
    /// <param name="mirrors">The addresses of others that offer the same.</param>
    public static void OfferUpdates(this ResourceServer server, string folder, params string[] mirrors) => server.Other = path =>
    {
        if (BundlePath().Match(path) is { Success: true } bundle)
            return Read(bundle.Groups[1].Value, bundle.Groups[2].Value);
        return path.Split('/') is [var platform, "update.json"] && Read(platform, "update.json") is { } text ? Address(text, server.Address, platform, mirrors) : null;

        byte[]? Read(string platform, string name)
        {
            var root = Path.GetFullPath(Path.Combine(folder, "AssetBundles", platform)) + Path.DirectorySeparatorChar;
            var file = Path.GetFullPath(root + name);
            return file.StartsWith(root, StringComparison.Ordinal) && File.Exists(file) ? File.ReadAllBytes(file) : null;
        }
    };

    /// <summary>Puts this server in the place of the one that the packer has written down.</summary>
    private static byte[] Address(byte[] text, string server, string platform, string[] mirrors)
    {
        var information = JsonNode.Parse(text)!.AsObject();
        foreach (var key in new[] { "update_url", "files_url", "resource_url" })
            information[key] = server + new Uri($"{information[key]}".Replace("$", "%24")).AbsolutePath.TrimStart('/').Replace("%24", "$");
        information["update_urls"] = new JsonArray([.. mirrors.Prepend(server).Select(mirror => JsonValue.Create($"{mirror}{platform}/update.json"))]);
        return Encoding.UTF8.GetBytes(information.ToJsonString());
    }

    [GeneratedRegex(@"^([^/]+)/resource/[^/]+/(.+)$")]
    private static partial Regex BundlePath();
}
