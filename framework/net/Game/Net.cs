using Engine;
using War.Base;

namespace War.Script;

/// <summary>
/// The scripts' connection to a game server. Messages wait here for the frame that brings them to the scripts; while many wait,
/// no more are read from the connection. One thread of a client at a time hands them over, of whichever client.
/// </summary>
public sealed class Net : Component, ISocketSink
{
    public const int MAX_ACTION_MODULE_MSG = NetData.MAX_ACTION_MODULE_MSG;
    public const int CONNECT_INDEX_NONE = -1;
    public const int MAX_CACHE_SIZE = 100;
    public const int MESSAGE_HEAD_LEN = NetData.MESSAGE_HEAD_LEN;

    public int TCP_UNPACK_TYPE = (int)ENUM_UNPACK_STRATEGY.BADDBADD;
    [NotStored] public uint m_nCurSocketID;
    [NotStored] public SOCKET_ERROR m_eReason;
    [NotStored] public int m_ConnErrorCode = (int)ConnectErrorCode.Unknow;
    [NotStored] public string m_IP = "127.0.0.1";
    [NotStored] public int m_Port;

    internal const int MostWaiting = 4096;

    private const string Tag = "Net Debug";

    private readonly Lock results = new();
    private readonly Lock sent = new();
    private readonly object received = new();
    private int bytesWaiting;
    private bool isReadingPaused;

    public delegate void MessageFunction(byte srcEndPoint, byte dstEndPoint, ushort keyModule, uint keyAction, uint sid, ReadOnlySpan<byte> message);

    public enum CONNECT_TYPE
    {
        Connect_Type_UDP = 0,
        Connect_Type_TCP = 1,
        Connect_Type_Max = 2,
        Connect_Type_Web = 3,
    }

    public enum ENUM_UNPACK_STRATEGY
    {
        BADDBADD = 1,
        INVALID_LENGTH = 2,
    }

    public enum ConnectErrorCode
    {
        Unknow = -1,
        Success = 0,
        Error = 1,
        Lost = 2,
    }

    /// <summary>Messages that scripts get in one frame.</summary>
    public static int STATIC_MAX_LOOP
    {
        get => Statics<Settings>.Now.MostMessages;
        set => Statics<Settings>.Now.MostMessages = value;
    }

    public ThreadQueue<NetData> m_oSendRecycle { get; } = new();

    public ThreadQueue<NetData> m_oRecieveRecycle { get; } = new();

    public ThreadQueue<NetData> m_oRecieveQueue { get; } = new();

    public MemPool m_oRecieveMemPool { get; } = new();

    /// <summary>How many messages this frame has brought.</summary>
    public int recvMessageCount { get; private set; }

    public bool isConnected { get; private set; }

    public ISocketClient? m_CurrentSocketClient { get; set; }

    /// <summary>Clients that are done with, and still have to end.</summary>
    public List<ISocketClient> m_SocketList { get; } = [];

    /// <summary>For the scripts' own use, until they disconnect.</summary>
    public Queue<object> m_Queue { get; } = new();

    public Action<int, int>? m_ConnectAction { get; set; }

    public Action<int, int>? m_LuaConnectCallback
    {
        get => m_ConnectAction;
        set => m_ConnectAction = value;
    }

    public MessageFunction? m_MessageFunc { get; set; }

    /// <summary>As many as a frame may bring: they come back all at once.</summary>
    private static int MostKept => Math.Max(MAX_CACHE_SIZE, STATIC_MAX_LOOP);

    public void RegistMessageFunction(MessageFunction callback) => m_MessageFunc = callback;

