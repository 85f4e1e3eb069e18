using System.Net.WebSockets;
using System.Text;
using Peers;
using War.Base;
using War.Common;
using War.Script;

namespace Framework.Tests;

public sealed class NetTests : NetTest
{
    private const int Head = 8;

    [Theory]
    [InlineData(Tcp, Net.ENUM_UNPACK_STRATEGY.BADDBADD)]
    [InlineData(Tcp, Net.ENUM_UNPACK_STRATEGY.INVALID_LENGTH)]
    [InlineData(Web, Net.ENUM_UNPACK_STRATEGY.BADDBADD)]
    public void Messages_of_all_lengths_go_there_and_back(int type, Net.ENUM_UNPACK_STRATEGY frames)
    {
        using var server = new GameServer(hasNewFrames: frames == Net.ENUM_UNPACK_STRATEGY.INVALID_LENGTH);
        Net.TCP_UNPACK_TYPE = (int)frames;
        Connect(server, type);

        Net.SendMessage(3, 4, 1, 1, "Ann"u8.ToArray());
        Net.SendMessage(3, 4, 1, 399, [7]);
        RunUntil(() => Received.Count == 2);
        Assert.Equal(["Welcome, Ann", "\u0007"], Received.Select(static message => Encoding.UTF8.GetString(message.Body)));
        Assert.All(Received, message => Assert.Equal((4, 3, 1, server.Players[0].Session), (message.From, message.To, message.Module, message.Session)));

        Received.Clear();
        int[] lengths = [Head, 1000, 16381, 16382, 16383, 16384, 32764, 32766, 32767, 1_000_000];
        foreach (var length in lengths)
            Net.SendMessage(1, 2, 60_000, 4_000_000_000, [.. Enumerable.Range(length, length - Head).Select(static i => (byte)(i ^ i >> 8))]);
        RunUntil(() => Received.Count == lengths.Length);
        Assert.Equal(lengths, Received.Select(static message => message.Body.Length + Head));
        Assert.All(Received, static message => Assert.Equal((60_000, 4_000_000_000, 0u), (message.Module, message.Action, message.Session)));
        Assert.All(Received, static message => Assert.All(message.Body, (value, i) => Assert.Equal((byte)((i + message.Body.Length + Head) ^ (i + message.Body.Length + Head) >> 8), value)));
        Assert.Empty(Told);
    }

    [Theory]
    [InlineData(50, new[] { 50, 50, 20, 0 })]
    [InlineData(0, new[] { 1, 1, 1, 1 })]
    public void A_frame_brings_a_few_messages_and_the_others_wait(int most, int[] counts)
    {
        using var server = new GameServer();
        Connect(server);
        Net.STATIC_MAX_LOOP = most;
        Say(server, 120);
        WaitUntil(() => Net.m_oRecieveQueue.Size() == 120);

        foreach (var count in counts)
        {
            Play.RunFrames();
            Assert.Equal(count, Net.recvMessageCount);
        }

        Assert.Equal(Enumerable.Range(0, counts.Sum()), Received.Select(static message => (int)message.Action - 1000));
    }

    [Theory]
    [InlineData(Tcp)]
    [InlineData(Web)]
    public void An_end_is_told_once(int type)
    {
        using var server = new GameServer();
        Connect(server, type);
        _ = server.Players[0].Leave();
        Expect((2, 2));

        Connect(server, type);
        server.Players[^1].Drop();
        Expect((1, 3));

        if (type == Web)
        {
            Connect(server, type);
            _ = server.Players[^1].Leave(WebSocketCloseStatus.InternalServerError);
            Expect((1, 3));
            Assert.False(((WebSocketClient)Net.m_CurrentSocketClient!).IsConnected());

            using var stranger = new GameServer(certificate: HttpTests.Certify());
            Net.Connect("wss://127.0.0.1", stranger.WebPort, type, Tell);
            Expect((1, 1));
        }

        Assert.False(Net.isConnected);
        server.Dispose();
        Net.Connect(type == Web ? "ws://127.0.0.1" : "127.0.0.1", type == Web ? server.WebPort : server.Port, type, Tell);
        Expect((1, 1));
        Net.Connect("no such host", -2, type, Tell);
        Expect((1, 1));
        Net.Connect("127.0.0.1", 0, type, Tell);
        Expect((2, 1));
        Net.Connect("127.0.0.1", server.Port, (int)Net.CONNECT_TYPE.Connect_Type_UDP, Tell);
        Expect((2, 1));
        RunUntil(() => Net.m_SocketList.Count == 0);
    }

