using System.Diagnostics.CodeAnalysis;
using Engine;

namespace War.Base;

/// <summary>Requests for bundles that were sent before somebody needed them, by their addresses.</summary>
public static class PreposeWebRequestBox
{
    private static readonly Dictionary<string, WebRequest> requests = [];
    private static readonly HashSet<string> asked = [];

    static PreposeWebRequestBox() => Game.Ended += static () =>
    {
        Enabled = false;
        requests.Clear();
        asked.Clear();
    };

    /// <summary>Whether the bundle manager looks here.</summary>
    public static bool Enabled { get; set; }

    public static int Count => requests.Count;

    /// <returns>Whether it was taken.</returns>
    public static bool Push(string url, WebRequest request, bool replace)
    {
        if (string.IsNullOrEmpty(url) || (!replace && requests.ContainsKey(url)))
            return false;

        requests[url] = request;
        Log.Info($"[预并发下载] 塞入 {Time.RealNow}-{url}-{Count}");
        return true;
    }

    /// <summary>Hands over the request for an address, if there is one, and remembers that somebody asked.</summary>
    public static bool Pop(string url, [NotNullWhen(true)] out WebRequest? request)
    {
        request = null;
        if (string.IsNullOrEmpty(url))
            return false;

        asked.Add(url);
        if (!requests.Remove(url, out request))
            return false;

        Log.Info($"[预并发下载] 取出 {Time.RealNow}-{url}-{request.IsDone}-{request.Error ?? "Success"}-{Count}");
        return true;
    }

    public static bool Contains(string url) => !string.IsNullOrEmpty(url) && requests.ContainsKey(url);

    public static bool HasEverPoped(string url) => !string.IsNullOrEmpty(url) && asked.Contains(url);

    public static void ClearRecord(string url) => asked.Remove(url);

    public static void ClearRecordAll() => asked.Clear();

    public static void Dispose(string url)
    {
        if (requests.Remove(url, out var request))
            request.Dispose();
    }

    public static void DisposeAll()
    {
        foreach (var request in requests.Values)
            request.Dispose();
        requests.Clear();
    }
}
