using System.Globalization;
using System.Text;
using Engine;

namespace BoxRunner;

/// <summary>What the statistics service is asked for.</summary>
public enum RPC
{
    RPCLevel = 1001,
    RPCLogin,
    RPCUpScore,
    RPCRanking,
}

public abstract class RequestData;

public class ResponseData
{
    /// <summary>Empty if all went well.</summary>
    public string error = "";
}

/// <summary>Tells of a level; "-1" stands for what there is nothing to tell of.</summary>
public sealed class LevelRequest : RequestData
{
    public int gameId = 10015;
    public string deviceType = "ios";
    public string deviceId = "";
    public string startLevel = "-1";
    public string finishLevel = "-1";
    public string failLevel = "-1";
    public string timeStamp = "-1";
}

public sealed class LevelResponse : ResponseData
{
    public string deviceID = "";
}

/// <summary>Tells the statistics service that the game has been opened.</summary>
public sealed class HTTP : Component
{
    /// <summary>Where that service is; without it, nothing is sent.</summary>
    public string url = "";

    /// <summary>In seconds.</summary>
    public int timeOut = 5;

    public string level = "1";

    /// <summary>What the service knows this device as.</summary>
    public string deviceId = "";

    public static HTTP Instance => Scene.Get<HTTP>();

    /// <param name="callback">Gets the answer; if there is none, one that has only an error.</param>
    public void Send<T>(RPC rpc, RequestData requestData, Action<T>? callback = null) where T : ResponseData, new() =>
        StartRoutine(SendData($$"""{"rpc":{{(int)rpc}},"msgs":{{Json.Write(requestData)}}}""", callback));

    public void MyStatisticsLevel()
    {
        var timeStamp = Math.Round((DateTime.Now - DateTime.UnixEpoch.ToLocalTime()).TotalMilliseconds, MidpointRounding.AwayFromZero);
        var request = new LevelRequest
        {
            deviceType = "android",
            deviceId = deviceId.Length > 0 ? deviceId : Device.Id[..15].ToUpperInvariant(),
            startLevel = level,
            timeStamp = timeStamp.ToString(CultureInfo.InvariantCulture),
        };
        Send<LevelResponse>(RPC.RPCLevel, request);
    }

    protected override void OnStart()
    {
        if (url.Length > 0)
            MyStatisticsLevel();
    }

    private IEnumerator<Wait> SendData<T>(string data, Action<T>? callback) where T : ResponseData, new()
    {
        Log.Info("发送..." + data);
        using var request = WebRequest.Post(url, Encoding.UTF8.GetBytes(data), "application/json");
        request.TimeLimit = timeOut;
        yield return Wait.For(request.Send());

        if (callback == null)
            yield break;
        if (request.Status == 0)
        {
            callback(new T { error = request.Error ?? "" });
        }
        else if (request.Status == 200)
        {
            Log.Info("接收..." + request.Text);
            if (Json.Read<Answer<T>>(request.Text)?.msgs is { } answer)
                callback(answer);
        }
    }

    private sealed class Answer<T> where T : ResponseData
    {
        public T? msgs = null;
    }
}
