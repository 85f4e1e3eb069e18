using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Engine;
using War.Base;

namespace Pack.Bundles;

/// <summary>The archive with a newer client, as players get it.</summary>
internal static class NewClient
{
    /// <summary>Signs an archive, and notes the MD5 of each of its parts where clients look for it.</summary>
    public static void Announce(string archive, JsonObject information, ECDsa key)
    {
        SafeFile.Write(archive + PackageProof.Ending, PackageProof.Make(archive, DateTime.UtcNow + Package.SignatureLife, key));
        var sums = new JsonObject();
        var part = new byte[PackageProof.PartLength];
        using var file = File.OpenRead(archive);
        for (int length; (length = file.ReadAtLeast(part, part.Length, throwOnEndOfStream: false)) > 0;)
            sums[$"-{sums.Count:D4}"] = Convert.ToHexStringLower(MD5.HashData(part.AsSpan(0, length)));
        information["md5"] = sums;
    }
}
