using System.Security.Cryptography;
using Engine;

namespace War.Script;

/// <summary>
/// Scripts from outside the package run only if the developers have signed them. The public half of their key is the built-in
/// file "scriptkey"; without it, no such scripts are taken. "openssl dgst -sha256 -sign key.pem -out a.lua.sig a.lua" signs one.
/// </summary>
internal static class ScriptSignature
{
    /// <summary>What the name of a signature's file ends with.</summary>
    public const string Ending = ".sig";

    private const string KeyFile = "scriptkey";

    private static string? NoKey => BuiltIn.FindText(KeyFile) == null ? $"this build has no file \"{KeyFile}\" to know the developers by" : null;

    /// <summary>Whether this build takes scripts from outside at all. If not, the log tells which are refused.</summary>
    public static bool HasKeyFor(string scripts) => Accept(scripts, NoKey);

    /// <summary>Whether the developers have signed a script. If not, the log tells why it is refused.</summary>
    /// <param name="signature">Null if there is none.</param>
    public static bool IsGood(string name, byte[] content, byte[]? signature) => Accept(name, FindFault(content, signature));

    /// <summary>The same for a file, with its signature beside it.</summary>
    public static bool IsGood(string file) => Accept(file, FindFault(file));

    /// <summary>What is wrong with a file, or null.</summary>
    public static string? FindFault(string file) =>
        File.Exists(file) ? FindFault(File.ReadAllBytes(file), File.Exists(file + Ending) ? File.ReadAllBytes(file + Ending) : null) : "there is no such file";

    private static string? FindFault(byte[] content, byte[]? signature)
    {
        if (NoKey is { } reason)
            return reason;
        if (signature == null)
            return $"there is no signature, whose name would end with \"{Ending}\"";

        using var key = ECDsa.Create();
        key.ImportFromPem(BuiltIn.FindText(KeyFile));
        return key.VerifyData(content, signature, HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence)
            ? null
            : "it has been changed since the developers signed it, or others have signed it";
    }

    private static bool Accept(string scripts, string? fault)
    {
        if (fault != null)
            Log.Warning($"{scripts} won't run: {fault}.");
        return fault == null;
    }
}
