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

    /// <summary>Whether this build takes scripts from outside at all.</summary>
    public static bool HasKey => BuiltIn.FindText(KeyFile) != null;

    public static bool IsGood(byte[] content, byte[] signature)
    {
        if (BuiltIn.FindText(KeyFile) is not { } text)
            return false;

        using var key = ECDsa.Create();
        key.ImportFromPem(text);
        return key.VerifyData(content, signature, HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
    }

    /// <summary>The same for a file, with its signature beside it.</summary>
    public static bool IsGood(string file) =>
        File.Exists(file) && File.Exists(file + Ending) && IsGood(File.ReadAllBytes(file), File.ReadAllBytes(file + Ending));
}
