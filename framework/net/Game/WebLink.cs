using System.Net.WebSockets;
using Engine;

namespace War.Base;

/// <summary>One connection over a WebSocket, from its beginning to its end.</summary>
internal sealed class WebLink(ISocketSink? sink, uint id)
{
    private const string Tag = "Net Debug";
    private const int BufferSize = 16 << 10;

    private static readonly TimeSpan timeForGoodbye = TimeSpan.FromSeconds(1);

    private readonly ClientWebSocket socket = new() { Options = { KeepAliveInterval = TimeSpan.FromSeconds(15), KeepAliveTimeout = TimeSpan.FromSeconds(30) } };
    private readonly CancellationTokenSource closing = new();
    private readonly Queue<QueueNode<NetData>> waiting = [];
    private int bytesWaiting;
    private Task sending = Task.CompletedTask;
    private volatile bool isOpen;
    private volatile bool isAtWork = true;
    private int isEndTold;

    public bool IsAtWork => isAtWork;

    public bool IsEndTold => Volatile.Read(ref isEndTold) != 0;

    public void Open(string address) => _ = Task.Run(() => Run(address));

    public void Send(QueueNode<NetData> node)
    {
        waiting.Enqueue(node);
        bytesWaiting += node.item!.Bytes.Length;
        if (bytesWaiting <= NetData.MostBytes)
            return;

        Fail(SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR, "the server doesn't take what is sent");
        Drop();
    }

    /// <summary>Sends the next message, if the one before is out.</summary>
    public void SendOne()
    {
        if (!isOpen || !sending.IsCompleted || !waiting.TryDequeue(out var node))
            return;

        bytesWaiting -= node.item!.Bytes.Length;
        sending = Send(node.item.Data!.item!, node);
    }

    /// <summary>Ends everything, without a word to the sink.</summary>
    public void Close()
    {
        Interlocked.Exchange(ref isEndTold, 1);
        Drop();
        _ = Task.Run(SayGoodbye);
    }

    private async Task Run(string address)
    {
        try
        {
            await socket.ConnectAsync(new Uri(address), closing.Token);
            isOpen = true;
            if (!IsEndTold)
                sink?.OnConnect(id);
            await Receive();
        }
        catch (Exception error) // of the address, of the connection, of what came, or of the sink
        {
            Fail(isOpen ? SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR : SOCKET_ERROR.SOCKET_ERROR_CONNECT_FAIL, $"WebSocket Error: {error.Message}, exception:{error}");
        }

        isOpen = false;
        socket.Dispose();
        isAtWork = false;
    }

    private async Task Receive()
    {
        var buffer = new byte[BufferSize];
        for (var length = 0; ;)
        {
            var piece = await socket.ReceiveAsync(buffer.AsMemory(length), closing.Token);
            if (piece.MessageType == WebSocketMessageType.Close)
            {
                EndByServer();
                return;
            }

            length += piece.Count;
            if (!piece.EndOfMessage)
            {
                if (length >= NetData.MostBytes)
                    throw new InvalidDataException($"A message goes on after {length} bytes.");
                if (length == buffer.Length)
                    Array.Resize(ref buffer, length * 2);
                continue;
            }

            if (length == 0) // a way to say goodbye
            {
                TellClosed();
                return;
            }

            if (!IsEndTold)
                sink?.OnReceive(id, buffer, 0, length);
            length = 0;
        }
    }

    private async Task Send(ByteData bytes, QueueNode<NetData> node)
    {
        try
        {
            await socket.SendAsync(bytes.data.AsMemory(0, bytes.nLen), WebSocketMessageType.Binary, endOfMessage: true, closing.Token).ConfigureAwait(false);
        }
        catch (Exception error) // the connection is over
        {
            Fail(SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR, "_AsyncSend error:" + error);
        }

        sink?.OnFinishSendData(node);
    }

    private async Task SayGoodbye()
    {
        closing.CancelAfter(isOpen ? timeForGoodbye : TimeSpan.Zero);
        try
        {
            if (isOpen)
                await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, closing.Token);
        }
        catch (Exception error) when (error is WebSocketException or OperationCanceledException or ObjectDisposedException)
        {
            // It had ended already.
        }
    }

    private void EndByServer()
    {
        var trouble = $"WebSocket 断开连接!!! statusCode:{(int?)socket.CloseStatus}, reason:{socket.CloseStatusDescription}";
        if (socket.CloseStatus is not WebSocketCloseStatus.NormalClosure)
        {
            Fail(SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR, trouble);
            return;
        }

        Log.Warning(trouble);
        TellClosed();
    }

    private void TellClosed()
    {
        if (Interlocked.Exchange(ref isEndTold, 1) == 0)
            sink?.OnClose(id);
    }

    /// <summary>Ends the connection and tells why, unless an end has been told already.</summary>
    private void Fail(SOCKET_ERROR reason, string trouble)
    {
        if (Interlocked.Exchange(ref isEndTold, 1) == 0)
        {
            LogDebug.LogError(trouble, Tag);
            sink?.OnConnectError(id, reason);
        }

        closing.Cancel();
    }

    private void Drop()
    {
        waiting.Clear();
        bytesWaiting = 0;
    }
}