    /// <param name="type">A <see cref="CONNECT_TYPE"/>.</param>
    /// <param name="callback">Gets a <see cref="ConnectErrorCode"/> and a <see cref="SOCKET_ERROR"/>: now, and if the connection is lost.</param>
    public void Connect(string ip, int port, int type, Action<int, int>? callback)
    {
        if (isConnected)
            return;

        (m_IP, m_Port, m_ConnectAction) = (ip, port, callback);
        Log.Info($" udp==0,tcp==1 当前尝试连接的类型 :{type}连接IP:{ip}连接的端口：{port}");
        if (type == (int)CONNECT_TYPE.Connect_Type_UDP)
        {
            m_Port = 0;
            Log.Info(" 当前不支持 udp功能，暂时屏蔽，待优化完成后开放！");
        }

        if (m_Port == 0)
        {
            Report(ConnectErrorCode.Lost, m_eReason);
            return;
        }

        Retire();
        ISocketClient client = type == (int)CONNECT_TYPE.Connect_Type_Web ? new WebSocketClient()
            : TCP_UNPACK_TYPE == (int)ENUM_UNPACK_STRATEGY.INVALID_LENGTH ? new TCPSocketClientNew()
            : new TCPSocketClient();
        lock (received)
        {
            m_nCurSocketID++;
            m_CurrentSocketClient = client;
        }

        m_eReason = SOCKET_ERROR.SOCKET_ERROR_NON;
        client.SetSink(this);
        client.SetSocketID(m_nCurSocketID);
        LogDebug.LogWarning("Connect Socket, socketID:" + m_nCurSocketID, Tag);
        ReConnect(m_IP, m_Port);
    }

    /// <summary>Has the present client connect once more.</summary>
    public void ReConnect(string ip, int port)
    {
        lock (results)
            m_ConnErrorCode = (int)ConnectErrorCode.Unknow;
        if (m_CurrentSocketClient == null)
            throw new InvalidOperationException("There is no connection yet. Call Connect.");

        m_CurrentSocketClient.CreateConnection(ip, port);
    }

    /// <summary>Ends the connection. Nobody is told, and what waits for the scripts is dropped.</summary>
    public void Disconnect()
    {
        m_ConnectAction = null;
        Retire();
        m_Queue.Clear();
        while (m_oRecieveQueue.Pop() is { } node)
            Recycle(node);
        isConnected = false;
    }

    public void SendMessage(byte srcEndPoint, byte dstEndPoint, ushort keyModule, uint keyAction, byte[]? messageBuffer)
    {
        if (m_CurrentSocketClient == null)
            return;

        if (messageBuffer == null) // of a script, which goes on
        {
            Log.Error($"_ThreadSend error: module {keyModule}, action {keyAction} has no message");
            return;
        }

        var node = m_oSendRecycle.Pop() ?? new QueueNode<NetData>();
        node.item ??= new NetData();
        node.item.BuildMessage(srcEndPoint, dstEndPoint, keyModule, keyAction, messageBuffer);
        m_CurrentSocketClient.Send(node);
    }

    /// <summary>Tells the scripts how connecting went, or that the connection is lost.</summary>
    public void CheckConnectError()
    {
        if (m_ConnErrorCode == (int)ConnectErrorCode.Unknow)
            return;

        if (m_ConnectAction is not { } tell)
        {
            isConnected &= m_ConnErrorCode == (int)ConnectErrorCode.Success;
            return;
        }

        ConnectErrorCode code;
        SOCKET_ERROR reason;
        lock (results) // so that what happens meanwhile isn't forgotten
        {
            (code, reason) = ((ConnectErrorCode)m_ConnErrorCode, m_eReason);
            m_ConnErrorCode = (int)ConnectErrorCode.Unknow;
            isConnected = code == ConnectErrorCode.Success;
        }

        LogDebug.LogWarning($"OnConnectError error:{code},error reason:{reason},调用回调处理函数", Tag);
        tell((int)code, (int)reason);
    }

    /// <summary>Brings waiting messages to the scripts.</summary>
    public void ProccessMessage()
    {
        if (m_CurrentSocketClient == null || m_MessageFunc == null)
            return;

        recvMessageCount = 0;
        var left = STATIC_MAX_LOOP;
        do
        {
            if (m_oRecieveQueue.Pop() is not { } node)
                break;

            Deliver(node.item!);
            recvMessageCount++;
            Recycle(node);
        }
        while (--left > 0);
        GoOnReading();
    }

    public void OnReceive(uint nSocketID, byte[] buffer, int nOffset, int size)
    {
        lock (received)
        {
            while (IsCurrent(nSocketID) && (m_oRecieveQueue.Size() >= MostWaiting || Volatile.Read(ref bytesWaiting) >= NetData.MostBytes))
            {
                isReadingPaused = true;
                Monitor.Wait(received);
            }

            if (!IsCurrent(nSocketID))
                return;

            var node = m_oRecieveRecycle.Pop() ?? new QueueNode<NetData>();
            node.item ??= new NetData();
            node.item.ParseData(buffer, size, nOffset, m_oRecieveMemPool);
            node.item.SetClassID(nSocketID);
            Interlocked.Add(ref bytesWaiting, node.item.Bytes.Length);
            m_oRecieveQueue.Push(node);
        }
    }

