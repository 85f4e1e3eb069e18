using System.Security.Cryptography;
using System.Text.Json;
using Engine;

namespace War.Base;

/// <summary>
/// What servers say of newer clients: it can keep the game from starting, and send the player to a page. A build that knows the
/// developers believes only what they have signed. The packer signs.
/// </summary>
internal static class PackageNews
{
    public const string Signature = "package_sig";

    private static readonly string[] keys = ["downdload_url", "downdload_url_china", "skip_install_version", "must_reinstall_versions", "reinstall_versions"];

    public static string Sign(Dictionary<string, object?> information, ECDsa key) => Convert.ToBase64String(ListProof.Sign(TextOf(information), key));

    /// <summary>Leaves out what the developers haven't signed.</summary>
    /// <param name="server">For the log.</param>
    public static void RemoveForeign(Dictionary<string, object?> information, string server)
    {
        if (!ListProof.IsWanted || !keys.Any(information.ContainsKey) || ListProof.AreDevelopers(TextOf(information), information.TextOf(Signature)))
            return;

        Log.Warning($"What {server} says of newer clients is refused: the developers haven't signed it.");
        foreach (var key in keys)
            information.Remove(key);
    }

    private static byte[] TextOf(Dictionary<string, object?> information) =>
        JsonSerializer.SerializeToUtf8Bytes(keys.Select(key => information.TextsOf(key) is { Length: > 0 } several ? several : [information.TextOf(key)]));
}
