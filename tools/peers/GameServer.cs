using System.Net.Sockets;
using System.Net.WebSockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Peers;

/// <summary>
/// A game server. Who logs in (module 1, action 1, with a name) is greeted and gets a session; everything else that a player sends
/// comes back.
/// </summary>
public sealed class GameServer : IDisposable
{
    public const ushort Lobby = 1;
    public const uint LogIn = 1;

    private readonly Listener plain;
    private readonly Listener web;
    private readonly List<Player> players = [];
    private uint sessions;

    /// <param name="port">0 for any that is free; so for the other.</param>
    /// <param name="hasNewFrames">Whether TCP connections speak the newer form of frames.</param>
    /// <param name="certificate">For WebSockets that are encrypted.</param>
    public GameServer(int port = 0, int webPort = 0, bool hasNewFrames = false, X509Certificate2? certificate = null)
    {
        plain = new Listener(port, null, (socket, stream) => Play(socket, new Frames(stream, hasNewFrames)));
        web = new Listener(webPort, certificate, async (socket, stream) => await Play(socket, new WebFrames(await AcceptWeb(stream))));
    }

    /// <summary>For plain TCP.</summary>
    public int Port => plain.Port;

    /// <summary>For WebSockets.</summary>
    public int WebPort => web.Port;

    /// <summary>Who is here, in the order of their coming.</summary>
    public Player[] Players
    {
        get
        {
            lock (players)
                return [.. players];
        }
    }

    public void Dispose()
    {
        plain.Dispose();
        web.Dispose();
    }

    private static async Task<WebSocket> AcceptWeb(Stream stream)
    {
        var call = await HttpCall.Read(stream) ?? throw new IOException("There was no request.");
        var key = call.Headers.GetValueOrDefault("Sec-WebSocket-Key") ?? throw new IOException("That was no WebSocket.");
        var answer = Convert.ToBase64String(SHA1.HashData(Encoding.ASCII.GetBytes(key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11")));
        await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: {answer}\r\n\r\n"));
        return WebSocket.CreateFromStream(stream, new WebSocketCreationOptions { IsServer = true });
    }

    private async Task Play(Socket socket, IWire wire)
    {
        var player = new Player(socket, wire, Interlocked.Increment(ref sessions));
        lock (players)
            players.Add(player);
        try
        {
            while (await wire.Read() is { Length: > 0 } bytes)
                await Answer(player, Message.Read(bytes));
        }
        finally
        {
            lock (players)
                players.Remove(player);
        }
    }

    private static async Task Answer(Player player, Message message)
    {
        var body = message.Body;
        if (message is { Module: Lobby, Action: LogIn })
        {
            player.Name = Encoding.UTF8.GetString(body);
            body = Encoding.UTF8.GetBytes($"Welcome, {player.Name}");
        }

        await player.Send(message with { From = message.To, To = message.From, Body = body, Session = player.Session });
    }
}

/// <summary>Somebody who is connected.</summary>
public sealed class Player
{
    private readonly Socket socket;
    private readonly IWire wire;
    private readonly SemaphoreSlim sending = new(1);

    internal Player(Socket socket, IWire wire, uint session)
    {
        this.socket = socket;
        this.wire = wire;
        Session = session;
    }

    public uint Session { get; }

    /// <summary>"" before the player has logged in.</summary>
    public string Name { get; internal set; } = "";

    public async Task Send(Message message)
    {
        await sending.WaitAsync();
        try
        {
            await wire.Write(message.ToBytes());
        }
        finally
        {
            sending.Release();
        }
    }

    /// <summary>Sends bytes as they are: for servers that err.</summary>
    public void SendRaw(ReadOnlySpan<byte> bytes) => socket.Send(bytes);

    /// <summary>Ends the connection in good order.</summary>
    /// <param name="status">What a WebSocket is told.</param>
    public async Task Leave(WebSocketCloseStatus status = WebSocketCloseStatus.NormalClosure)
    {
        try
        {
            if (wire is WebFrames web)
                await web.Close(status);
            else
                socket.Shutdown(SocketShutdown.Send);
        }
        catch (Exception error) when (error is WebSocketException or IOException or SocketException or ObjectDisposedException)
        {
            // The player was faster.
        }
    }

    /// <summary>Ends the connection as if the server had failed.</summary>
    public void Drop()
    {
        socket.LingerState = new LingerOption(true, 0);
        socket.Close();
    }
}
