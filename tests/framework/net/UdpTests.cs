using System.Net;
using System.Net.Sockets;
using Engine.Tests;
using War.Base;

namespace Framework.Tests;

public sealed class UdpTests : EngineTest, ISocketSink
{
    private readonly UdpClient server = new(new IPEndPoint(IPAddress.Loopback, 0));
    private readonly UDPSocketClient client = new();
    private readonly List<string> told = [];
    private IPEndPoint? player;

    public UdpTests()
    {
        server.Client.ReceiveTimeout = 10_000;
        client.SetSink(this);
        client.SetSocketID(7);
        client.CreateConnection("127.0.0.1", ((IPEndPoint)server.Client.LocalEndPoint!).Port);
    }

    public override void Dispose()
    {
        client.Close();
        server.Dispose();
        base.Dispose();
    }

    /// <summary>Both ends over a link that loses, doubles and delays datagrams, around the moment when clocks and numbers begin anew.</summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0.1, 0.1, 30)]
    [InlineData(0.4, 0.3, 200)]
    public void Messages_arrive_whole_and_in_order(double lost, double doubled, int delay)
    {
        var chance = new System.Random(1);
        var now = uint.MaxValue - 1000;
        var air = new List<(uint Due, bool ToA, byte[] Datagram)>();
        Kcp? a = null, b = null;
        void Throw(bool toA, ReadOnlySpan<byte> datagram)
        {
            for (var copies = chance.NextDouble() < lost ? 0 : chance.NextDouble() < doubled ? 2 : 1; copies > 0; copies--)
                air.Add((now + 1 + (uint)chance.Next(delay + 1), toA, datagram.ToArray()));
        }

        a = new Kcp(5, datagram => Throw(false, datagram));
        b = new Kcp(5, datagram => Throw(true, datagram));
        var lengths = Enumerable.Range(0, 300).Select(i => i % 50 == 0 ? 100_000 : i % 7 * 400).ToList();
        var messages = lengths.ConvertAll(length => { var bytes = new byte[length]; chance.NextBytes(bytes); return bytes; });
        var (atA, atB) = (new List<byte[]>(), new List<byte[]>());
        foreach (var message in messages)
            Assert.True(a.Send(message) && b.Send(message));

        var steps = 0;
        for (; atA.Count < messages.Count || atB.Count < messages.Count; steps++, now++)
        {
            Assert.True(steps < 1_000_000, "The messages don't arrive.");
            foreach (var thrown in air.FindAll(thrown => thrown.Due == now))
                Assert.True((thrown.ToA ? a : b).Input(thrown.Datagram));
            air.RemoveAll(thrown => thrown.Due == now);
            Take(a, atA);
            if (steps % 3000 > 500) // sometimes nobody takes them, and the window is full
                Take(b, atB);
            a.Update(now);
            b.Update(now);
        }

        Assert.Equal(messages, atA);
        Assert.Equal(messages, atB);
        Assert.False(a.Send(new byte[200_000]));
        Assert.False(a.Input(new byte[24])); // of another conversation

        static void Take(Kcp end, List<byte[]> taken)
        {
            while (end.PeekSize() is >= 0 and var length)
            {
                var message = new byte[length];
                Assert.Equal(length, end.Receive(message));
                taken.Add(message);
            }
        }
    }

    [Fact]
    public void A_client_shakes_hands_and_exchanges_messages()
    {
        client.Update();
        Assert.Equal([0, 0, 0, 0], Get());
        Answer([0, 0, 0, 0]); // no conversation
        Answer([9, 0, 0, 0]);
        UpdateUntil(() => told.Count > 0);
        Assert.Equal(["connected 7"], told);

        var kcp = new Kcp(9, datagram => server.Send(datagram.ToArray(), player));
        client.Send([1, 2, 3], 2);
        kcp.Send(new byte[20_000]);
        while (kcp.PeekSize() < 0 || told.Count < 2)
        {
            while (server.Available > 0)
                if (Get() is { Length: > 4 } datagram)
                    kcp.Input(datagram);
            kcp.Update(UDPSocketClient.iclock());
            client.Update();
        }

        var message = new byte[2];
        Assert.Equal(2, kcp.Receive(message));
        Assert.Equal([1, 2], message);
        Assert.Equal("20000 bytes", told[1]);

        Answer([1, 1, 1, 1]); // ignored
        Answer([2, 2, 2, 2]);
        UpdateUntil(() => told.Count == 3);
        Assert.Equal("SOCKET_ERROR_SERVER_HANDSHAKE_DISCONNECT", told[2]);
        Assert.Throws<NotImplementedException>(() => client.Send(new QueueNode<NetData>()));
        Assert.True(SpinWait.SpinUntil(client.CanClose, 10_000));
    }

    [Theory]
    [InlineData(false, 5100, "SOCKET_ERROR_CONNECT_FAIL")]
    [InlineData(true, 10100, "SOCKET_ERROR_CLIENT_HANDSHAKE_TIMEOUT")]
    public void Silence_ends_the_connection(bool isConnected, int after, string end)
    {
        client.Update();
        Get();
        var now = UDPSocketClient.iclock();
        if (isConnected)
        {
            Answer([9, 0, 0, 0]);
            UpdateUntil(() => told.Count > 0);
            told.Clear();
        }

        for (var time = 0; time < after - 200; time += 20)
            client.Update(now + (uint)time);
        Assert.Equal(isConnected ? [1, 1, 1, 1] : [0, 0, 0, 0], Get());
        Assert.Empty(told);
        for (var time = after - 200; time <= after + 2000; time += 20)
            client.Update(now + (uint)time);
        Assert.Equal([end], told);
        while (isConnected && Get()[0] != 2)
        {
        }
    }

    void ISocketSink.OnConnect(uint nSocketID) => told.Add($"connected {nSocketID}");

    void ISocketSink.OnReceive(uint nSocketID, byte[] buffer, int nOffset, int size) => told.Add($"{size} bytes");

    void ISocketSink.OnConnectError(uint nSocketID, SOCKET_ERROR eReason) => told.Add($"{eReason}");

    void ISocketSink.OnClose(uint nSocketID) => Assert.Fail();

    void ISocketSink.OnReconnect(uint nSocketID) => Assert.Fail();

    void ISocketSink.OnFinishSendData(QueueNode<NetData> node) => Assert.Fail();

    private byte[] Get() => server.Receive(ref player);

    private void Answer(byte[] datagram) => server.Send(datagram, player);

    private void UpdateUntil(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            client.Update();
            return condition();
        },
        10_000));
}
