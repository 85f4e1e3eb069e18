using System.Diagnostics.CodeAnalysis;
using Engine;

namespace War.Base;

/// <summary>Requests for bundles that were sent before somebody needed them.</summary>
public static class PreposeWebRequestBox
{
    private static readonly Dictionary<string, WebRequest> requests = [];

    public static bool Enabled { get; set; }

    public static void Push(string path, WebRequest request) => requests[path] = request;

    /// <summary>Hands over the request for an address, if there is one.</summary>
    public static bool Pop(string path, [NotNullWhen(true)] out WebRequest? request) => requests.Remove(path, out request);
}
