/*
 * Keeps one connection to a game server going, driven by Update: unless it is called again and
 * again, no message is handed on and no timeout is noticed. CreateConnection opens a UdpLink, and
 * Update asks for a conversation until an answer brings its number; from then on GoOn feeds
 * datagrams to KCP and hands whole messages to the sink. The fields link and kcp tell the state:
 * no link means unconnected, a link without kcp waiting, both connected. Failures found in Update
 * go through End, which closes the link before it tells the sink.
 */
using Engine;

namespace War.Base;

/// <summary>
/// Speaks with a game server over UDP. Until the server answers with the number of a conversation, the client asks for one; then KCP brings
/// the messages. Datagrams of four bytes are signs between the two. <see cref="War.Script.Net"/> doesn't offer it.
/// </summary>
public sealed class UDPSocketClient : ISocketClient
{
    // In milliseconds, but for the frames.
    public const uint CONNECT_TIMEOUT = 5000;
    public const uint RESEND_CONNECT = 500;
    public const uint RECEIVE_TIMEOUT = 10000;
    public const uint RESEND_HEART = 1000;
    /// <summary>
    /// Counts calls of Update. Together with RECEIVE_TIMEOUT it keeps one long stall from ending
    /// the connection: after a frame of 12 seconds the time is up, but framesSinceReceived may be
    /// only 1.
    /// </summary>
    public const uint RECEIVE_FRAME_OUT = 300;

    private static readonly byte[] handshake = [0, 0, 0, 0];
    private static readonly byte[] heartbeat = [1, 1, 1, 1];
    private static readonly byte[] goodbye = [2, 2, 2, 2];

    /// <summary>
    /// Closed links stay here so that CanClose can ask whether their tasks have finished.
    /// </summary>
    private readonly List<UdpLink> ended = [];
    private UdpLink? link;
    private Kcp? kcp;
    private ISocketSink? sink;
    private uint id;
    private byte[] buffer = new byte[1 << 14];
    private uint begun;
    private uint lastSign;
    private uint lastReceived;
    private int framesSinceReceived;
    private uint nextUpdate;
    private bool isUpdateDue;

    public enum cliEvent
    {
        Connected = 0,
        ConnectFailed = 1,
        Disconnect = 2,
        RcvMsg = 3,
    }

    /// <summary>Milliseconds since 1970, without the upper bits.</summary>
    public static uint iclock() => (uint)DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

    public static string dump_bytes(byte[] buf, int size) => string.Concat(buf.Take(size).Select(static value => value + " "));

    public void CreateConnection(string serverAddress, int port)
    {
        Disconnect();
        link = new UdpLink(serverAddress, port, handshake);
        begun = lastReceived = iclock();
        // Puts the last sign 501 ms back, so that the first Update finds more than RESEND_CONNECT
        // gone by and asks at once.
        lastSign = begun - RESEND_CONNECT - 1;
    }

    public void SetSink(ISocketSink sink) => this.sink = sink;

    public void SetSocketID(uint nSocketID) => id = nSocketID;

    public void Send(QueueNode<NetData> node) => throw new NotImplementedException("public void Send(QueueNode<NetData> node) not implemented!");

    /// <summary>Sends a message to a server that has answered.</summary>
    public void Send(byte[] data, int nSize)
    {
        if (kcp == null)
        {
            Log.Warning("TCP::Send()-->mKcp==null");
            return;
        }

        if (!kcp.Send(data.AsSpan(0, nSize)))
            throw new ArgumentException($"A message of {nSize} bytes is too long to be sent over UDP.");
        // Queued data goes out in kcp.Update, so the next Update runs it without waiting for
        // nextUpdate.
        isUpdateDue = true;
    }

    /// <summary>
    /// Drops the connection without telling the server or the sink.
    /// </summary>
    public void Disconnect()
    {
        if (link == null)
            return;

        link.Close();
        ended.Add(link);
        link = null;
        kcp = null;
    }

    public void Close()
    {
        Disconnect();
        sink = null;
    }

    public bool CanClose() => link == null && !ended.Exists(static link => link.IsAtWork);

    public void Update() => Update(iclock());