    [Theory]
    [InlineData(Tcp)]
    [InlineData(Web)]
    public void What_an_older_connection_brought_is_dropped(int type)
    {
        using var server = new GameServer();
        Connect(server, type);
        Net.Connect("127.0.0.1", 1, type, Tell); // nothing happens: there is a connection
        Say(server, 10);
        WaitUntil(() => Net.m_oRecieveQueue.Size() == 10);

        Net.Disconnect();
        Play.RunFrames(2);
        Assert.Empty(Received);
        Assert.Equal(0, Net.m_oRecieveQueue.Size());
        Net.SendMessage(0, 0, 0, 400, []);

        Connect(server, type);
        var older = server.Players[^1];
        Say(server, 5);
        WaitUntil(() => Net.m_oRecieveQueue.Size() == 5);
        Net.OnClose(Net.m_nCurSocketID);
        Net.CheckConnectError(); // as if it were lost, and a script connected at once
        Told.Clear();
        Connect(server, type);
        Assert.Empty(Received);
        Net.SendMessage(0, 0, 0, 400, [1]);
        RunUntil(() => Received.Count > 0);
        Assert.Equal([1], Received.Single().Body);
        RunUntil(() => server.Players.Length == 1 && Net.m_SocketList.Count == 0);
        Assert.DoesNotContain(older, server.Players);
        Assert.Empty(Told);
    }

    [Fact]
    public void A_stream_may_be_cut_anywhere_and_compressed()
    {
        using var server = new GameServer();
        Connect(server);
        byte[] plain = [0, 0, 0, 0, 0x90, 1, 0, 0, .. new byte[16375]];
        var packed = Lzo.Compress(plain); // as long as a piece that others follow
        byte[] stream =
        [
            10, 0, 1, 2, 3, 0, 5, 0, 0, 0, 8, 9, // too short for a session
            .. BitConverter.GetBytes((ushort)(packed.Length | 0x8000)), .. packed,
            3, 0, 1, 2, 3,
        ];
        foreach (var value in stream)
            server.Players[0].SendRaw([value]);

        RunUntil(() => Received.Count == 2);
        Assert.Equal((1, 2, 3, 5u, 0u), (Received[0].From, Received[0].To, Received[0].Module, Received[0].Action, Received[0].Session));
        Assert.Equal([8, 9], Received[0].Body);
        Assert.Equal([.. plain[8..], 1, 2, 3], Received[1].Body);
    }

    [Theory]
    [InlineData("an empty frame", "0000")]
    [InlineData("less than a head", "0400 01020304")]
    [InlineData("damaged data", "0480 FFFFFFFF")]
    [InlineData("more than a frame may hold", "0E80 1401020304 200000000000 110000")]
    public void A_server_that_sends_nonsense_is_left(string what, string bytes)
    {
        using var server = new GameServer();
        Connect(server);
        var data = Convert.FromHexString(bytes.Replace(" ", ""));
        if (what.StartsWith("more"))
            data = [.. BitConverter.GetBytes((ushort)0x8100), 0x12, 1, 0x20, .. new byte[249], 1, 0x11, 0, 0]; // a long repetition
        server.Players[0].SendRaw(data);
        Expect((1, 3));
        Assert.Contains(Play.Errors, static error => error.Contains("InvalidDataException"));
        RunUntil(() => server.Players.Length == 0);
    }

