using Engine;

namespace War.Base;

/// <summary>Speaks with a game server over TCP.</summary>
public class TCPSocketClient : ISocketClient
{
    private readonly List<TcpLink> ended = []; // and perhaps still at work
    private TcpLink? link;
    private ISocketSink? sink;
    private uint id;

    private protected virtual string Kind => "";

    public void CreateConnection(string serverAddress, int port)
    {
        Disconnect();
        Log.Warning("CreateConnection：");
        link = new TcpLink(CreatePacker(), sink, id, Kind);
        link.Open(IP.GetIpV6(serverAddress), port);
    }

    public void SetSink(ISocketSink sink) => this.sink = ScriptSink.For(sink);

    public void SetSocketID(uint nSocketID) => id = nSocketID;

    /// <summary>May be called on any thread. What is sent before the connection stands is dropped.</summary>
    public void Send(QueueNode<NetData> node) => link?.Send(node);

    public void Disconnect()
    {
        if (link == null)
            return;

        Log.Warning($"关闭{Kind}TCPsocket：");
        link.Close();
        ended.Add(link);
        link = null;
    }

    public void Close()
    {
        Log.Warning("Close socket：");
        Disconnect();
        sink = null;
    }

    public bool CanClose() => link is not { IsAtWork: true } && !ended.Exists(static link => link.IsAtWork);

    public bool IsConnected() => link is { IsConnected: true };

    public void Update()
    {
    }

    private protected virtual TcpPacker CreatePacker() => new();
}

/// <summary>The same with the newer frames.</summary>
public sealed class TCPSocketClientNew : TCPSocketClient
{
    private protected override string Kind => "New";

    private protected override TcpPacker CreatePacker() => new TcpPackerNew();
}
