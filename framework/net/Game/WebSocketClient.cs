using System.Net.WebSockets;
using Engine;

namespace War.Base;

/// <summary>Speaks with a game server over a WebSocket: each message is one of the socket's.</summary>
public sealed class WebSocketClient : ISocketClient
{
    private const string Tag = "Net Debug";
    private const int BufferSize = 16 << 10;

    private static readonly TimeSpan TimeForGoodbye = TimeSpan.FromSeconds(1);

    private readonly Queue<QueueNode<NetData>> waiting = [];
    private int bytesWaiting;
    private Link? link;
    private ISocketSink? sink;
    private uint id;
    private int ending; // links that were closed and still do something

    /// <param name="serverAddress">With its scheme, as in "wss://host".</param>
    /// <param name="port">If it is negative, the address has all.</param>
    public void CreateConnection(string serverAddress, int port)
    {
        if (link != null)
            Disconnect();

        var address = port < 0 ? serverAddress : $"{serverAddress}:{port}/";
        Log.Warning("WebSocket 连接:" + address);
        Drop();
        link = new Link(this);
        Interlocked.Increment(ref ending);
        _ = Task.Run(() => link.Run(address));
    }

    public void SetSink(ISocketSink sink) => this.sink = sink;

    public void SetSocketID(uint nSocketID) => id = nSocketID;

    public void Send(QueueNode<NetData> node)
    {
        waiting.Enqueue(node);
        bytesWaiting += node.item!.Bytes.Length;
        if (bytesWaiting > NetData.MostBytes)
            link?.GiveUp();
    }

    /// <summary>Sends one message.</summary>
    public void Update() => link?.SendOne();

    public void Disconnect()
    {
        Drop();
        if (link == null)
            return;

        Log.Warning("关闭WebSocket");
        link.Close();
        link = null;
    }

    public void Close()
    {
        Disconnect();
        sink = null;
    }

    public bool CanClose() => link == null && Volatile.Read(ref ending) == 0;

    public bool IsConnected() => link != null;

    private void Drop()
    {
        waiting.Clear();
        bytesWaiting = 0;
    }

    /// <summary>One connection, from its beginning to its end.</summary>
    private sealed class Link(WebSocketClient client)
    {
        private readonly ClientWebSocket socket = new() { Options = { KeepAliveInterval = TimeSpan.FromSeconds(15), KeepAliveTimeout = TimeSpan.FromSeconds(30) } };
        private readonly CancellationTokenSource closing = new();
        private readonly ISocketSink? sink = client.sink;
        private readonly uint id = client.id;
        private Task sending = Task.CompletedTask;
        private volatile bool isOpen;
        private int isEndTold;

        public async Task Run(string address)
        {
            try
            {
                await socket.ConnectAsync(new Uri(address), closing.Token);
                isOpen = true;
                if (Volatile.Read(ref isEndTold) == 0)
                    sink?.OnConnect(id);
                await Receive();
            }
            catch (Exception error) // of the address, of the connection, of what came, or of the sink
            {
                End(isOpen ? SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR : SOCKET_ERROR.SOCKET_ERROR_CONNECT_FAIL, $"WebSocket Error: {error.Message}, exception:{error}");
            }

            isOpen = false;
            socket.Dispose();
            Interlocked.Decrement(ref client.ending);
        }

        public void SendOne()
        {
            if (!isOpen || !sending.IsCompleted || !client.waiting.TryDequeue(out var node))
                return;

            client.bytesWaiting -= node.item!.Bytes.Length;
            sending = Send(node);
        }

        /// <summary>Ends a connection over which nothing gets out.</summary>
        public void GiveUp()
        {
            End(SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR, "the server doesn't take what is sent");
            closing.Cancel();
            client.Drop();
        }

        public void Close()
        {
            Interlocked.Exchange(ref isEndTold, 1);
            _ = Task.Run(SayGoodbye);
        }

        private async Task SayGoodbye()
        {
            closing.CancelAfter(isOpen ? TimeForGoodbye : TimeSpan.Zero);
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

        private async Task Send(QueueNode<NetData> node)
        {
            try
            {
                var bytes = node.item!.Data!.item!;
                await socket.SendAsync(bytes.data.AsMemory(0, bytes.nLen), WebSocketMessageType.Binary, endOfMessage: true, closing.Token).ConfigureAwait(false);
            }
            catch (Exception error) // the connection is over
            {
                End(SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR, "_AsyncSend error:" + error);
                closing.Cancel();
            }

            sink?.OnFinishSendData(node);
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
                if (piece.EndOfMessage && length == 0)
                {
                    TellClosed();
                    return;
                }

                if (piece.EndOfMessage)
                {
                    if (Volatile.Read(ref isEndTold) == 0)
                        sink?.OnReceive(id, buffer, 0, length);
                    length = 0;
                }
                else if (length == buffer.Length)
                {
                    if (length >= NetData.MostBytes)
                        throw new InvalidDataException($"A message goes on after {NetData.MostBytes} bytes.");
                    Array.Resize(ref buffer, length * 2);
                }
            }
        }

        private void EndByServer()
        {
            var trouble = $"WebSocket 断开连接!!! statusCode:{(int?)socket.CloseStatus}, reason:{socket.CloseStatusDescription}";
            if (socket.CloseStatus is WebSocketCloseStatus.NormalClosure)
            {
                Log.Warning(trouble);
                TellClosed();
            }
            else
            {
                End(SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR, trouble);
            }
        }

        private void TellClosed()
        {
            if (Interlocked.Exchange(ref isEndTold, 1) == 0)
                sink?.OnClose(id);
        }

        private void End(SOCKET_ERROR reason, string trouble)
        {
            if (Interlocked.Exchange(ref isEndTold, 1) != 0)
                return;

            LogDebug.LogError(trouble, Tag);
            sink?.OnConnectError(id, reason);
        }
    }
}
