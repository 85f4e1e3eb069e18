using Engine;
using Scripting;

namespace War.Base;

/// <summary>Brings a script's sink on the main thread what clients tell on others.</summary>
internal sealed class ScriptSink(ISocketSink sink) : ISocketSink
{
    public static ISocketSink For(ISocketSink sink) => ScriptTable.IsBehind(sink) ? new ScriptSink(sink) : sink;

    public void OnReceive(uint nSocketID, byte[] buffer, int nOffset, int size)
    {
        var message = buffer[nOffset..(nOffset + size)]; // the buffer is filled anew
        MainThread.Post(() => sink.OnReceive(nSocketID, message, 0, size));
    }

    public void OnConnect(uint nSocketID) => MainThread.Post(() => sink.OnConnect(nSocketID));

    public void OnClose(uint nSocketID) => MainThread.Post(() => sink.OnClose(nSocketID));

    public void OnConnectError(uint nSocketID, SOCKET_ERROR eReason) => MainThread.Post(() => sink.OnConnectError(nSocketID, eReason));

    public void OnReconnect(uint nSocketID) => MainThread.Post(() => sink.OnReconnect(nSocketID));

    public void OnFinishSendData(QueueNode<NetData> node) => MainThread.Post(() => sink.OnFinishSendData(node));
}
