using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net.Http.Headers;
using System.Text;

namespace Engine;

/// <summary>Gets the data of a request piece by piece, on the main thread.</summary>
public interface IReceiver
{
    /// <param name="length">In bytes; -1 if the server doesn't say.</param>
    void OnLength(long length);

    /// <returns>False ends the request.</returns>
    bool OnData(byte[] data);

    /// <summary>All data has come.</summary>
    void OnEnd();
}

/// <summary>A part of a form: a text or, if it has a file name, a file.</summary>
public sealed record FormPart(string Name, byte[] Content, string? FileName = null)
{
    public FormPart(string name, string text)
        : this(name, Encoding.UTF8.GetBytes(text))
    {
    }
}

/// <summary>
/// Fetches what lies at an http or https address, or in a file. It goes on by itself; the results may be read when it is
/// done, and a failure is told by <see cref="Error"/>, never thrown.
/// </summary>
public sealed class WebRequest : IDisposable
{
    private const int PieceLength = 1 << 16;
    private const int MostPiecesWaiting = 64;

    // Some servers never end. Longer answers go to a receiver, piece by piece.
    private const long LongestAnswer = 200L << 20;
    private const long LongestReceived = 8L << 30;

    private const float UsualPatience = 30;
    private const double LongestWait = 1e6; // seconds; a timer doesn't bear many more

    private static readonly HttpClient client = new(new SocketsHttpHandler { UseCookies = false, PooledConnectionLifetime = TimeSpan.FromMinutes(2) })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    private static readonly ConcurrentDictionary<WebRequest, bool> running = [];

    private readonly CancellationTokenSource abort = new();
    private readonly Stopwatch clock = new();
    private readonly ConcurrentQueue<Action> reports = new(); // for the receiver
    private readonly HttpContent? body;
    private (string Name, string Hash)? cached;
    private uint checksum;
    private string? cachedFile;
    private Task<bool>? transfer;
    private Task? done;
    private bool wasAwaitedInPlace;

    private WebRequest(string address, HttpContent? body = null)
    {
        Address = address;
        this.body = body;
    }

    public string Address { get; }

    /// <summary>Seconds from sending to the last byte; 0 for no limit. A file takes as long as it takes: there is nobody else to ask.</summary>
    public float TimeLimit { get; set; }

    /// <summary>Seconds without a sign of the server after which the request fails; half a minute if there is no time limit either.</summary>
    public float Patience { get => field > 0 || TimeLimit > 0 ? field : UsualPatience; set; }

    /// <summary>An answer that is longer fails, unless a receiver takes it: servers can send without end.</summary>
    public long MostBytes { get; set; } = LongestAnswer;

