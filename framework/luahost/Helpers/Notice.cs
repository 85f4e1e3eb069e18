using System.Text;
using Engine;

namespace War.Script;

/// <summary>Fetches texts for scripts, as the game's news, even if this object goes away meanwhile.</summary>
public sealed class Notice : Component
{
    /// <summary>The number of the last request.</summary>
    [NotStored] public int requestIndex;

    /// <summary>What has been asked for and hasn't come, by its number.</summary>
    public Dictionary<int, UrlItem> requestList { get; } = [];

    public void GetJson(string url, Action<string> callback)
    {
        if (string.IsNullOrEmpty(url))
        {
            Log.Error("url为空");
            return;
        }

        requestList[++requestIndex] = new UrlItem(url, callback);
        Component host = MainLoop.Instance != null ? MainLoop.Instance : this;
        host.StartRoutine(ReqGetJson(requestIndex));
    }

    public IEnumerator<Wait> ReqGetJson(int index)
    {
        if (!requestList.TryGetValue(index, out var item))
            yield break;

        using var request = WebRequest.Get(item.url);
        yield return Wait.For(request.Send());
        requestList.Remove(index);
        item.reqGetJsonAction(Encoding.UTF8.GetString(request.Bytes));
    }

    /// <param name="reqGetJsonAction">Gets the text.</param>
    public sealed record UrlItem(string url, Action<string> reqGetJsonAction);
}
