/*
 * Carries datagrams between the main thread and a UDP socket. Run finds the address, connects the
 * socket, starts a thread for SendAll and then stays in Receive until the link is closed. Send
 * puts copies in toSend, from which SendAll takes them; what Receive pushes is seen by Take only
 * after a call of Switch. Close cancels both directions, and IsAtWork turns false once Run has
 * disposed the socket.
 */
using System.Net;
using System.Net.Sockets;
using Engine;

namespace War.Base;

/// <summary>Datagrams to and from one server. A thread sends them, and a sign of life if nobody else does for a while.</summary>
internal sealed class UdpLink
{
    /// <summary>
    /// Longer than UDPSocketClient.RESEND_HEART, so the client's own signs come first while its
    /// Update runs. The thread's sign goes out when the main thread stalls.
    /// </summary>
    private const int SilenceMs = 2000;
    /// <summary>
    /// More than a UDP datagram can hold, so none is cut short.
    /// </summary>
    private const int LongestDatagram = 1 << 16;
    /// <summary>
    /// Beyond this many untaken datagrams Receive drops new ones, which bounds the memory while
    /// nobody calls Take.
    /// </summary>
    private const int MostWaiting = 4096;

    private readonly CancellationTokenSource closing = new();
    private readonly ThreadDataSwap buffers = new();
    private readonly Queue<QueueNode<ByteData>> toSend = []; // locked
    private readonly SwitchQueue<byte[]> received = new(128);
    private Socket? socket;
    private int receivedCount;
    private int isAtWork = 1;

    public UdpLink(string host, int port, byte[] signOfLife)
    {
        SignOfLife = signOfLife;
        buffers.Create();
        _ = Task.Run(() => Run(host, port));
    }

    public byte[] SignOfLife { get; set; }

    public bool IsAtWork => Volatile.Read(ref isAtWork) != 0;

    /// <summary>Has the thread send a datagram. To be called on the main thread.</summary>
    public void Send(ReadOnlySpan<byte> datagram)
    {
        buffers.Update();
        var node = buffers.Aloc(datagram.Length);
        datagram.CopyTo(node.item!.data);
        // SendAll sends just this many bytes of the node's data, then gives the node back to
        // buffers.
        node.item.nLen = datagram.Length;
        lock (toSend)
        {
            toSend.Enqueue(node);
            Monitor.Pulse(toSend);
        }
    }

    public void SendNow(byte[] datagram)
    {
        try
        {
            // Sends nothing before Run has made the socket.
            socket?.Send(datagram);
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException)
        {
            Log.Warning("Send message error: " + error.Message);
        }
    }

    /// <summary>Brings what has come until now; then <see cref="Take"/> gives it.</summary>
    public void Switch() => received.Switch();

    public byte[]? Take()
    {
        if (received.Empty())
            return null;

        Interlocked.Decrement(ref receivedCount);
        return received.Pop();
    }

    public void Close()
    {
        // Cancelling comes before the pulse: a sender that is woken, or reaches the lock later,
        // finds it and ends instead of waiting on.
        closing.Cancel();
        lock (toSend)
        {
            toSend.Clear();
            Monitor.PulseAll(toSend);
        }
    }

    private async Task Run(string host, int port)
    {
        try
        {
            var address = (await Dns.GetHostAddressesAsync(host, closing.Token))[0];
            socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            // Connecting a UDP socket sends nothing. It fixes the other end, so that Send needs no
            // address and datagrams from elsewhere are left out.
            await socket.ConnectAsync(new IPEndPoint(address, port), closing.Token);
            new Thread(SendAll) { IsBackground = true, Name = "game server" }.Start();
            await Receive(socket);
        }
        catch (Exception error) // of the name or the port; then no answer comes
        {
            if (!closing.IsCancellationRequested)
                Log.Error(error, $"{host}:{port}");
        }

        socket?.Dispose();
        Volatile.Write(ref isAtWork, 0);
    }

    private async Task Receive(Socket socket)
    {
        var buffer = new byte[LongestDatagram];
        while (true)
        {
            try
            {
                var count = await socket.ReceiveAsync(buffer, closing.Token);
                if (Volatile.Read(ref receivedCount) >= MostWaiting)
                    continue; // as if it had got lost

                // Counted before the push, so that Take can't count it down first.
                Interlocked.Increment(ref receivedCount);
                // The range copies the bytes, so buffer is free for the next datagram.
                received.Push(buffer[..count]);
            }
            catch (SocketException)
            {
                // Nobody was there to take a datagram. The next may be.
            }
        }
    }

    private void SendAll()
    {
        while (!closing.IsCancellationRequested)
        {
            QueueNode<ByteData>? node;
            lock (toSend)
            {
                // Waits until Send or Close pulses or SilenceMs have passed. In the last case node
                // stays null, and the sign of life goes out.
                if (toSend.Count == 0 && !closing.IsCancellationRequested)
                    Monitor.Wait(toSend, SilenceMs);
                toSend.TryDequeue(out node);
            }

            if (closing.IsCancellationRequested)
                return;

            try
            {
                if (node != null)
                    socket!.Send(node.item!.data, node.item.nLen, SocketFlags.None);
                else
                    socket!.Send(SignOfLife);
            }
            catch (SocketException)
            {
                // As if it had got lost.
            }
            catch (ObjectDisposedException)
            {
                return;
            }

            if (node != null)
                buffers.Recycle(node);
        }
    }
}