    internal void Update(uint now)
    {
        if (link == null)
            return;

        framesSinceReceived++;
        link.Switch();
        if (kcp == null)
            WaitForAnswer(link, now);
        else
            GoOn(link, kcp, now);
    }

    private void WaitForAnswer(UdpLink link, uint now)
    {
        if (now - begun > CONNECT_TIMEOUT)
        {
            End(SOCKET_ERROR.SOCKET_ERROR_CONNECT_FAIL);
            return;
        }

        GiveSign(link, handshake, RESEND_CONNECT, now);
        if (link.Take() is not { } answer)
            return;

        // The first four bytes in the machine's byte order: 5, 0, 0, 0 gives 5 on a little-endian
        // one. Shorter answers count as 0, which is refused, and the client goes on asking until
        // the timeout.
        var conversation = answer.Length >= 4 ? BitConverter.ToUInt32(answer) : 0;
        if (conversation == 0)
        {
            Log.Error("inlvaid connect back packet");
            return;
        }

        kcp = new Kcp(conversation, link.Send);
        // From here on the link's own thread fills silences with heartbeats instead of handshakes.
        link.SignOfLife = heartbeat;
        (lastReceived, framesSinceReceived, isUpdateDue) = (now, 0, true);
        sink?.OnConnect(id);
    }

    private void GoOn(UdpLink link, Kcp kcp, uint now)
    {
        while (link.Take() is { } datagram)
        {
            (lastReceived, framesSinceReceived, isUpdateDue) = (now, 0, true);
            if (datagram.AsSpan().SequenceEqual(goodbye))
            {
                Log.Warning("recive disconnect data....");
                End(SOCKET_ERROR.SOCKET_ERROR_SERVER_HANDSHAKE_DISCONNECT);
                return;
            }

            // Signs and shorter datagrams show that the server lives, but carry nothing for KCP.
            if (datagram.Length <= 4)
                continue;

            kcp.Input(datagram);
            Receive(kcp);
            if (this.kcp != kcp)
                return; // the sink has ended it
        }

        // The signed difference outlasts the wrap of the clock: with nextUpdate 4294967290 and now
        // 4 it is 10, so the update is due.
        if (isUpdateDue || (int)(now - nextUpdate) >= 0)
        {
            kcp.Update(now);
            (nextUpdate, isUpdateDue) = (kcp.Check(now), false);
        }

        if (now - lastReceived > RECEIVE_TIMEOUT && framesSinceReceived > RECEIVE_FRAME_OUT)
        {
            Log.Warning("send disconnect data....");
            // Goes past the queue, since End closes the link and that drops whatever is queued.
            link.SendNow(goodbye);
            End(SOCKET_ERROR.SOCKET_ERROR_CLIENT_HANDSHAKE_TIMEOUT);
            return;
        }

        GiveSign(link, heartbeat, RESEND_HEART, now);
    }

    private void Receive(Kcp kcp)
    {
        for (int length; (length = kcp.PeekSize()) >= 0;)
        {
            // The sink gets the same array for message after message, so the contents hold only
            // until the next one. A message of 20000 bytes makes it grow from 16384.
            if (length > buffer.Length)
                buffer = new byte[length];
            kcp.Receive(buffer);
            sink?.OnReceive(id, buffer, 0, length);
        }
    }

    private void GiveSign(UdpLink link, byte[] sign, uint pause, uint now)
    {
        if (now - lastSign <= pause)
            return;

        link.Send(sign);
        lastSign = now;
    }

    private void End(SOCKET_ERROR reason)
    {
        // Comes first, so that the sink may call CreateConnection from OnConnectError without the
        // new link being closed here.
        Disconnect();
        sink?.OnConnectError(id, reason);
    }
}

/// <summary>Datagrams need no frames.</summary>
public sealed class UDPPacker : IPacker
{
    /// <summary>
    /// UDPSocketClient gives its messages straight to its sink and puts none in here.
    /// </summary>
    public ThreadQueue<ByteData> RecvQueue { get; } = new();

    public int Pack(byte[] inData, int inOffset, int inLen, byte[] outData, int outOffset) => 0;

    public int Unpack(byte[] inData, int inLen, IMemPool pool) => 0;
}
