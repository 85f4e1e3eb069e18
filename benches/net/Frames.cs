/*
 * Measures how many small messages a second the game's network class sends to an echo on this
 * machine and gets back, and how much managed memory each takes. AreQuick starts Echo on a thread
 * of its own, then runs MeasureGame and MeasurePlain against the same port and compares their
 * rates. Echo serves one connection until it ends and only then accepts the next, so the two
 * measures run one after the other.
 */
using System.Buffers.Binary;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Engine;

namespace Net.Bench;

/// <summary>Small messages to a game server and back, beside a plain loop on a socket that also sends each and copies what comes.</summary>
internal static class Frames
{
    private const int Count = 1_000_000;
    private const int OnTheWay = 2000; // at most
    private const int BodyLength = 16;
    /// <summary>
    /// Two bytes of length, eight more and the body: 26 in all.
    /// </summary>
    private const int FrameLength = 2 + 8 + BodyLength;
    private const double LeastShare = 0.5;
    private const double MostBytes = 1;

    public static bool AreQuick()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        new Thread(() => Echo(listener)) { IsBackground = true }.Start();
        // Port 0 lets the system choose a free one, which is known only after Start.
        var port = ((IPEndPoint)listener.LocalEndpoint).Port;

        var (ours, bytes) = MeasureGame(port);
        var plain = MeasurePlain(port);
        Console.WriteLine($"{Count} small messages there and back: {ours / 1e6:F2} million a second, {bytes:F2} bytes of managed memory each; a plain loop on a socket: {plain / 1e6:F2} million (promised: half of that, and no memory)");
        return ours >= plain * LeastShare && bytes < MostBytes;
    }

    /// <summary>Sends back whatever comes, to one after the other.</summary>
    private static void Echo(TcpListener listener)
    {
        var buffer = new byte[1 << 16];
        // One turn for each measure; a Receive of 0 means that the other side has closed, and ends
        // the turn.
        for (var player = 0; player < 2; player++)
        {
            try
            {
                using var socket = listener.AcceptSocket();
                socket.NoDelay = true;
                for (int length; (length = socket.Receive(buffer)) > 0;)
                    socket.Send(buffer, length, SocketFlags.None);
            }
            catch (SocketException)
            {
                // That one is gone.
            }
        }
    }

    private static (double Rate, double Bytes) MeasureGame(int port)
    {
        using var game = new PlayedGame();
        var net = Scene.Create("Net").Add<War.Script.Net>();
        War.Script.Net.STATIC_MAX_LOOP = 10_000;
        var body = new byte[BodyLength];
        var received = 0;
        // Checks count, order and length at once: after three messages the next must carry action
        // 1003 and 16 bytes, or this throws.
        net.RegistMessageFunction((_, _, _, action, _, bytes) => received += bytes.Length == BodyLength && action == 1000 + received ? 1 : throw new InvalidDataException("A message is missing."));
        net.Connect("127.0.0.1", port, 1, null);
        while (!net.isConnected)
            game.RunFrames();

        Play(Count / 10); // so that all buffers are there
        // Counts what all threads of the process allocate, the echo's too, from after the warm-up.
        var (clock, before) = (Stopwatch.StartNew(), GC.GetTotalAllocatedBytes(precise: true));
        Play(Count);
        // The clock is read first, so that the precise memory count doesn't add to the time.
        return (Count / clock.Elapsed.TotalSeconds, (GC.GetTotalAllocatedBytes(precise: true) - before) / (double)Count);

        void Play(int count)
        {
            // The check in the callback counts from here, so each run has to begin at action 1000
            // again.
            received = 0;
            // Tops up what is on the way, then runs a frame: with 5000 sent and 3500 back, 500
            // more go out.
            for (var sent = 0; received < count; game.RunFrames())
                for (; sent < count && sent - received < OnTheWay; sent++)
                    net.SendMessage(1, 2, 3, (uint)(1000 + sent), body);
        }
    }

    private static double MeasurePlain(int port)
    {
        using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        socket.Connect(IPAddress.Loopback, port);
        var clock = Stopwatch.StartNew();
        // Sends on its own thread, because sending everything before reading would fill the
        // buffers on both sides and block.
        var sender = new Thread(() =>
        {
            var (frame, body) = (new byte[FrameLength], new byte[FrameLength - 2]);
            for (var i = 0; i < Count; i++)
            {
                BinaryPrimitives.WriteUInt16LittleEndian(frame, (ushort)body.Length);
                body.CopyTo(frame, 2);
                socket.Send(frame);
            }
        });
        sender.Start();

        var (buffer, message) = (new byte[1 << 14], new byte[FrameLength]);
        // Here rest counts the bytes of an unfinished frame at the front of the buffer. If 60
        // bytes are there, two frames are taken and 8 bytes move to the front. It stays below 26
        // between turns, so there is room for the next Receive.
        for (int received = 0, rest = 0; received < Count;)
        {
            rest += socket.Receive(buffer, rest, buffer.Length - rest, SocketFlags.None);
            var at = 0;
            for (; rest - at >= FrameLength; at += FrameLength, received++)
                buffer.AsSpan(at, FrameLength).CopyTo(message);
            buffer.AsSpan(at, rest - at).CopyTo(buffer);
            rest -= at;
        }

        // The sender has to be done before the socket is closed on return.
        sender.Join();
        return Count / clock.Elapsed.TotalSeconds;
    }
}
