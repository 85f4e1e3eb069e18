using System.Net;
using System.Net.Sockets;
using Engine;

namespace War.Base;

/// <summary>One connection, from its beginning to its end: a thread reads, another writes.</summary>
internal sealed class TcpLink(TcpPacker packer, ISocketSink? sink, uint id, string kind)
{
    private const string Tag = "Net Debug";
    private const int MostFramesInBuffer = TcpPacker.BufferSize / (NetData.MESSAGE_HEAD_LEN + NetData.MESSAGE_LENFIELD_LEN);

    private readonly CancellationTokenSource closing = new();
    private readonly Queue<QueueNode<NetData>> waiting = []; // locked, also for what follows
    private readonly List<QueueNode<NetData>> taken = []; // by the thread that writes
    private readonly byte[] frames = new byte[TcpPacker.BufferSize];
    private Socket? socket;
    private int bytesWaiting;
    private int framesLength;
    private int threads;
    private int isEndTold;

    /// <summary>Whether a thread still runs.</summary>
    public bool IsAtWork => Volatile.Read(ref threads) > 0;

    public bool IsConnected => socket is { Connected: true };

    private bool IsClosed => closing.IsCancellationRequested;

    public void Open(string host, int port) => _ = Task.Run(() => Connect(host, port));

    public void Send(QueueNode<NetData> node)
    {
        bool isTooMuch;
        lock (waiting)
        {
            waiting.Enqueue(node);
            bytesWaiting += node.item!.Bytes.Length;
            isTooMuch = bytesWaiting > NetData.MostBytes;
            Monitor.Pulse(waiting);
        }

        if (isTooMuch)
            End(SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR, "the server doesn't take what is sent");
    }

    /// <summary>Ends everything, without a word to the sink.</summary>
    public void Close()
    {
        Interlocked.Exchange(ref isEndTold, 1);
        Stop();
    }

    private async Task Connect(string host, int port)
    {
        try
        {
            var addresses = await Dns.GetHostAddressesAsync(host, closing.Token);
            Log.Warning("connection :" + addresses.FirstOrDefault()?.AddressFamily);
            socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true }; // a name can have addresses of both kinds
            KeepAlive(socket);
            await socket.ConnectAsync(addresses, port, closing.Token);
        }
        catch (Exception error) // also of a wrong port or name
        {
            socket?.Dispose();
            End(SOCKET_ERROR.SOCKET_ERROR_CONNECT_FAIL, "Connected error:" + error);
            return;
        }

        Log.Warning($"{kind} Connected：".TrimStart());
        lock (waiting)
            Drop();
        Volatile.Write(ref threads, 2);
        if (!IsClosed)
            sink?.OnConnect(id);
        Start(Receive);
        Start(SendWaiting);
    }

    /// <summary>A server that is gone without a word is found out within a minute, even if nobody sends.</summary>
    private static void KeepAlive(Socket socket)
    {
        socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, 30);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, 5);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, 5);
        if (OperatingSystem.IsLinux())
            socket.SetRawSocketOption(6, 18, BitConverter.GetBytes(55_000)); // also if it doesn't confirm what was sent
    }

    private void Start(Action work) => new Thread(() =>
    {
        try
        {
            work();
        }
        catch (Exception error) // of the connection, of what came, or of the sink
        {
            End(SOCKET_ERROR.SOCKET_ERROR_CONNECT_ERROR, $"{work.Method.Name}: {error}");
        }

        if (Interlocked.Decrement(ref threads) == 0)
            socket!.Dispose();
    }) { IsBackground = true, Name = "game server" }.Start();

    private void Receive()
    {
        var pool = new MemPool();
        pool.Create();
        pool.SetMaxQueueSize(MostFramesInBuffer); // so many messages can come at once
        var buffer = new byte[TcpPacker.BufferSize];
        while (!IsClosed)
        {
            var count = socket!.Receive(buffer);
            if (count == 0)
            {
                if (Interlocked.Exchange(ref isEndTold, 1) == 0)
                    sink?.OnClose(id);
                return;
            }

            packer.Unpack(buffer, count, pool);
            while (!IsClosed && packer.RecvQueue.Pop() is { } message)
            {
                sink?.OnReceive(id, message.item!.data, 0, message.item.nLen);
                pool.Recycle(message);
            }
        }
    }

    private void SendWaiting()
    {
        var send = Write;
        while (Take())
        {
            try
            {
                foreach (var node in taken)
                    packer.Cut(node.item!.Data!.item!.data, node.item.Bytes.Length, send);
                Flush();
            }
            finally
            {
                foreach (var node in taken)
                    sink?.OnFinishSendData(node);
            }
        }
    }

    /// <summary>Waits for messages and takes as many as go out together.</summary>
    /// <returns>False at the end.</returns>
    private bool Take()
    {
        taken.Clear();
        lock (waiting)
        {
            while (waiting.Count == 0 && !IsClosed)
                Monitor.Wait(waiting);
            for (var length = 0; !IsClosed && length < TcpPacker.BufferSize && waiting.TryDequeue(out var node); taken.Add(node))
                length += node.item!.Bytes.Length;
            foreach (var node in taken)
                bytesWaiting -= node.item!.Bytes.Length;
        }

        return taken.Count > 0;
    }

    private void Write(byte[] data, int at, int length)
    {
        var packed = packer.Pack(data, at, length, frames, framesLength);
        if (packed == 0)
        {
            Flush();
            packed = packer.Pack(data, at, length, frames, framesLength);
        }

        framesLength += packed;
    }

    private void Flush()
    {
        for (var sent = 0; sent < framesLength;)
            sent += socket!.Send(frames, sent, framesLength - sent, SocketFlags.None);
        framesLength = 0;
    }

    /// <summary>Tells of a failure, unless an end has been told already.</summary>
    private void End(SOCKET_ERROR reason, string trouble)
    {
        if (Interlocked.Exchange(ref isEndTold, 1) == 0)
        {
            LogDebug.LogError(trouble, Tag);
            sink?.OnConnectError(id, reason);
        }

        Stop();
    }

    private void Stop()
    {
        closing.Cancel();
        lock (waiting)
        {
            Drop();
            Monitor.PulseAll(waiting);
        }

        try
        {
            if (IsConnected)
                socket!.Shutdown(SocketShutdown.Both);
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            // It had ended already.
        }
    }

    private void Drop()
    {
        waiting.Clear();
        bytesWaiting = 0;
    }
}
