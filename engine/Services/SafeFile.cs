namespace Engine;

/// <summary>Writes files whole or not at all.</summary>
public static class SafeFile
{
    private const string HalfEnding = ".half";
    private const int PauseMs = 10;

    /// <param name="last">Where the file that was there before is kept, if anywhere.</param>
    public static void Write(string path, byte[] content, string? last = null) => Write(path, file =>
    {
        file.Write(content);
        file.Flush(flushToDisk: true);
    }, last);

    /// <summary>Takes what a method writes. If that fails, the file stays as it was.</summary>
    public static void Write(string path, Action<FileStream> write, string? last = null)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var half = $"{path}.{Guid.NewGuid():N}{HalfEnding}";
        try
        {
            using (var file = File.Create(half))
                write(file);
            Replace(path, half, last);
        }
        finally
        {
            File.Delete(half);
        }
    }

    /// <summary>Waits until no other program has locked a file, and keeps them from it until the result is disposed.</summary>
    /// <param name="longest">How long it waits; two seconds, if not told. Then it throws.</param>
    public static IDisposable Lock(string path, TimeSpan? longest = null)
    {
        var deadline = DateTime.UtcNow + (longest ?? TimeSpan.FromSeconds(2));
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        while (true)
        {
            try
            {
                return new FileStream(path + ".lock", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose);
            }
            catch (IOException error) when (IsHeld(error) && DateTime.UtcNow < deadline)
            {
                Thread.Sleep(PauseMs);
            }
        }
    }

    /// <summary>Whether somebody else has the file, and the disk isn't just full or read-only.</summary>
    private static bool IsHeld(IOException error) => OperatingSystem.IsWindows() || error.HResult == (OperatingSystem.IsMacOS() ? 35 : 11);

    /// <summary>On Windows, somebody who reads the old file for a moment keeps it from being replaced.</summary>
    private static void Replace(string path, string half, string? last)
    {
        var deadline = DateTime.UtcNow + TimeSpan.FromSeconds(1);
        while (true)
        {
            try
            {
                if (last != null && File.Exists(path))
                    File.Replace(half, path, last);
                else
                    File.Move(half, path, overwrite: true);
                return;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException && OperatingSystem.IsWindows() && DateTime.UtcNow < deadline)
            {
                Thread.Sleep(PauseMs);
            }
        }
    }

    /// <summary>Removes what programs have left that ended while they wrote one file. Only for who has locked it.</summary>
    public static void RemoveHalvesOf(string path)
    {
        foreach (var half in Directory.GetFiles(Path.GetDirectoryName(Path.GetFullPath(path))!, $"{Path.GetFileName(path)}.*{HalfEnding}"))
            File.Delete(half);
    }

    /// <summary>Removes what programs have left that ended while they wrote below a folder.</summary>
    /// <param name="olderThan">So that those who are writing now aren't disturbed.</param>
    public static void RemoveHalves(string folder, TimeSpan olderThan)
    {
        try
        {
            var files = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
            foreach (var file in Directory.EnumerateFiles(folder, "*" + HalfEnding, files))
                if (DateTime.UtcNow - File.GetLastWriteTimeUtc(file) > olderThan)
                    File.Delete(file);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{folder}: {error.Message}");
        }
    }
}
