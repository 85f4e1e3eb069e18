using System.IO.Compression;
using Engine;
using ICSharpCode.SharpZipLib.GZip;
using War.Common;

namespace War.Base;

public partial class ThreadLogOperator
{
    private const int Unreadable = 1;
    private const int Missing = 1901;

    private readonly Lock readInfoSetLock = new();
    private readonly Queue<LogDebug.FileInfo> readingFileSet = [];
    private Task<bool> reading = Task.FromResult(true);
    private bool isReading;

    /// <summary>Reads a file beside the frame and gives its content, zipped on demand, to the callback on the main thread.</summary>
    public override void ReadFile(string filePath, Action<LogDebug.FileInfo>? callback, bool shouldCompressZip)
    {
        if (callback == null || bDestroyLog || string.IsNullOrEmpty(filePath))
            return;

        lock (readInfoSetLock)
        {
            if (readingFileSet.Any(waiting => waiting.filePath == filePath && waiting.callback == callback))
                return;

            readingFileSet.Enqueue(new LogDebug.FileInfo { filePath = filePath, callback = callback, shouldCompressZip = shouldCompressZip });
            if (isReading)
                return;

            isReading = true;
            var work = reading = Task.Run(ReadWaiting);
            _ = Worker.Run(() => work);
        }
    }

    public override string ReadAllText2(string filePath, FileAccess fileAccess, FileShare shareMode)
    {
        using var reader = new StreamReader(new FileStream(filePath, FileMode.Open, fileAccess, shareMode));
        return reader.ReadToEnd();
    }

    public override void GetFiles(string path, Action<string[]>? callback) => callback?.Invoke(Directory.GetFiles(path));

    /// <summary>The target is replaced when all is unzipped, and only then.</summary>
    public override bool DecompressFile(string zipFilePath, string saveFilePath)
    {
        try
        {
            using var zipped = OpenShared(zipFilePath);
            using var unzipped = new GZipInputStream(zipped); // unlike the platform's own, it notices what is cut off
            SafeFile.Write(saveFilePath, file => Unzip(unzipped, zipped.Length, file));
            return true;
        }
        catch (Exception error) // the files, or what is in them
        {
            Log.Error(error, zipFilePath);
            return false;
        }
    }

    private static void Unzip(GZipInputStream source, long length, FileStream target)
    {
        var (limit, buffer) = (new UnpackLimit(), new byte[1 << 14]);
        for (int count; (count = source.Read(buffer)) > 0;)
        {
            limit.Check(target.Length + count, length);
            target.Write(buffer, 0, count);
        }
    }

    private static void Zip(Stream source, Stream target)
    {
        using var zipped = new GZipStream(target, CompressionLevel.Optimal, leaveOpen: true);
        source.CopyTo(zipped);
    }

    /// <summary>The log that is being written can be read too.</summary>
    private static FileStream OpenShared(string path) => new(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);

    private static void Read(LogDebug.FileInfo request)
    {
        if (!File.Exists(request.filePath))
        {
            var shown = request.filePath.Replace(LogDebug.Instance.GetLogFileRootPath(), "").Replace('\\', '/');
            Fail(request, Missing, "can not find file:" + shown);
            return;
        }

        try
        {
            using var file = OpenShared(request.filePath);
            using var content = new MemoryStream();
            if (request.shouldCompressZip)
                Zip(file, content);
            else
                file.CopyTo(content);
            request.content = content.ToArray();
            request.size = request.content.Length;
        }
        catch (Exception error) // whatever it is, somebody waits for the answer
        {
            Fail(request, Unreadable, error.ToString());
            Log.Error(error, request.filePath);
        }
    }

    private static void Fail(LogDebug.FileInfo request, int code, string description)
    {
        request.errCode = code;
        request.errorDes = description;
        request.content = [0];
    }

    private bool ReadWaiting()
    {
        while (TakeNextRequest() is { } request)
        {
            Read(request);
            MainThread.Post(() => request.callback!(request));
        }

        return true;
    }

    private LogDebug.FileInfo? TakeNextRequest()
    {
        lock (readInfoSetLock)
        {
            if (!bDestroyLog && readingFileSet.TryDequeue(out var request))
                return request;

            isReading = false;
            return null;
        }
    }
}
