using System.Text;
using System.Text.Json.Nodes;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;

public enum EHttpMethod
{
    Get,
    Post,
}

/// <summary>What is asked of a server, and where else if it doesn't answer.</summary>
public sealed class HttpData(string url)
{
    /// <summary>In milliseconds.</summary>
    public int timeout = 5000;
    public string contentType = "application/json;charset=UTF-8";

    /// <summary>Whether what is posted is enciphered.</summary>
    public bool isEncrypt = true;

    private readonly List<string> urls = [url];
    private readonly StringBuilder query = new();
    private JsonObject? json;
    private int urlIndex;
    private int maxRetries = 2;
    private int retries = 2;

    public EHttpMethod method { get; set; }

    /// <summary>How often each address is tried again.</summary>
    public int retryCount
    {
        set => maxRetries = retries = value;
    }

    public string body => json?.ToJsonString() ?? "";

    /// <summary>A path at any of several servers.</summary>
    /// <param name="servers">With "," between them.</param>
    public static HttpData To(string servers, string path)
    {
        var addresses = servers.Split(',').Select(server => server.TrimEnd('/') + path).ToList();
        var data = new HttpData(addresses[0]);
        addresses.Skip(1).ToList().ForEach(data.AddCandidateUrl);
        return data;
    }

    /// <summary>%, then two digits, for each byte.</summary>
    public static string UrlEncode(string value) => string.Concat(Encoding.UTF8.GetBytes(value).Select(static part => $"%{part:x2}"));

    public void AddCandidateUrl(string url) => urls.Add(url);

    public void AddPostData(string key, string value) => (json ??= [])[key] = value;

    public void AddPostData(string key, int value) => (json ??= [])[key] = value;

    public void AddGetData(string key, string value) => query.Append(query.Length == 0 ? '?' : '&').Append(key).Append('=').Append(UrlEncode(value));

    public string GetSB() => query.ToString();

    public string GetCurUrl() => urls[urlIndex];

    /// <summary>Whether a failed request is to be tried again, perhaps at another address.</summary>
    public bool CheckRetryUrl()
    {
        if (--retries >= 0)
            return true;
        if (urlIndex + 1 >= urls.Count)
            return false;

        urlIndex++;
        retries = maxRetries;
        return true;
    }
}
