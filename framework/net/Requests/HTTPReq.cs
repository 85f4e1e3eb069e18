using System.Text;
using System.Text.Json;
using Engine;
using War.Base;

namespace War.Script;

/// <summary>Requests of scripts, whose answers a function gets. Those that return steps are started by the scripts.</summary>
public sealed class HTTPReq : Component
{
    private const int TimeLimit = 5;

    /// <summary>Pictures that have come, by their addresses.</summary>
    public Dictionary<string, Sprite> downSpriteDic { get; } = [];

    /// <inheritdoc cref="downSpriteDic"/>
    public Dictionary<string, Texture> downRawImageDic { get; } = [];

    public void RequestRecord(string url, Action<string>? callback) => StartRoutine(Req(url, callback));

    /// <param name="callback">Also gets whether the request has failed.</param>
    public void RequestRecord_Raw(string url, Action<byte[], bool>? callback) => StartRoutine(Req_Raw(url, callback));

    /// <param name="callback">Gets the text, what went wrong, and the bytes.</param>
    public void RequestRecord_Timeout(string url, int timeout, Action<string, string?, byte[]>? callback) => StartRoutine(Req_Timeout(url, timeout, callback));

    public void RequestFriendsRecords(string url, string[] roleids, Action<string>? callback) => StartRoutine(ReqPost(url, roleids, callback));

    /// <inheritdoc cref="RequestRecord_Timeout"/>
    public void HttpPostJson(string url, string jsonData, Action<string, string?, byte[]>? callback) => StartRoutine(PostJson(url, jsonData, callback));

    /// <param name="callback">Is only called if the picture comes.</param>
    public void DownLoadImage(string url, Action<Sprite>? callback) => StartRoutine(DownSprite(url, callback));

    /// <inheritdoc cref="DownLoadImage"/>
    public void DownLoadRawImage(string url, Action<Texture>? callback) => StartRoutine(DownRawImage(url, callback));

    /// <summary>Calls back when some work of the engine is done, as a load or a request.</summary>
    public Routine StartFrameRoutine(Task asyOperation, Action? callback) => StartRoutine(CorotineHandler(asyOperation, callback));

    public IEnumerator<Wait> Req(string url, Action<string>? callback)
    {
        using var load = new WebLoad(url, TimeLimit);
        yield return Wait.For(load.Done);
        if (load.error != null)
            Log.Info(url + load.error);
        callback?.Invoke(Encoding.UTF8.GetString(load.bytes));
    }

    public IEnumerator<Wait> Req_Raw(string url, Action<byte[], bool>? callback)
    {
        using var load = new WebLoad(url, TimeLimit);
        yield return Wait.For(load.Done);
        if (load.error != null)
            Log.Error(url + load.error);
        callback?.Invoke(load.bytes, load.error != null);
    }

    public IEnumerator<Wait> Req_Timeout(string url, int timeout, Action<string, string?, byte[]>? callback)
    {
        using var request = WebRequest.Get(url);
        request.TimeLimit = timeout;
        yield return Wait.For(request.Send());
        callback?.Invoke(request.Text, request.Error, request.Bytes);
    }

    public IEnumerator<Wait> ReqPost(string url, string[] roleids, Action<string>? callback)
    {
        using var request = WebRequest.Post(url, JsonSerializer.SerializeToUtf8Bytes(roleids), "application/json");
        yield return Wait.For(request.Send());
        if (request.Error != null)
            Log.Info(url + request.Error);
        callback?.Invoke(Encoding.UTF8.GetString(request.Bytes));
    }

    public IEnumerator<Wait> PostJson(string url, string jsonData, Action<string, string?, byte[]>? callback)
    {
        using var request = WebRequest.PostJson(url, jsonData);
        yield return Wait.For(request.Send());
        callback?.Invoke(request.Text, request.Error, request.Bytes);
    }

    public IEnumerator<Wait> DownSprite(string url, Action<Sprite>? callback)
    {
        var sprite = downSpriteDic.GetValueOrDefault(url);
        if (sprite == null || sprite.Texture == null) // some may have been destroyed
        {
            using var load = new WebLoad(url, TimeLimit);
            yield return Wait.For(load.Done);
            var texture = load.error == null ? load.texture : null;
            if (texture == null)
                yield break;
            downSpriteDic[url] = sprite = texture.Whole;
        }

        callback?.Invoke(sprite);
    }

    public IEnumerator<Wait> DownRawImage(string url, Action<Texture>? callback)
    {
        var texture = downRawImageDic.GetValueOrDefault(url);
        if (texture == null)
        {
            using var request = WebRequest.Get(url);
            yield return Wait.For(request.Send());
            texture = request.Error == null ? request.GetPicture() : null;
            if (texture == null)
            {
                Log.Error("DownRawImage Error:" + request.Error);
                yield break;
            }

            downRawImageDic[url] = texture;
        }

        callback?.Invoke(texture);
    }

    public IEnumerator<Wait> CorotineHandler(Task asyOperation, Action? callback)
    {
        yield return Wait.For(asyOperation);
        try
        {
            callback?.Invoke();
        }
        catch (Exception error)
        {
            Log.Error("CorotineHandler exception:" + error.Message);
        }
    }
}
