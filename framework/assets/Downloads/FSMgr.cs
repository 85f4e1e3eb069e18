using Engine;

namespace War.Base;

/// <summary>The files that are being downloaded: each is lent to one download at a time. Any thread may use it.</summary>
public sealed class FSMgr : IDisposable
{
    private readonly Lock gate = new();
    private readonly Dictionary<string, FileStreamVO> cacheDic = [];

    public static FSMgr Instance => Statics<FSMgr>.Now;

    /// <summary>Opens a file to be written, and lends it.</summary>
    /// <returns>Null, and an error in the log, if it is lent already or can't be opened.</returns>
    public FileStream? Get(string? path)
    {
        if (string.IsNullOrEmpty(path))
            return null;

        lock (gate)
        {
            if (!cacheDic.TryGetValue(path, out var entry))
                cacheDic[path] = entry = new FileStreamVO();
            if (entry.mReference >= 1)
            {
                SceneObjectPool.PrintError("FilsStream Get mReference >= 1：" + path);
                return null;
            }

            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                entry.mFs = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.Read);
                entry.mReference = 1;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Error(error, path);
            }

            return entry.mFs;
        }
    }

    /// <summary>Closes a file that was lent.</summary>
    /// <param name="fs">Isn't looked at.</param>
    public void Return(string path, FileStream? fs)
    {
        lock (gate)
        {
            if (cacheDic.Remove(path, out var entry))
                entry.mFs?.Dispose();
            else
                Log.Info("Return false:" + path);
        }
    }

    /// <summary>Whether nobody writes that file.</summary>
    public bool IsFree(string? path)
    {
        lock (gate)
            return !string.IsNullOrEmpty(path) && cacheDic.GetValueOrDefault(path) is not { mReference: > 0 };
    }

    /// <summary>Whether it was asked for, but couldn't be opened.</summary>
    public bool isOccupate(string path)
    {
        lock (gate)
            return cacheDic.GetValueOrDefault(path) is { mReference: 0 };
    }

    /// <summary>Closes all files.</summary>
    public void Dispose()
    {
        lock (gate)
        {
            foreach (var entry in cacheDic.Values)
                entry.mFs?.Dispose();
            cacheDic.Clear();
        }
    }

    /// <summary>Names the open files in the log.</summary>
    public void Print()
    {
        lock (gate)
            foreach (var entry in cacheDic.Values)
                if (entry.mFs != null)
                    Log.Error($"Fsmgr error:{entry.mFs.Name}:{entry.mReference}");
    }

    private sealed class FileStreamVO
    {
        public int mReference;
        public FileStream? mFs;
    }
}
