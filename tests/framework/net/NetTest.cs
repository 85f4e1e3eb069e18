using System.Diagnostics;
using System.Net.Sockets;
using System.Net.WebSockets;
using Engine;
using Engine.Tests;
using Peers;
using War.Script;

namespace Framework.Tests;

/// <summary>A test with a connection to a game server.</summary>
public abstract class NetTest : EngineTest
{
    protected const int Tcp = (int)Net.CONNECT_TYPE.Connect_Type_TCP;
    protected const int Web = (int)Net.CONNECT_TYPE.Connect_Type_Web;

    protected NetTest()
    {
        Net = Scene.Create("Net").Add<Net>();
        Net.RegistMessageFunction((from, to, module, action, session, body) => Received.Add(new Message(from, to, module, action, body.ToArray(), session)));
    }

    protected Net Net { get; }

    protected List<Message> Received { get; } = [];

    /// <summary>What connecting and losing the connection gave: codes and reasons.</summary>
    protected List<(int, int)> Told { get; } = [];

    protected void Connect(GameServer server, int type = Tcp)
    {
        var last = SessionOfLast(server);
        if (type == Web)
            Net.Connect("ws://127.0.0.1", server.WebPort, type, Tell);
        else
            Net.Connect("127.0.0.1", server.Port, type, Tell);
        RunUntil(() => Net.isConnected && Told.Count > 0 && SessionOfLast(server) > last);
        Assert.Equal((0, 0), Told[^1]);
        Told.Clear();
    }

    protected void Tell(int code, int reason) => Told.Add((code, reason));

    protected void RunUntil(Func<bool> condition)
    {
        for (var clock = Stopwatch.StartNew(); !condition(); Thread.Yield())
        {
            Assert.True(clock.Elapsed.TotalSeconds < 20, "It hasn't happened after 20 seconds.");
            Play.RunFrames();
        }
    }

    /// <summary>Has a server work on a thread of its own, until it is done or the connection ends.</summary>
    protected static Thread Beside(Action work)
    {
        var thread = new Thread(() => Assert.True(Record.Exception(work) is null or IOException or SocketException or ObjectDisposedException or WebSocketException)) { IsBackground = true };
        thread.Start();
        return thread;
    }

    /// <summary>Waits for other threads, without frames.</summary>
    protected static void WaitUntil(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(condition, TimeSpan.FromSeconds(20)));

    private static uint SessionOfLast(GameServer server) => server.Players is [.., var player] ? player.Session : 0;
}
