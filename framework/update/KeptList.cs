using Engine;

namespace War.Base;

/// <summary>A resource list that a server has sent and that was found good, as it came. The last three are kept.</summary>
/// <param name="Proof">Null if this build takes lists that nobody has signed.</param>
internal sealed record KeptList(byte[] Text, ListProof? Proof)
{
    private const string AddressName = "filesVer_new";
    private const string FileName = "localfiles.txt";
    private const int Older = 2;
    private const string ProofStart = "localfiles-";

    /// <summary>Where the newest came from.</summary>
    public static string Address => Preferences.GetText(AddressName);

    private static string Folder => BaseLoader.GetBasePersistentUrl().Replace("file://", "");

    /// <summary>The newest; null if there is none, or if it has been damaged or exchanged since.</summary>
    public static KeptList? Read() => Read(FileName);

    /// <summary>The newest comes first.</summary>
    public static IEnumerable<KeptList> ReadAll() => Enumerable.Range(0, Older + 1).Select(static age => Read(NameOf(age))).OfType<KeptList>();

    /// <summary>Keeps another one. If the client ends meanwhile, the next start finds the old one or the new one.</summary>
    /// <param name="proof">As the server has sent it.</param>
    public static void Save(string address, byte[] text, byte[]? proof)
    {
        try
        {
            NoteAddress("");
            if (proof != null)
                SafeFile.Write(ProofFileOf(text), proof);
            if (File.Exists(Folder + FileName) && !File.ReadAllBytes(Folder + FileName).AsSpan().SequenceEqual(text))
                for (var age = Older; age > 0; age--)
                    if (File.Exists(Folder + NameOf(age - 1)))
                        File.Copy(Folder + NameOf(age - 1), Folder + NameOf(age), overwrite: true);
            SafeFile.Write(Folder + FileName, text);
            NoteAddress(address);

            var kept = ReadAll().Select(static list => Path.GetFileName(ProofFileOf(list.Text))).ToHashSet();
            foreach (var old in Directory.GetFiles(Folder, ProofStart + "*"))
                if (!kept.Contains(Path.GetFileName(old)))
                    File.Delete(old);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, FileName); // the client runs on with what it has in memory
        }
    }

    private static string NameOf(int age) => age == 0 ? FileName : $"localfiles.{age}.txt";

    private static KeptList? Read(string name)
    {
        try
        {
            if (!File.Exists(Folder + name))
                return null;

            var text = File.ReadAllBytes(Folder + name);
            if (!ListProof.IsWanted)
                return new KeptList(text, null);

            var file = ProofFileOf(text);
            var proof = File.Exists(file) ? ListProof.Read(File.ReadAllBytes(file)) : null;
            return proof?.List == ListProof.SumOf(text) ? new KeptList(text, proof) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error(error, name);
            return null;
        }
    }

    private static void NoteAddress(string address)
    {
        Preferences.SetText(AddressName, address);
        Preferences.Save();
    }

    private static string ProofFileOf(byte[] text) => $"{Folder}{ProofStart}{ListProof.SumOf(text)[..16]}.sig";
}
