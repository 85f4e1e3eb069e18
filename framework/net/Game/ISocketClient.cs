namespace War.Base;

public enum SOCKET_ERROR
{
    SOCKET_ERROR_NON = 0,
    SOCKET_ERROR_CONNECT_FAIL = 1,
    SOCKET_ERROR_CONNECT_CLOSE = 2,
    SOCKET_ERROR_CONNECT_ERROR = 3,
    SOCKET_ERROR_NO_CONNECT = 4,
    SOCKET_ERROR_SERVER_DISCONNECT = 5,
    SOCKET_ERROR_CLIENT_DISCONNECT = 6,
    SOCKET_ERROR_CLIENT_HANDSHAKE_TIMEOUT = 7,
    SOCKET_ERROR_SERVER_HANDSHAKE_DISCONNECT = 8,
    SOCKET_ERROR_MAX = 9,
}

/// <summary>A connection to a game server, or several one after another.</summary>
public interface ISocketClient
{
    /// <summary>Begins to connect. The sink is told how it ends.</summary>
    void CreateConnection(string serverAddress, int port);

    void SetSink(ISocketSink sink);

    /// <summary>The number by which the sink knows this client.</summary>
    void SetSocketID(uint nSocketID);

    void Send(QueueNode<NetData> node);

    /// <summary>Ends the connection, about which the sink hears nothing more.</summary>
    void Disconnect();

    void Close();

    /// <summary>Whether everything has ended that a disconnected client still did.</summary>
    bool CanClose();

    /// <summary>Called in each frame.</summary>
    void Update();
}

/// <summary>What clients tell, on threads of their own.</summary>
public interface ISocketSink
{
    /// <summary>A message has come. Its bytes may be used until this returns.</summary>
    void OnReceive(uint nSocketID, byte[] buffer, int nOffset, int size);

    void OnConnect(uint nSocketID);

    /// <summary>The server has ended the connection.</summary>
    void OnClose(uint nSocketID);

    void OnConnectError(uint nSocketID, SOCKET_ERROR eReason);

    void OnReconnect(uint nSocketID);

    /// <summary>A message was sent, or couldn't be.</summary>
    void OnFinishSendData(QueueNode<NetData> node);
}
