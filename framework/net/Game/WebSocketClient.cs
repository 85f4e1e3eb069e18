using Engine;

namespace War.Base;

/// <summary>Speaks with a game server over a WebSocket: each message is one of the socket's, and each frame sends one.</summary>
public sealed class WebSocketClient : ISocketClient
{
    private readonly List<WebLink> ended = []; // and perhaps still at work
    private WebLink? link;
    private ISocketSink? sink;
    private uint id;

    /// <param name="serverAddress">With its scheme, as in "wss://host".</param>
    /// <param name="port">If it is negative, the address has all.</param>
    public void CreateConnection(string serverAddress, int port)
    {
        Disconnect();
        var address = port < 0 ? serverAddress : $"{serverAddress}:{port}/";
        Log.Warning("WebSocket 连接:" + address);
        link = new WebLink(sink, id);
        link.Open(address);
    }

    public void SetSink(ISocketSink sink) => this.sink = ScriptSink.For(sink);

    public void SetSocketID(uint nSocketID) => id = nSocketID;

    public void Send(QueueNode<NetData> node) => link?.Send(node);

    public void Update() => link?.SendOne();

    public void Disconnect()
    {
        if (link == null)
            return;

        Log.Warning("关闭WebSocket");
        link.Close();
        ended.Add(link);
        link = null;
    }

    public void Close()
    {
        Disconnect();
        sink = null;
    }

    public bool CanClose() => link == null && !ended.Exists(static link => link.IsAtWork);

    /// <summary>Also while it connects.</summary>
    public bool IsConnected() => link is { IsEndTold: false };
}
