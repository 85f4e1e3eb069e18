using System.Collections.Concurrent;
using System.Runtime.InteropServices;

namespace Pack;

/// <summary>
/// A folder that changes all at once: until <see cref="Commit"/> it stays as it was, and somebody who ends this program at any
/// moment leaves it whole. Its files are never written into, since other folders may share them and clients may read them.
/// </summary>
internal sealed class FolderChange
{
    private readonly string folder;
    private readonly string next; // what is new, and in the end also all that stays
    private readonly string last;
    private readonly ConcurrentDictionary<string, bool> written = [];
    private readonly ConcurrentDictionary<string, bool> removed = [];

    public FolderChange(string folder)
    {
        this.folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        (next, last) = (this.folder + ".next", this.folder + ".last");
        if (!Directory.Exists(this.folder) && Directory.Exists(last))
            Directory.Move(last, this.folder);
        Delete(next);
        Delete(last);
    }

    /// <summary>What was there before the change.</summary>
    public IEnumerable<string> OldFiles => Directory.Exists(folder)
        ? Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/'))
        : [];

    public bool Has(string path) => written.ContainsKey(path) || (!removed.ContainsKey(path) && File.Exists(Path.Combine(folder, path)));

    public byte[] Read(string path) => File.ReadAllBytes(Path.Combine(written.ContainsKey(path) ? next : folder, path));

    public void Write(string path, ReadOnlySpan<byte> bytes)
    {
        File.WriteAllBytes(Prepare(path), bytes);
        written[path] = true;
    }

    /// <summary>Forgets an old file; one that is written in its place stays.</summary>
    public void Remove(string path) => removed[path] = true;

    public void Commit()
    {
        if (written.IsEmpty && !removed.Keys.Any(path => File.Exists(Path.Combine(folder, path))))
            return;

        Directory.CreateDirectory(next);
        foreach (var path in OldFiles)
            if (!written.ContainsKey(path) && !removed.ContainsKey(path))
                Share(Path.Combine(folder, path), Prepare(path));
        Swap();
        written.Clear();
        removed.Clear();
    }

    private string Prepare(string path)
    {
        var file = Path.Combine(next, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        return file;
    }

    /// <summary>Lets a file have a second path, or a copy where disks can't do that.</summary>
    private static void Share(string file, string path)
    {
        if (OperatingSystem.IsWindows() ? !CreateHardLink(path, file, 0) : link(file, path) != 0)
            File.Copy(file, path);
    }

    private void Swap()
    {
        const int here = -100, exchange = 2;
        if (OperatingSystem.IsLinux() && Directory.Exists(folder) && renameat2(here, next, here, folder, exchange) == 0)
        {
            Delete(next);
            return;
        }

        // Other systems need two steps, and Windows that no client has a file open. Who is ended between them finds the old folder at the next start.
        if (Directory.Exists(folder))
            Directory.Move(folder, last);
        Directory.Move(next, folder);
        Delete(last);
    }

    private static void Delete(string folder)
    {
        if (Directory.Exists(folder))
            Directory.Delete(folder, recursive: true);
    }

    [DllImport("libc")]
    private static extern int link(string file, string path);

    [DllImport("libc")]
    private static extern int renameat2(int oldFolder, string oldPath, int newFolder, string newPath, uint flags);

    [DllImport("kernel32", EntryPoint = "CreateHardLinkW", CharSet = CharSet.Unicode)]
    private static extern bool CreateHardLink(string path, string file, nint security);
}
