using Engine;

namespace War.Base;

/// <summary>
/// A resource list that a server has sent and that was found good, as it came. The newest is kept, and the last two versions that were
/// whole here.
/// </summary>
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
    /// <param name="installed">The version that is whole. What came after it was given up, and makes room.</param>
    public static void Save(string address, byte[] text, byte[]? proof, KeptList? installed)
    {
        try
        {
            NoteAddress("");
            if (proof != null)
                SafeFile.Write(ProofFileOf(text), proof);
            var older = installed == null || installed.HasText(text) ? [] : ReadAll().SkipWhile(list => !list.HasText(installed.Text)).Take(Older).ToArray();
            for (var age = older.Length; age > 0; age--)
                SafeFile.Write(Folder + NameOf(age), older[age - 1].Text);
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

    private bool HasText(byte[] text) => Text.AsSpan().SequenceEqual(text);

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