    public Dictionary<string, string> Headers { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Who gets the data instead of <see cref="Bytes"/>.</summary>
    public IReceiver? Receiver { get; set; }

    /// <summary>Completed when the request is, whether it succeeds or fails. Routines wait for it.</summary>
    public Task Done => done ?? throw new InvalidOperationException("Send the request first.");

    public bool IsDone => transfer != null && (wasAwaitedInPlace || Done.IsCompleted);

    /// <summary>From 0 to 1, as far as the server told the length.</summary>
    public float Progress => IsDone && Error == null ? 1 : Length > 0 ? Received / (float)Length : 0;

    public float UploadProgress => Status != 0 ? 1 : 0;

    public long Received { get; private set; }

    /// <summary>In bytes; -1 as long as it isn't known.</summary>
    public long Length { get; private set; } = -1;

    /// <summary>As in HTTP; 0 if there was no answer.</summary>
    public int Status { get; private set; }

    /// <summary>What went wrong, or null.</summary>
    public string? Error { get; private set; }

    /// <summary>The server has answered, but with an error.</summary>
    public bool IsRefused => Status >= 400;

    public Dictionary<string, string> AnswerHeaders { get; } = new(StringComparer.OrdinalIgnoreCase);

    public byte[] Bytes { get; private set; } = [];

    public string Text => new StreamReader(new MemoryStream(Bytes), Encoding.UTF8).ReadToEnd();

    private bool IsWeb => HasScheme("http://") || HasScheme("https://");

    public static WebRequest Get(string address) => new(address);

    /// <summary>A bundle that is kept in the <see cref="BundleCache"/>, and fetched only if it isn't there.</summary>
    /// <param name="checksum">Its CRC-32, or 0.</param>
    public static WebRequest GetBundle(string address, string name, string hash, uint checksum = 0) =>
        new(address) { cached = (name, hash), checksum = checksum };

    public static WebRequest Post(string address, byte[] body, string? type = null)
    {
        var content = new ByteArrayContent(body);
        if (type != null)
            content.Headers.TryAddWithoutValidation("Content-Type", type);
        return new WebRequest(address, content);
    }

    public static WebRequest PostJson(string address, string json) => Post(address, Encoding.UTF8.GetBytes(json), "application/json;charset=utf-8");

    /// <summary>A form; one with files is sent in several parts.</summary>
    public static WebRequest PostForm(string address, params FormPart[] parts)
    {
        if (!parts.Any(static part => part.FileName != null))
            return new WebRequest(address, new FormUrlEncodedContent(parts.Select(static part => KeyValuePair.Create(part.Name, Encoding.UTF8.GetString(part.Content)))));

        var form = new MultipartFormDataContent();
        foreach (var part in parts)
        {
            var content = new ByteArrayContent(part.Content);
            content.Headers.ContentDisposition = new ContentDispositionHeaderValue("form-data") { Name = Quote(part.Name), FileName = part.FileName != null ? Quote(part.FileName) : null };
            if (part.FileName != null)
                content.Headers.ContentType = new MediaTypeHeaderValue("application/octet-stream");
            form.Add(content);
        }

        return new WebRequest(address, form);

        static string Quote(string text) => $"\"{text.Replace("\"", "%22")}\"";
    }

    /// <returns><see cref="Done"/>, as in <c>yield return Wait.For(request.Send())</c>.</returns>
    public Task Send()
    {
        if (transfer != null)
            throw new InvalidOperationException($"{Address} has been asked for already. Make a new request.");

        clock.Start();
        AwaitSign();
        running[this] = true;
        transfer = Task.Run(Transfer);
        return done = Worker.Run(() => transfer);
    }

    /// <summary>Stands still until the request is done: for files, which take a moment.</summary>
    public void WaitInPlace()
    {
        if (transfer == null)
            Send();
        while (Task.WaitAny([transfer!], millisecondsTimeout: 5) < 0)
            Deliver();
        Deliver();
        wasAwaitedInPlace = true;
    }

    public void Abort() => abort.Cancel();

    public void Dispose() => Abort();

    /// <summary>The answer as a picture, or null and a report.</summary>
    public Texture? GetPicture()
    {
        try
        {
            return Bytes.Length > 0 ? Texture.Decode(Bytes) : null;
        }
        catch (Exception error) // the decoder throws all kinds of them
        {
            Log.Error(error, Address);
            return null;
        }
    }

    /// <summary>The answer as an open bundle, or null and a report. Then it isn't kept, since the next answer may be right.</summary>
    public Bundle? OpenBundle()
    {
        if (cachedFile == null)
            return Error == null && Bytes.Length > 0 ? Bundle.Open(Bytes, checksum) : null;

        var bundle = Bundle.Open(cachedFile);
        if (bundle == null && cached is var (name, hash))
            BundleCache.Delete(name, hash);
        return bundle;
    }

    internal static void Reset()
    {
        foreach (var request in running.Keys)
            request.Abort();
    }

    private async Task<bool> Transfer()
    {
        try
        {
            if (!FindInCache())
            {
                await (IsWeb ? Fetch() : ReadFile());
                if (Error == null)
                    Keep();
            }

            if (Receiver != null && Error == null)
                Report(Receiver.OnEnd);
        }
        catch (Exception error) // this is the edge to the network: whatever fails there is a result
        {
            Error ??= abort.IsCancellationRequested ? "The request was aborted or took too long." : error.Message;
        }

        running.TryRemove(this, out _);
        abort.CancelAfter(Timeout.InfiniteTimeSpan); // the limit is for the transfer, not for what comes after it
        return Error == null;
    }

    private async Task Fetch()
    {
        using var message = new HttpRequestMessage(body != null ? HttpMethod.Post : HttpMethod.Get, Address) { Content = body };
        foreach (var (name, value) in Headers)
        {
            if (message.Headers.TryAddWithoutValidation(name, value) || body == null)
                continue;

            body.Headers.Remove(name);
            body.Headers.TryAddWithoutValidation(name, value);
        }

        using var answer = await client.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, abort.Token);
        foreach (var (name, values) in answer.Headers.Concat(answer.Content.Headers))
            AnswerHeaders[name] = string.Join(",", values);
        Status = (int)answer.StatusCode;
        AwaitSign();
        await Receive(await answer.Content.ReadAsStreamAsync(abort.Token), answer.Content.Headers.ContentLength ?? -1);
        if (IsRefused)
            Error = $"{Status} {answer.ReasonPhrase}";
    }

    private async Task ReadFile()
    {
        var path = HasScheme("file://") ? Address["file://".Length..] : Address;
        if (path.Contains("://"))
            throw new NotSupportedException($"\"{Address}\" is neither an http or https address nor a file.");
        if (OperatingSystem.IsWindows())
            path = path.TrimStart('/');

        await using var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        Status = 200;
        await Receive(file, file.Length);
    }

    private async Task Receive(Stream source, long length)
    {
        Length = length;
        if (Receiver != null)
            Report(() => Receiver.OnLength(length));

        var longest = source is FileStream ? long.MaxValue : Receiver != null ? LongestReceived : MostBytes;
        using var all = new MemoryStream();
        var piece = new byte[PieceLength];
        for (int count; (count = await source.ReadAsync(piece, abort.Token)) > 0; Received += count)
        {
            AwaitSign();
            if (Math.Max(Received + count, length) > longest)
                throw new InvalidDataException($"The answer is longer than {longest >> 20} MB.");
            if (Receiver == null)
                all.Write(piece, 0, count);
            else
                await HandOver(piece[..count]);
        }

        Bytes = all.ToArray();
    }

    /// <summary>Ends the request if nothing comes for too long.</summary>
    private void AwaitSign()
    {
        if (!IsWeb)
            return;

        var left = TimeLimit > 0 ? TimeLimit - clock.Elapsed.TotalSeconds : double.MaxValue;
        if (Patience > 0)
            left = Math.Min(left, Patience);
        abort.CancelAfter(TimeSpan.FromSeconds(Math.Clamp(left, 0, LongestWait)));
    }

    private async Task HandOver(byte[] piece)
    {
        Report(() => Give(piece));

        // A slow receiver slows the transfer down, unless the frame itself waits for it.
        while (reports.Count > MostPiecesWaiting && (!Worker.HoldsFrames || Worker.IsLeftAlone))
        {
            await Task.Delay(5, abort.Token);
            AwaitSign(); // it isn't the server's fault
        }
    }

    /// <summary>If the receiver doesn't take it, or fails, so does the request, though all data may have come by now.</summary>
    private void Give(byte[] piece)
    {
        var isTaken = false;
        try
        {
            isTaken = Receiver!.OnData(piece);
        }
        finally
        {
            if (!isTaken)
            {
                Error = "The data wasn't taken.";
                Abort();
            }
        }
    }

    private void Report(Action report)
    {
        reports.Enqueue(report);
        MainThread.Post(Deliver);
    }

    private void Deliver()
    {
        while (!abort.IsCancellationRequested && reports.TryDequeue(out var report))
            report();
    }

    private bool FindInCache()
    {
        if (cached == null || BundleCache.Find(cached.Value.Name, cached.Value.Hash) is not { } file)
            return false;
        if (checksum != 0 && Crc32.Of(File.ReadAllBytes(file)) != checksum)
            return false; // fetched again, it takes the damaged one's place

        cachedFile = file;
        Status = 200;
        return true;
    }

    private void Keep()
    {
        if (checksum != 0 && Crc32.Of(Bytes) != checksum)
            Error = "The bundle is damaged: it has another checksum.";
        else if (cached != null)
            cachedFile = BundleCache.Store(cached.Value.Name, cached.Value.Hash, Bytes);
    }

    private bool HasScheme(string scheme) => Address.StartsWith(scheme, StringComparison.OrdinalIgnoreCase);
}
