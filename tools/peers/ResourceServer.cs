using System.Globalization;
using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Peers;

/// <summary>Offers files over HTTP, whole or in parts, and notes what was asked for. What is posted comes back.</summary>
public sealed class ResourceServer : IDisposable
{
    private const int PieceLength = 1 << 16;

    private readonly string? folder;
    private readonly Listener listener;

    /// <param name="folder">Whose files it offers, besides <see cref="Files"/>.</param>
    /// <param name="port">0 for any that is free.</param>
    /// <param name="certificate">For HTTPS.</param>
    public ResourceServer(string? folder = null, int port = 0, X509Certificate2? certificate = null)
    {
        this.folder = folder != null ? Path.GetFullPath(folder) + Path.DirectorySeparatorChar : null;
        listener = new Listener(port, certificate, (_, stream) => Serve(stream));
        Address = $"{(certificate != null ? "https" : "http")}://127.0.0.1:{listener.Port}/";
    }

    public string Address { get; }

    public Dictionary<string, byte[]> Files { get; } = [];

    /// <summary>How files are sent whose names begin so; "" for all others. "late/a" is "a" in the manner of "late/", if there is no other.</summary>
    public Dictionary<string, Manner> Manners { get; } = [];

    public List<string> Asked { get; } = [];

    /// <summary>Finds files that the folder has elsewhere, or not as they are to be sent.</summary>
    public Func<string, byte[]?>? Other { get; set; }

    public void Dispose() => listener.Dispose();

    private async Task Serve(Stream stream)
    {
        var input = new BufferedStream(stream); // heads are read byte by byte
        while (await HttpCall.Read(input) is { } call)
        {
            lock (Asked)
                Asked.Add(call.Path);
            if (!await Answer(stream, call))
                return;
        }
    }

    /// <returns>Whether the connection goes on.</returns>
    private async Task<bool> Answer(Stream stream, HttpCall call)
    {
        var prefix = Manners.Keys.Where(call.Path.StartsWith).MaxBy(static prefix => prefix.Length);
        var manner = prefix != null ? Manners[prefix] : new Manner();
        await Task.Delay(manner.LateMs);
        if (manner.Endless == Endless.Head)
            await SendWithoutEnd(stream, "HTTP/1.1 200 OK\r\n", "X-More: of this\r\n");
        if (manner.Endless == Endless.Continues)
            await SendWithoutEnd(stream, "", "HTTP/1.1 100 Continue\r\n\r\n");
        if (manner.Endless == Endless.Redirects)
        {
            await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 302 Found\r\nLocation: /{call.Path}\r\nContent-Length: 0\r\n\r\n"));
            return !call.ClosesAfterwards;
        }

        await using var file = manner.Lie != null ? new MemoryStream(manner.Lie)
            : call.Method == "POST" ? new MemoryStream(call.Body)
            : Open(call.Path) ?? Open(call.Path[(prefix?.Length ?? 0)..]);
        var status = manner.Status ?? (file != null ? 200 : 404);
        var (from, length) = (0L, file?.Length ?? 0);
        var head = new StringBuilder();
        if (status == 200 && !manner.IgnoresRanges && call.Headers.TryGetValue("Range", out var text))
        {
            var range = FindRange(text, length);
            status = range != null ? 206 : 416;
            head.Append(CultureInfo.InvariantCulture, $"Content-Range: bytes {(range is { } part ? $"{part.From}-{part.From + part.Length - 1}" : "*")}/{length}\r\n");
            (from, length) = range ?? (0, 0);
        }

        var hidesLength = manner.HidesLength || manner.Endless == Endless.Body;
        var goesOn = !hidesLength && !call.ClosesAfterwards;
        var hasChunks = (manner.SendsChunks && !call.ClosesAfterwards) || manner.Endless == Endless.Trailer;
        head.Insert(0, $"HTTP/1.1 {status} {(HttpStatusCode)status}\r\nContent-Type: {manner.Type}\r\nAccept-Ranges: bytes\r\n");
        if (hasChunks)
            head.Append("Transfer-Encoding: chunked\r\n");
        else if (!hidesLength)
            head.Append(CultureInfo.InvariantCulture, $"Content-Length: {length}\r\n");
        head.Append(goesOn ? "\r\n" : "Connection: close\r\n\r\n");
        await stream.WriteAsync(Encoding.ASCII.GetBytes(head.ToString()));

        if (file == null || call.Method == "HEAD")
            return goesOn;
        file.Position = from;
        if (manner.Endless == Endless.Body)
        {
            await file.CopyToAsync(stream);
            await SendWithoutEnd(stream, "", new string('\0', PieceLength));
        }

        return await Send(file, length, stream, manner, hasChunks) && goesOn;
    }

    /// <summary>A few pieces a second: that is enough to keep somebody waiting.</summary>
    private static async Task SendWithoutEnd(Stream stream, string first, string rest)
    {
        await stream.WriteAsync(Encoding.ASCII.GetBytes(first));
        for (var piece = Encoding.ASCII.GetBytes(rest); ; await Task.Delay(piece.Length < PieceLength ? 100 : 0))
            await stream.WriteAsync(piece);
    }

    /// <returns>False if the connection is to end there.</returns>
    private static async Task<bool> Send(Stream file, long length, Stream stream, Manner manner, bool hasChunks)
    {
        var most = manner.Piece ?? (manner.PauseMs > 0 ? (int)Math.Clamp(length / 1000, 1, PieceLength) : PieceLength);
        var piece = new byte[most];
        var limit = Math.Min(length, manner.CutAfter ?? manner.StallAfter ?? length);
        for (var sent = 0L; sent < limit;)
        {
            var count = await file.ReadAsync(piece.AsMemory(0, (int)Math.Min(most, limit - sent)));
            if (hasChunks)
                await stream.WriteAsync(Encoding.ASCII.GetBytes($"{count:x}\r\n"));
            await stream.WriteAsync(piece.AsMemory(0, count));
            if (hasChunks)
                await stream.WriteAsync("\r\n"u8.ToArray());
            sent += count;
            await Task.Delay(manner.PauseMs);
        }

        if (limit < length && manner.StallAfter != null)
            await Task.Delay(Timeout.Infinite);
        if (limit < length)
            return false;
        if (manner.Endless == Endless.Trailer)
            await SendWithoutEnd(stream, "0\r\n", "X-More: of this\r\n");
        if (hasChunks)
            await stream.WriteAsync("0\r\n\r\n"u8.ToArray());
        return true;
    }

    private static (long From, long Length)? FindRange(string text, long length)
    {
        if (!RangeHeaderValue.TryParse(text, out var range) || range.Ranges.Count != 1)
            return null;

        var part = range.Ranges.First();
        var from = part.From ?? Math.Max(0, length - part.To!.Value);
        var to = part.From != null ? Math.Min(part.To ?? long.MaxValue, length - 1) : length - 1;
        return from <= to ? (from, to - from + 1) : null;
    }

    private Stream? Open(string path)
    {
        if (Files.TryGetValue(path, out var bytes))
            return new MemoryStream(bytes);

        if (Other?.Invoke(path) is { } found)
            return new MemoryStream(found);

        var file = Path.GetFullPath(folder + path);
        return folder != null && file.StartsWith(folder, StringComparison.Ordinal) && File.Exists(file) ? File.OpenRead(file) : null;
    }
}
