using System.Globalization;
using System.Text;

namespace War.Base.Download;

/// <summary>The heads of questions and answers in HTTP.</summary>
public static class HttpUtil
{
    /// <summary>The question for a task's file, or for the part of it that is wanted.</summary>
    /// <param name="cookies">As "name=value", with ";" between them; null for none.</param>
    public static byte[] BuildHeaders(Uri uri, Task task, string? cookies = null)
    {
        var last = task.EndPos >= task.StartPos ? task.EndPos.ToString(CultureInfo.InvariantCulture) : "";
        var cookie = IsNullOrWhiteSpace(cookies) ? "" : $"Cookie: {cookies!.ReplaceLineEndings("")}\r\n";
        return Encoding.UTF8.GetBytes(
            $"GET {uri.PathAndQuery} HTTP/1.1\r\nHost: {uri.Authority}\r\nAccept: */*\r\nReferer: {uri}\r\nUser-Agent: Mozilla/5.0 (compatible)\r\n" +
            $"Accept-Encoding: identity\r\nConnection: Keep-Alive\r\nCache-Control: no-cache\r\n{cookie}Range:bytes={task.StartPos}-{last}\r\n\r\n");
    }

    /// <summary>Notes what one line of an answer's head says, or several.</summary>
    public static void SetThisHeaders(string headText, HttpHeader httpHeader)
    {
        if (IsNullOrWhiteSpace(headText))
            throw new ArgumentException("'WithHeadersText' cannot be empty.");

        foreach (var line in headText.Split('\n'))
            httpHeader.Take(line.Trim());
    }

    /// <summary>Null if it is no place on the web.</summary>
    internal static Uri? FindAddress(Task task) =>
        Uri.TryCreate(task.Url, UriKind.Absolute, out var address) && address.Scheme is ("http" or "https") ? address : null;

    public static bool IsNullOrWhiteSpace(string? str) => string.IsNullOrWhiteSpace(str);
}
