using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Engine;

namespace War.Base;

/// <summary>
/// What the developers have signed of a resource list, in a file beside it: the version, and the SHA-256 of the list and of each
/// of its bundles. Whoever controls the network can exchange everything else. The public half of the key is the built-in file
/// "listkey"; a client without it takes any list. The packer signs.
/// </summary>
/// <param name="Version">A client never goes back to an older one.</param>
/// <param name="End">From then on, nobody takes it any more who hasn't got it yet.</param>
/// <param name="List">The sum of the list as it lies on the server. Sums are small hexadecimal digits.</param>
/// <param name="Bundles">By the names under which they are listed.</param>
internal sealed record ListProof(long Version, DateTime End, string List, Dictionary<string, string> Bundles)
{
    public const string FileName = "files2.sig";

    private const string KeyFile = "listkey";

    /// <summary>Whether this build knows the developers' key.</summary>
    public static bool IsWanted => Now.Key != null;

    private static State Now => Statics<State>.Now;

    /// <summary>Reads the file: the signature in its first line, and then what is signed.</summary>
    /// <returns>Null if it isn't the developers'.</returns>
    public static ListProof? Read(byte[] file)
    {
        var end = Array.IndexOf(file, (byte)'\n');
        if (end < 0 || !IsWanted)
            return null;

        try
        {
            var signed = file.AsSpan(end + 1);
            return AreDevelopers(signed, Encoding.ASCII.GetString(file, 0, end)) ? JsonSerializer.Deserialize<ListProof>(signed) : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>Whether the developers have signed something.</summary>
    public static bool AreDevelopers(ReadOnlySpan<byte> signed, string signature)
    {
        try
        {
            using var key = ECDsa.Create();
            key.ImportFromPem(Now.Key);
            return key.VerifyData(signed, Convert.FromBase64String(signature), HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            return false;
        }
    }

    public static byte[] Sign(byte[] text, ECDsa key) => key.SignData(text, HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);

    public byte[] Sign(ECDsa key)
    {
        var signed = JsonSerializer.SerializeToUtf8Bytes(this);
        return [.. Encoding.ASCII.GetBytes(Convert.ToBase64String(Sign(signed, key)) + "\n"), .. signed];
    }

    public static string SumOf(ReadOnlySpan<byte> bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes));

    /// <summary>Why a file that a server has sent is refused, or null.</summary>
    /// <param name="installed">The version that is here already.</param>
    public static string? FindFault(ListProof? proof, long installed) => proof switch
    {
        null => "the developers haven't signed it",
        _ when proof.Version < installed => $"its version {proof.Version} is older than {installed}, which is installed",
        _ when proof.End < DateTime.UtcNow => $"its signature was good until {proof.End:yyyy-MM-dd}",
        _ => null,
    };

    private sealed class State
    {
        public readonly string? Key = BuiltIn.FindText(KeyFile);
    }
}
