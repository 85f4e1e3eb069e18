using System.Buffers.Binary;

namespace War.Base;

/// <summary>
/// Brings messages over datagrams that may get lost, come late or come twice: whole and in their order. This is the KCP protocol, in
/// which a datagram holds segments with a head of 24 bytes each. Both ends count segments and confirm each one; what isn't confirmed in time,
/// or is passed over twice, is sent again. Times are in milliseconds and may begin again at 0, as may numbers.
/// </summary>
internal sealed class Kcp(uint conversation, Kcp.Output output)
{
    private const int HeadLength = 24;
    private const int DatagramLength = 1400;
    private const int PieceLength = DatagramLength - HeadLength;

    private const byte Push = 81;
    private const byte Ack = 82;
    private const byte AskWindow = 83;
    private const byte TellWindow = 84;

    private const int SendWindow = 32;
    private const int ReceiveWindow = 128;
    private const int Interval = 10;
    private const int ShortestWait = 30;
    private const int LongestWait = 60_000;
    private const int MostSkips = 2; // then a segment is sent again at once
    private const int MostQuickSends = 5;
    private const int FirstProbe = 7_000;
    private const int LongestProbe = 120_000;

    private readonly byte[] datagram = new byte[DatagramLength];
    private int datagramLength;

    private readonly Queue<Segment> toSend = [];
    private readonly List<Segment> sent = []; // and not confirmed, in their order
    private uint nextToSend;
    private uint firstUnconfirmed;
    private int othersWindow = ReceiveWindow;

    private readonly List<(uint Number, uint Time)> toConfirm = [];
    private readonly Dictionary<uint, Segment> early = [];
    private readonly Queue<Segment> received = [];
    private uint nextToReceive;

    private int smoothTrip; // there and back
    private int tripSpread;
    private int wait = 200;
    private bool isWindowAsked;
    private int probeWait;
    private uint nextProbe;

    private uint now;
    private uint nextFlush;
    private bool isRunning;

    public delegate void Output(ReadOnlySpan<byte> datagram);

    private int FreeWindow => Math.Max(0, ReceiveWindow - received.Count);

    /// <returns>False if the message is too long.</returns>
    public bool Send(ReadOnlySpan<byte> message)
    {
        var count = Math.Max(1, (message.Length + PieceLength - 1) / PieceLength);
        if (count >= ReceiveWindow)
            return false;

        while (count-- > 0)
        {
            var length = Math.Min(message.Length, PieceLength);
            toSend.Enqueue(new Segment(0, (byte)count, message[..length].ToArray()));
            message = message[length..];
        }

        return true;
    }

    /// <summary>The length of the next message, or -1 if it isn't there as a whole.</summary>
    public int PeekSize()
    {
        if (!received.TryPeek(out var first) || received.Count <= first.Following)
            return -1;

        var length = 0;
        foreach (var segment in received)
        {
            length += segment.Data.Length;
            if (segment.Following == 0)
                break;
        }

        return length;
    }

    /// <returns>The message's length, or -1 if there is none or it doesn't fit.</returns>
    public int Receive(Span<byte> buffer)
    {
        var length = PeekSize();
        if (length < 0 || length > buffer.Length)
            return -1;

        var wasFull = FreeWindow == 0;
        Segment segment;
        do
        {
            segment = received.Dequeue();
            segment.Data.CopyTo(buffer);
            buffer = buffer[segment.Data.Length..];
        }
        while (segment.Following > 0);

        TakeInOrder();
        isWindowAsked |= wasFull; // the other side waits to hear of it
        return length;
    }

    /// <summary>Takes a datagram.</summary>
    /// <returns>False if it isn't one of this conversation.</returns>
    public bool Input(ReadOnlySpan<byte> data)
    {
        uint? lastConfirmed = null;
        while (data.Length >= HeadLength)
        {
            var length = BinaryPrimitives.ReadUInt32LittleEndian(data[20..]);
            if (BinaryPrimitives.ReadUInt32LittleEndian(data) != conversation || length > data.Length - HeadLength)
                return false;

            var (kind, following) = (data[4], data[5]);
            var time = BinaryPrimitives.ReadUInt32LittleEndian(data[8..]);
            var number = BinaryPrimitives.ReadUInt32LittleEndian(data[12..]);
            othersWindow = BinaryPrimitives.ReadUInt16LittleEndian(data[6..]);
            var first = BinaryPrimitives.ReadUInt32LittleEndian(data[16..]);
            sent.RemoveAll(segment => IsBefore(segment.Number, first));

            switch (kind)
            {
                case Push:
                    Take(number, time, following, data.Slice(HeadLength, (int)length));
                    break;
                case Ack:
                    if (!IsBefore(now, time))
                        LearnTrip((int)(now - time));
                    sent.RemoveAll(segment => segment.Number == number);
                    if (lastConfirmed == null || IsBefore(lastConfirmed.Value, number))
                        lastConfirmed = number;
                    break;
                case AskWindow:
                    isWindowAsked = true;
                    break;
                case TellWindow:
                    break;
                default:
                    return false;
            }

            firstUnconfirmed = sent.Count > 0 ? sent[0].Number : nextToSend;
            data = data[(HeadLength + (int)length)..];
        }

        if (lastConfirmed != null)
            foreach (var segment in sent)
                if (IsBefore(segment.Number, lastConfirmed.Value))
                    segment.Skips++;
        return true;
    }

