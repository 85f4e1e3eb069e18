using System.Collections.Concurrent;
using System.Security.Cryptography;
using Engine;

namespace Pack;

/// <summary>The folders that are read, laid over one another, and the one that is written.</summary>
internal sealed class Folders
{
    private readonly FolderChange result;
    private readonly Dictionary<string, FileInfo> files = [];
    private readonly ConcurrentDictionary<string, string> makers = [];
    private readonly ConcurrentDictionary<string, string> spellings = new(StringComparer.OrdinalIgnoreCase);
    private readonly ConcurrentDictionary<string, byte[]> contents = [];
    private readonly ConcurrentDictionary<string, string> stamps = [];

    /// <param name="sources">A file hides those of its path in the folders before.</param>
    public Folders(string result, IEnumerable<string> sources)
    {
        this.result = new FolderChange(result);
        foreach (var source in sources)
            foreach (var file in new DirectoryInfo(source).EnumerateFiles("*", SearchOption.AllDirectories))
                if (Path.GetRelativePath(source, file.FullName).Replace('\\', '/') is var path && !IsCode(path) && !IsEditors(Path.GetFileName(path)))
                    files[path] = file;
    }

    public IEnumerable<string> Files => files.Keys;

    /// <summary>Another text whenever the file has another content; null if there is none.</summary>
    public string? StampOf(string path) => files.ContainsKey(path) ? stamps.GetOrAdd(path, _ => Convert.ToHexString(MD5.HashData(Read(path)))) : null;

    /// <summary>The file as it was when it was first read, whoever saves it meanwhile.</summary>
    public byte[] Read(string path) => files.TryGetValue(path, out var file)
        ? contents.GetOrAdd(path, _ => WithoutMark(File.ReadAllBytes(file.FullName)))
        : throw new FileNotFoundException($"there is no file \"{path}\"{Spelling.Guess(path, files.Keys)}");

    public bool Holds(string madePath) => result.Has(madePath);

    public void Write(string path, ReadOnlySpan<byte> bytes, string maker)
    {
        if (!makers.TryAdd(path, maker))
            throw new InvalidDataException($"\"{path}\" comes from {makers[path]} already");
        if (FindOtherSpelling(path) is var (part, other))
            throw new InvalidDataException($"\"{part}\" and \"{other}\" differ only in case, so Windows takes them for one");

        result.Write(path, bytes);
    }

    /// <summary>Lets the result have all that was written and removed, and what the next run has to know.</summary>
    public void Commit(Memory memory)
    {
        result.Write(Memory.FileName, memory.ToBytes());
        result.Commit();
    }

    /// <summary>Keeps the paths of an earlier result from being used again.</summary>
    public void Claim(Note note)
    {
        foreach (var path in note.Made)
        {
            makers[path] = note.Job;
            FindOtherSpelling(path);
        }
    }

    public void Remove(IEnumerable<string> madePaths)
    {
        foreach (var path in madePaths)
            result.Remove(path);
    }

    /// <summary>The path, or a folder of it, and what was made before and differs from that only in case.</summary>
    private (string Part, string Other)? FindOtherSpelling(string path)
    {
        for (var part = path; part != ""; part = part[..Math.Max(0, part.LastIndexOf('/'))])
            if (spellings.GetOrAdd(part, part) is var known && known != part)
                return (part, known);
        return null;
    }

    /// <summary>Some editors put a mark before texts, which nobody else expects.</summary>
    private static byte[] WithoutMark(byte[] file) => file is [0xEF, 0xBB, 0xBF, .. var text] ? text : file;

    /// <summary>The showcase has its classes beside its templates.</summary>
    private static bool IsCode(string path) =>
        Path.GetExtension(path) is ".cs" or ".csproj" || path.Split('/')[0] is "bin" or "obj";

    /// <summary>While a file is open, some editors have others beside it: ".a.csv.swp", ".#a.csv", "#a.csv#", "a.csv~".</summary>
    private static bool IsEditors(string name) => name[0] is '.' or '#' || name[^1] == '~';
}
