using System.Globalization;
using System.Text;

namespace Peers;

/// <summary>A request as it comes over HTTP.</summary>
internal sealed record HttpCall(string Method, string Path, string Version, Dictionary<string, string> Headers, byte[] Body)
{
    private const int MostBytes = 16 << 10;

    /// <summary>As all do that speak HTTP 1.0.</summary>
    public bool ClosesAfterwards => Version == "HTTP/1.0" || Headers.GetValueOrDefault("Connection") == "close";

    /// <returns>Null if nothing comes any more.</returns>
    public static async Task<HttpCall?> Read(Stream stream)
    {
        var text = new StringBuilder();
        var next = new byte[1];
        while (!EndsWithEmptyLine(text))
        {
            if (await stream.ReadAsync(next) == 0)
                return null;
            if (text.Length == MostBytes)
                throw new IOException("The head of a request is too long.");
            text.Append((char)next[0]);
        }

        var lines = text.ToString().Split("\r\n");
        var words = lines[0].Split(' ');
        if (words.Length != 3)
            throw new IOException($"\"{lines[0]}\" is no request.");

        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        foreach (var line in lines[1..])
            if (line.Split(':', 2) is [var name, var value])
                headers[name] = value.Trim();
        var body = new byte[int.Parse(headers.GetValueOrDefault("Content-Length", "0"), CultureInfo.InvariantCulture)];
        await stream.ReadExactlyAsync(body);
        return new HttpCall(words[0], Uri.UnescapeDataString(words[1].Split('?')[0].TrimStart('/')), words[2], headers, body);
    }

    private static bool EndsWithEmptyLine(StringBuilder text) =>
        text.Length >= 4 && text[^1] == '\n' && text[^2] == '\r' && text[^3] == '\n';
}