    public void OnConnect(uint nSocketID)
    {
        if (!IsCurrent(nSocketID))
            return;

        isConnected = true;
        Report(ConnectErrorCode.Success, SOCKET_ERROR.SOCKET_ERROR_NON);
    }

    public void OnClose(uint nSocketID)
    {
        if (IsCurrent(nSocketID))
            Report(ConnectErrorCode.Lost, SOCKET_ERROR.SOCKET_ERROR_CONNECT_CLOSE);
    }

    public void OnReconnect(uint nSocketID)
    {
        if (IsCurrent(nSocketID))
            Report(ConnectErrorCode.Lost, m_eReason);
    }

    public void OnConnectError(uint nSocketID, SOCKET_ERROR eReason)
    {
        if (m_CurrentSocketClient == null)
        {
            LogDebug.LogError($"OnConnectError error:{eReason},ISocketClient 未初始化, socket id:{nSocketID}", Tag);
            return;
        }

        if (nSocketID != m_nCurSocketID)
        {
            LogDebug.LogError($"OnConnectError error:{eReason},current socket id:{m_nCurSocketID}, error occur socket id:{nSocketID}", Tag);
            return;
        }

        LogDebug.LogError("OnConnectError error:" + eReason, Tag);
        Report(ConnectErrorCode.Error, eReason);
    }

    public void OnFinishSendData(QueueNode<NetData> node)
    {
        node.item!.Release(m_oRecieveMemPool);
        lock (sent)
            if (m_oSendRecycle.Size() < MostKept)
                m_oSendRecycle.Push(node);
    }

    protected override void OnCreate()
    {
        Scene.Keep(Object);
        m_oSendRecycle.Create();
        m_oRecieveRecycle.Create();
        m_oRecieveQueue.Create();
        m_oRecieveMemPool.Create();
    }

    protected override void OnUpdate()
    {
        var ended = m_SocketList.FindIndex(static client => client.CanClose());
        if (ended >= 0)
        {
            m_SocketList[ended].Close();
            m_SocketList.RemoveAt(ended);
        }

        m_CurrentSocketClient?.Update();
        CheckConnectError();
        ProccessMessage();
    }

    protected override void OnDestroy()
    {
        m_MessageFunc = null;
        Disconnect();
        foreach (var client in m_SocketList)
            client.Close();
        m_SocketList.Clear();
    }

    private bool IsCurrent(uint id) => id == m_nCurSocketID && m_CurrentSocketClient != null;

    private void Report(ConnectErrorCode code, SOCKET_ERROR reason)
    {
        lock (results)
            (m_ConnErrorCode, m_eReason) = ((int)code, reason);
    }

    /// <summary>From here on, nothing comes from the present client any more.</summary>
    private void Retire()
    {
        if (m_CurrentSocketClient is not { } client)
            return;

        client.Disconnect();
        m_SocketList.Add(client);
        lock (received)
        {
            m_CurrentSocketClient = null;
            Monitor.PulseAll(received);
        }
    }

    private void Deliver(NetData message)
    {
        if (message.GetClassID() != m_nCurSocketID)
        {
            Log.Warning("executePacket: Ignore the old connection data");
            return;
        }

        try
        {
            m_MessageFunc?.Invoke(message.m_srcEndPoint, message.m_dstEndPoint, message.m_keyModule, message.m_keyAction, message.m_sid, message.Bytes);
        }
        catch (Exception error) when (message.m_keyAction >= MAX_ACTION_MODULE_MSG)
        {
            Log.Error(error.Message);
        }
        catch (Exception error)
        {
            message.WarnOfAction(error.Message);
        }
    }

    private void Recycle(QueueNode<NetData> node)
    {
        Interlocked.Add(ref bytesWaiting, -node.item!.Bytes.Length);
        node.item.Release(m_oRecieveMemPool);
        if (m_oRecieveRecycle.Size() < MostKept)
            m_oRecieveRecycle.Push(node);

        GoOnReading();
    }

    private void GoOnReading()
    {
        if (!isReadingPaused || m_oRecieveQueue.Size() > MostWaiting / 2)
            return;

        lock (received)
        {
            isReadingPaused = false;
            Monitor.PulseAll(received);
        }
    }

    private sealed class Settings
    {
        public int MostMessages = 50;
    }
}
