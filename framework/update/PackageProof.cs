using System.Security.Cryptography;
using Engine;

namespace War.Base;

/// <summary>
/// The developers' signature of a newer client, in a file beside the archive that the player gets: a list with this one file. Nobody is
/// shown an archive without it. The packer signs.
/// </summary>
internal static class PackageProof
{
    public const string Ending = ".sig";

    /// <summary>Archives can be fetched in parts of so many bytes.</summary>
    public const int PartLength = 6 << 20;

    /// <summary>Whether a signature is the developers', and for an archive of this name.</summary>
    public static bool IsFor(string name, byte[] file) => ListProof.Read(file) is { } proof && ListProof.FindFault(proof, 0) == null && proof.Bundles.ContainsKey(name);

    /// <summary>Whether a file is the one that the developers have signed.</summary>
    /// <param name="file">Where it lies for now, if not there.</param>
    public static bool IsSigned(string path, string? file = null)
    {
        try
        {
            return File.Exists(file ?? path) && File.Exists(path + Ending) && ListProof.Read(File.ReadAllBytes(path + Ending)) is { } proof
                && proof.Bundles.GetValueOrDefault(Path.GetFileName(path)) == SumOf(file ?? path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, path);
            return false;
        }
    }

    public static byte[] Make(string path, DateTime end, ECDsa key) => new ListProof(0, end, "", new() { [Path.GetFileName(path)] = SumOf(path) }).Sign(key);

    private static string SumOf(string path)
    {
        using var file = File.OpenRead(path);
        return Convert.ToHexStringLower(SHA256.HashData(file));
    }
}
