using Engine;

namespace War.Base;

/// <summary>The newest resource list that a server has sent and that was found good, as it came.</summary>
/// <param name="Proof">Null if this build takes lists that nobody has signed.</param>
internal sealed record KeptList(byte[] Text, ListProof? Proof)
{
    private const string AddressName = "filesVer_new";
    private const string FileName = "localfiles.txt";
    private const string ProofStart = "localfiles-";

    /// <summary>Where it came from.</summary>
    public static string Address => Preferences.GetText(AddressName);

    private static string Folder => BaseLoader.GetBasePersistentUrl().Replace("file://", "");

    /// <summary>Null if there is none, or if it has been damaged or exchanged since.</summary>
    public static KeptList? Read()
    {
        try
        {
            if (!File.Exists(Folder + FileName))
                return null;

            var text = File.ReadAllBytes(Folder + FileName);
            if (!ListProof.IsWanted)
                return new KeptList(text, null);

            var file = ProofFileOf(text);
            var proof = File.Exists(file) ? ListProof.Read(File.ReadAllBytes(file)) : null;
            return proof?.List == ListProof.SumOf(text) ? new KeptList(text, proof) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, FileName);
            return null;
        }
    }

    /// <summary>Keeps another one. If the client ends meanwhile, the next start finds the old one or the new one.</summary>
    /// <param name="proof">As the server has sent it.</param>
    public static void Save(string address, byte[] text, byte[]? proof)
    {
        try
        {
            NoteAddress("");
            if (proof != null)
                SafeFile.Write(ProofFileOf(text), proof);
            SafeFile.Write(Folder + FileName, text);
            NoteAddress(address);
            foreach (var old in Directory.GetFiles(Folder, ProofStart + "*"))
                if (Path.GetFileName(old) != Path.GetFileName(ProofFileOf(text)))
                    File.Delete(old);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, FileName); // the client runs on with what it has in memory
        }
    }

    private static void NoteAddress(string address)
    {
        Preferences.SetText(AddressName, address);
        Preferences.Save();
    }

    private static string ProofFileOf(byte[] text) => $"{Folder}{ProofStart}{ListProof.SumOf(text)[..16]}.sig";
}
