using System.Globalization;
using System.Text;

namespace War.Base.Download;

/// <summary>The head of a server's answer, as far as downloads need it.</summary>
public sealed class HttpHeader
{
    public long ResponseStatusCode { get; private set; }

    public string? Location { get; private set; }

    public bool IsGzip { get; private set; }

    /// <summary>0 if the server doesn't say.</summary>
    public long ContentLength => Math.Max(Announced, 0);

    /// <summary>The same, but -1 if the server doesn't say.</summary>
    internal long Announced { get; private set; } = -1;

    public bool IsChunk { get; private set; }

    /// <summary>The first byte that comes, if the server sends a part.</summary>
    public long RangeStart { get; private set; }

    /// <summary>Whether the connection can be used again.</summary>
    public bool IsKept { get; private set; } = true;

    /// <summary>As in "text/html"; null if the server doesn't say.</summary>
    public string? ContentType { get; private set; }

    /// <summary>As in "utf-8"; null if the server doesn't say.</summary>
    public string? Charset { get; private set; }

    /// <summary>The lines with which the server sets some.</summary>
    public StringBuilder Cookies { get; } = new();

    /// <summary>Null if the text is no such head.</summary>
    internal static HttpHeader? Read(ReadOnlySpan<byte> text)
    {
        var head = new HttpHeader();
        if (Encoding.UTF8.GetString(text) is var lines && !string.IsNullOrWhiteSpace(lines))
            HttpUtil.SetThisHeaders(lines, head);
        return head.ResponseStatusCode > 0 ? head : null;
    }

    /// <summary>Whether the task's file follows. If so, the task learns from which byte on, and how many.</summary>
    internal WEB_REQ_CODE Judge(Task task)
    {
        if (ResponseStatusCode is not (200 or 206))
            return WEB_REQ_CODE.HttpError;
        if (IsGzip)
            return WEB_REQ_CODE.NotSupportGzip;
        if (!IsChunk && !string.IsNullOrWhiteSpace(Location))
            return WEB_REQ_CODE.NotSupportRedirection;
        if (ResponseStatusCode == 200)
            task.StartPos = 0; // the server knows no parts
        else if (RangeStart != task.StartPos)
            return WEB_REQ_CODE.HeadError;

        task.Size = ContentLength;
        return IsChunk ? WEB_REQ_CODE.Chunked : WEB_REQ_CODE.Success;
    }

    internal void Take(string line)
    {
        if (line.StartsWith("HTTP/", StringComparison.OrdinalIgnoreCase))
        {
            var words = line.Split(' ');
            if (words.Length > 1 && long.TryParse(words[1], CultureInfo.InvariantCulture, out var status))
                ResponseStatusCode = status;
            IsKept = !words[0].EndsWith("1.0", StringComparison.Ordinal);
            return;
        }

        if (line.Split(':', 2) is not [var name, var value])
            return;

        value = value.Trim();
        switch (name.ToLowerInvariant())
        {
            case "location":
                Location = value;
                break;
            case "content-encoding":
                IsGzip = value != "" && !value.Equals("identity", StringComparison.OrdinalIgnoreCase);
                break;
            case "content-length" when long.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var length):
                Announced = length;
                break;
            case "transfer-encoding":
                IsChunk = value.Contains("chunked", StringComparison.OrdinalIgnoreCase);
                break;
            case "connection":
                IsKept = !value.Contains("close", StringComparison.OrdinalIgnoreCase);
                break;
            case "set-cookie":
                Cookies.AppendLine(line);
                break;
            case "content-type":
                var parts = value.Split(';', StringSplitOptions.TrimEntries);
                ContentType = Array.Find(parts, static part => part.Contains('/'));
                Charset = Array.Find(parts, static part => part.StartsWith("charset=", StringComparison.OrdinalIgnoreCase))?["charset=".Length..];
                break;
            case "content-range" when value.Split(' ', '-') is [_, var first, ..] && long.TryParse(first, CultureInfo.InvariantCulture, out var start):
                RangeStart = start;
                break;
        }
    }
}
