using System.Diagnostics.CodeAnalysis;
using Engine;

namespace War.Base;

/// <summary>Requests for bundles that were sent before somebody needed them, by their addresses.</summary>
public static class PreposeWebRequestBox
{
    /// <summary>Whether the bundle manager looks here.</summary>
    public static bool Enabled
    {
        get => Now.IsEnabled;
        set => Now.IsEnabled = value;
    }

    public static int Count => Now.Requests.Count;

    private static State Now => Statics<State>.Now;

    /// <returns>Whether it was taken.</returns>
    public static bool Push(string url, WebRequest request, bool replace)
    {
        if (string.IsNullOrEmpty(url) || (!replace && Now.Requests.ContainsKey(url)))
            return false;

        Now.Requests[url] = request;
        Log.Info($"[预并发下载] 塞入 {Time.RealNow}-{url}-{Count}");
        return true;
    }

    /// <summary>Hands over the request for an address, if there is one, and remembers that somebody asked.</summary>
    public static bool Pop(string url, [NotNullWhen(true)] out WebRequest? request)
    {
        request = null;
        if (string.IsNullOrEmpty(url))
            return false;

        Now.Asked.Add(url);
        if (!Now.Requests.Remove(url, out request))
            return false;

        Log.Info($"[预并发下载] 取出 {Time.RealNow}-{url}-{request.IsDone}-{request.Error ?? "Success"}-{Count}");
        return true;
    }

    public static bool Contains(string url) => !string.IsNullOrEmpty(url) && Now.Requests.ContainsKey(url);

    public static bool HasEverPoped(string url) => !string.IsNullOrEmpty(url) && Now.Asked.Contains(url);

    public static void ClearRecord(string url) => Now.Asked.Remove(url);

    public static void ClearRecordAll() => Now.Asked.Clear();

    public static void Dispose(string url)
    {
        if (Now.Requests.Remove(url, out var request))
            request.Dispose();
    }

    public static void DisposeAll()
    {
        foreach (var request in Now.Requests.Values)
            request.Dispose();
        Now.Requests.Clear();
    }

    private sealed class State
    {
        public bool IsEnabled;

        public Dictionary<string, WebRequest> Requests { get; } = [];

        public HashSet<string> Asked { get; } = [];
    }
}
