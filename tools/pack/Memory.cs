using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using War.Common;

namespace Pack;

/// <summary>What a job read, each file with its stamp, or "" if there was none, and what it made.</summary>
internal sealed record Note(string Job, bool IsBroken, Dictionary<string, string> Read, IReadOnlyList<string> Made)
{
    /// <summary>Whether the job would make the same again.</summary>
    public bool IsFresh(Job job, Folders folders) =>
        !IsBroken
        && job.Sources.All(Read.ContainsKey)
        && Read.All(file => (folders.StampOf(file.Key) ?? "") == file.Value)
        && Made.All(folders.Holds);
}

/// <summary>The notes of the last run, in a text file beside its results.</summary>
internal sealed class Memory(IReadOnlyList<Note> notes)
{
    public const string FileName = ".packed";

    // Another packer may make other things of the same files.
    private static readonly string version = SumOf(BuildSettings.Get("DescriptionKey"), "Sources");

    private readonly Dictionary<string, Note> byJob = notes.ToDictionary(note => note.Job);

    public IReadOnlyList<Note> Notes => notes;

    public Note? Find(string job) => byJob.GetValueOrDefault(job);

    public static Memory Load(string folder)
    {
        var file = Path.Combine(folder, FileName);
        var lines = File.Exists(file) ? File.ReadAllLines(file) : [];
        var notes = new List<Note>();
        foreach (var line in lines.Skip(1))
        {
            var parts = line.Split('\t');
            if (parts[0] == "job")
                notes.Add(new Note(parts[1], parts[2] == "broken" || lines[0] != version, [], new List<string>()));
            else if (parts[0] == "read")
                notes[^1].Read[parts[1]] = parts[2];
            else
                ((List<string>)notes[^1].Made).Add(parts[1]);
        }

        return new Memory(notes);
    }

    public byte[] ToBytes() => Encoding.UTF8.GetBytes(string.Join('\n', notes.SelectMany(LinesOf).Prepend(version)));

    /// <summary>Another text whenever the key changes, or one of the source files that the build noted under these names.</summary>
    internal static string SumOf(string key, params string[] names)
    {
        var notes = typeof(Memory).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>();
        var sources = notes.Where(note => names.Contains(note.Key)).SelectMany(static note => note.Value!.Split(' ')).Order(StringComparer.Ordinal); // they come in any order
        return Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(key + string.Concat(sources))));
    }

    private static IEnumerable<string> LinesOf(Note note) =>
    [
        $"job\t{note.Job}\t{(note.IsBroken ? "broken" : "")}",
        .. note.Read.Select(file => $"read\t{file.Key}\t{file.Value}"),
        .. note.Made.Select(path => $"made\t{path}"),
    ];
}