    /// <summary>Sends what is due. To be called often, or when <see cref="Check"/> says so.</summary>
    public void Update(uint current)
    {
        now = current;
        if (!isRunning || Math.Abs((int)(now - nextFlush)) >= 10_000) // the clock was set
            nextFlush = now;
        isRunning = true;
        if (IsBefore(now, nextFlush))
            return;

        nextFlush = now + Interval;
        Flush();
    }

    /// <summary>When to call <see cref="Update"/> next, if nothing comes or is sent.</summary>
    public uint Check(uint current)
    {
        if (!isRunning)
            return current;

        var left = Math.Clamp((int)(nextFlush - current), 0, Interval);
        foreach (var segment in sent)
            left = Math.Clamp((int)(segment.Due - current), 0, left);
        return current + (uint)left;
    }

    private static bool IsBefore(uint a, uint b) => (int)(a - b) < 0;

    private void Take(uint number, uint time, byte following, ReadOnlySpan<byte> data)
    {
        if (!IsBefore(number, nextToReceive + ReceiveWindow))
            return;

        toConfirm.Add((number, time));
        if (!IsBefore(number, nextToReceive))
            early.TryAdd(number, new Segment(number, following, data.ToArray()));
        TakeInOrder();
    }

    private void TakeInOrder()
    {
        while (FreeWindow > 0 && early.Remove(nextToReceive, out var segment))
        {
            received.Enqueue(segment);
            nextToReceive++;
        }
    }

    private void LearnTrip(int trip)
    {
        if (smoothTrip == 0)
        {
            (smoothTrip, tripSpread) = (trip, trip / 2);
        }
        else
        {
            tripSpread = ((3 * tripSpread) + Math.Abs(trip - smoothTrip)) / 4;
            smoothTrip = Math.Max(1, ((7 * smoothTrip) + trip) / 8);
        }

        wait = Math.Clamp(smoothTrip + Math.Max(Interval, 4 * tripSpread), ShortestWait, LongestWait);
    }

    private void Flush()
    {
        foreach (var (number, time) in toConfirm)
            Write(Ack, number, time);
        toConfirm.Clear();

        if (isWindowAsked)
            Write(TellWindow, 0, 0);
        isWindowAsked = false;
        AskForWindow();

        while (toSend.Count > 0 && IsBefore(nextToSend, firstUnconfirmed + (uint)Math.Min(SendWindow, othersWindow)))
            sent.Add(toSend.Dequeue() with { Number = nextToSend++, Wait = wait });
        foreach (var segment in sent)
            if (IsDue(segment))
                Write(Push, segment.Number, now, segment);
        SendDatagram();
    }

    /// <summary>If the other side had no room, it tells when there is some; but that may get lost.</summary>
    private void AskForWindow()
    {
        if (othersWindow > 0)
        {
            probeWait = 0;
        }
        else if (probeWait == 0 || !IsBefore(now, nextProbe))
        {
            if (probeWait > 0)
                Write(AskWindow, 0, 0);
            probeWait = probeWait == 0 ? FirstProbe : Math.Min(probeWait * 3 / 2, LongestProbe);
            nextProbe = now + (uint)probeWait;
        }
    }

    private bool IsDue(Segment segment)
    {
        if (segment.Sends > 0 && !IsBefore(now, segment.Due))
            segment.Wait += segment.Wait / 2;
        else if (segment.Sends > 0 && (segment.Skips < MostSkips || segment.Sends > MostQuickSends))
            return false;

        segment.Sends++;
        segment.Skips = 0;
        segment.Due = now + (uint)segment.Wait;
        return true;
    }

    private void Write(byte kind, uint number, uint time, Segment? segment = null)
    {
        var data = segment?.Data ?? [];
        if (datagramLength + HeadLength + data.Length > DatagramLength)
            SendDatagram();

        var head = datagram.AsSpan(datagramLength);
        BinaryPrimitives.WriteUInt32LittleEndian(head, conversation);
        (head[4], head[5]) = (kind, segment?.Following ?? 0);
        BinaryPrimitives.WriteUInt16LittleEndian(head[6..], (ushort)FreeWindow);
        BinaryPrimitives.WriteUInt32LittleEndian(head[8..], time);
        BinaryPrimitives.WriteUInt32LittleEndian(head[12..], number);
        BinaryPrimitives.WriteUInt32LittleEndian(head[16..], nextToReceive);
        BinaryPrimitives.WriteUInt32LittleEndian(head[20..], (uint)data.Length);
        data.CopyTo(head[HeadLength..]);
        datagramLength += HeadLength + data.Length;
    }

    private void SendDatagram()
    {
        if (datagramLength > 0)
            output(datagram.AsSpan(0, datagramLength));
        datagramLength = 0;
    }

    /// <param name="Following">How many segments of the message come after this one.</param>
    private sealed record Segment(uint Number, byte Following, byte[] Data)
    {
        public int Sends;
        public int Skips;
        public int Wait;
        public uint Due;
    }
}
