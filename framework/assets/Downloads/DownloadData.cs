using System.Security.Cryptography;
using Engine;
using War.Base.Download;

namespace War.Base;

/// <summary>One file that is being downloaded.</summary>
public sealed class DownloadData : DownloadHandler
{
    /// <summary>What a file's name ends with until all of it is here.</summary>
    internal const string PartEnding = ".part";

    private const int PatienceMs = 2000;

    private readonly BgDownloadMgr owner;
    private readonly hashCheck? list;
    private readonly TaskCompletionSource<(int Code, string? Error)> end = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private FileStream? file;
    private bool isTooLong;

    // The sums of what has come, as long as it is the file from its beginning.
    private long summed;
    private uint sum;
    private IncrementalHash? sha;

    /// <param name="list">What tells of the file; null if nothing does.</param>
    internal DownloadData(BgDownloadMgr owner, string name, string url, string path, hashCheck? list)
    {
        (this.owner, AbName, Url, FullPath, this.list) = (owner, name, url, path, list);
        recLength = list?.GetSize(name) is > 0 and var size ? size : -1;
        Crc = list?.GetCheckSum(name) ?? 0;
        if (list != null && new FileInfo(PartPath) is { Exists: true } part && part.Length <= recLength)
            Offset = part.Length; // an earlier run has fetched it
        mTask = DownloadMgr.Instance.ReqTask(url, path, this, 0, -1, Begin);
    }

    public uint Taskid => mTask.ID;

    public string AbName { get; }

    public string Url { get; }

    public string FullPath { get; }

    /// <summary>For scripts to keep what they like.</summary>
    public string InfoPath { get; set; } = "";

    /// <summary>The CRC-32 that the file must have, or 0.</summary>
    public long Crc { get; }

    /// <summary>The bytes that it must have, or -1.</summary>
    public long recLength { get; }

    /// <summary>The bytes that are here.</summary>
    public long Offset { get; private set; }

    /// <summary>The bytes that the file will have, as the server says; 0 until it has answered.</summary>
    public long Length => mTask.Size > 0 ? mTask.StartPos + mTask.Size : 0;

    public Download.Task mTask { get; }

    internal bool IsStarted { get; private set; }

    /// <summary>How it ended; the error is null if all went well.</summary>
    internal Task<(int Code, string? Error)> End => end.Task;

    private string PartPath => FullPath + PartEnding;

    /// <summary>Does nothing the second time.</summary>
    public void Start()
    {
        if (IsStarted)
            return;

        IsStarted = true;
        _ = owner.Run(this);
    }

    /// <summary>Whether what has come has the sum that it must have.</summary>
    public bool isValid() => Crc == 0 || Crc == sum;

    void DownloadHandler.OnDataStream(Download.Task task, byte[] data, int length)
    {
        var place = task.StartPos + task.Length - length;
        isTooLong = recLength >= 0 && place + length > recLength;
        if (isTooLong)
            throw new WrongFileException($"The server sends more than the {recLength} bytes that its list tells.");

        if (file!.Position != place)
            file.Position = place;
        file.Write(data, 0, length);
        Offset = place + length;
        if (place == summed)
            Sum(data, length);
    }

    void DownloadHandler.OnFinished(Download.Task task)
    {
        try
        {
            if (file != null)
                Keep();
            if (list != null && ReferenceEquals(list, AssetBundleManager.hashRemote)) // or else a later start finds it
                AssetBundleManager.SaveCachingHash(AbName);
            Tell(0, null);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Return(deletes: error is WrongFileException);
            Tell(error is WrongFileException ? BgDownloadMgr.WrongAnswer : (int)WEB_REQ_CODE.SystemError, error.Message);
        }
    }

    void DownloadHandler.OnError(Download.Task task, int errorcode, string errordesc)
    {
        Return(deletes: isTooLong || errordesc.EndsWith("416", StringComparison.Ordinal));
        Tell(isTooLong ? BgDownloadMgr.WrongAnswer : errorcode, errordesc);
    }

    /// <summary>Looks what is here already. The last byte is fetched again, so that the server has something to send.</summary>
    /// <returns>Whether the server must be asked.</returns>
    private bool Begin(Download.Task task)
    {
        if (list != null && File.Exists(FullPath) && BundleFiles.SumOf(FullPath, out var length) == Crc && length == recLength)
            return false; // a run has ended before it could note this

        SpinWait.SpinUntil(() => FSMgr.Instance.IsFree(PartPath), PatienceMs); // a cancelled download is about to let go of it
        file = FSMgr.Instance.Get(PartPath) ?? throw new IOException($"{PartPath} can't be written.");

        if (list == null || (recLength >= 0 && file.Length > recLength))
            file.SetLength(0);
        if (file.Length > 0 && file.Length == recLength)
            return false;

        Offset = file.Length;
        task.StartPos = Math.Max(0, file.Length - 1);
        return true;
    }

    private void Keep()
    {
        if (list != null)
            Check();
        FSMgr.Instance.Return(PartPath, file);
        file = null;
        File.Move(PartPath, FullPath, overwrite: true);
    }

    /// <summary>Compares the file with the list and, if this build knows the developers, with what they have signed.</summary>
    private void Check()
    {
        var length = file!.Length;
        if (mTask.StartPos == 0 && mTask.Length > 0 && length != mTask.Length)
            file.SetLength(length = mTask.Length);
        if (recLength >= 0 && length != recLength)
            throw new WrongFileException($"crc校验不通过{FullPath} recLength:{recLength} flen:{length}");

        if (summed != length)
            SumFile();
        if (Crc != 0 && sum != Crc)
            throw new WrongFileException($"crc校验不通过{FullPath}|{Crc}|{sum}");
        if (!list!.IsSigned(AbName, sha != null ? Convert.ToHexStringLower(sha.GetHashAndReset()) : null))
            throw new WrongFileException($"{Url} is refused: it isn't the file that the developers have signed.");
    }

    /// <summary>For what an earlier download has begun.</summary>
    private void SumFile()
    {
        (summed, sum) = (0, 0);
        sha?.Dispose();
        sha = null;
        file!.Position = 0;
        var piece = new byte[1 << 17];
        for (int count; (count = file.Read(piece)) > 0;)
            Sum(piece, count);
    }

    private void Sum(byte[] data, int length)
    {
        summed += length;
        sum = Crc32.Of(data.AsSpan(0, length), sum);
        if (list?.Sums != null)
            (sha ??= IncrementalHash.CreateHash(HashAlgorithmName.SHA256)).AppendData(data, 0, length);
    }

    private void Return(bool deletes)
    {
        if (file == null)
            return;

        FSMgr.Instance.Return(PartPath, file);
        file = null;
        if (deletes)
            File.Delete(PartPath);
    }

    private void Tell(int code, string? error) => end.TrySetResult((code, error));

    private sealed class WrongFileException(string message) : IOException(message);
}