    [Fact]
    public void A_message_without_an_end_is_given_up()
    {
        using var server = new GameServer();
        Connect(server);
        var player = server.Players[0];
        var endless = Beside(() =>
        {
            for (byte[] piece = [0xFF, 0x3F, .. new byte[16383]]; ;)
                player.SendRaw(piece);
        });
        Expect((1, 3));
        Assert.True(endless.Join(20_000));
    }

    [Theory]
    [InlineData(Tcp)]
    [InlineData(Web)]
    public void A_flood_waits_outside_and_none_is_lost(int type)
    {
        const int count = 30_000;
        using var server = new GameServer();
        Connect(server, type);
        var flood = Beside(() => Say(server, count, length: 100));
        WaitUntil(() => Net.m_oRecieveQueue.Size() >= Net.MostWaiting);
        Thread.Sleep(50); // it would go on here
        Assert.Equal(Net.MostWaiting, Net.m_oRecieveQueue.Size());

        Net.STATIC_MAX_LOOP = 1000;
        RunUntil(() => Received.Count == count);
        Assert.Equal(Enumerable.Range(0, count), Received.Select(static message => (int)message.Action - 1000));
        Assert.True(flood.Join(20_000));

        Beside(() => Say(server, count, length: 100)); // the end comes though it waits
        WaitUntil(() => Net.m_oRecieveQueue.Size() >= Net.MostWaiting);
        Net.Disconnect();
        RunUntil(() => Net.m_SocketList.Count == 0);
    }

    /// <summary>On most machines, "localhost" has addresses of both kinds.</summary>
    [Theory]
    [InlineData("localhost")]
    [InlineData("::ffff:127.0.0.1")] // how IPv6 writes one of IPv4
    public void Addresses_may_be_of_both_kinds(string host)
    {
        using var server = new GameServer();
        Net.Connect(host, server.Port, Tcp, Tell);
        RunUntil(() => Told.Count > 0);
        Assert.Equal((0, 0), Told[0]);
    }

    [Theory]
    [InlineData(Tcp)]
    [InlineData(Web)]
    public void A_connection_may_be_made_anew(int type)
    {
        using var server = new GameServer();
        Connect(server, type);
        for (var i = 0; i < 2; i++) // while it stands, and when it is lost
        {
            Net.ReConnect(type == Web ? "ws://127.0.0.1" : "127.0.0.1", type == Web ? server.WebPort : server.Port);
            Expect((0, 0));
            Net.SendMessage(0, 0, 0, 400, [(byte)i]);
            RunUntil(() => Received.Count == i + 1);
            Assert.Equal(1u, Net.m_nCurSocketID);
            RunUntil(() => server.Players.Length == 1);
            server.Players[0].Drop();
            Expect((1, 3));
        }
    }

    [Fact]
    public void A_loss_that_nobody_hears_of_leaves_the_way_free()
    {
        using var server = new GameServer();
        Net.Connect("127.0.0.1", server.Port, Tcp, null);
        RunUntil(() => Net.isConnected && server.Players.Length == 1);
        server.Players[0].Drop();
        RunUntil(() => !Net.isConnected);
        Connect(server);
    }

    [Theory]
    [InlineData(Tcp)]
    [InlineData(Web)]
    public void A_server_that_takes_nothing_is_left(int type)
    {
        using var server = new GameServer();
        Connect(server, type);
        Net.STATIC_MAX_LOOP = 0;
        while (Told.Count == 0)
        {
            Net.SendMessage(0, 0, 0, 400, new byte[1 << 20]); // all of it comes back, and waits
            Play.RunFrames();
        }

        Assert.Equal((1, 3), Told.Single());
    }

    private static void Say(GameServer server, int count, int length = 0)
    {
        var player = server.Players[^1];
        for (var i = 0; i < count; i++)
            player.Send(new Message(0, 0, 0, (uint)(1000 + i), new byte[length])).GetAwaiter().GetResult();
    }

    private void Expect((int, int) end)
    {
        RunUntil(() => Told.Count > 0);
        Play.RunFrames(3);
        Assert.Equal(end, Assert.Single(Told));
        Told.Clear();
    }
}
