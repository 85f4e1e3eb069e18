using System.Net.Security;
using System.Net.Sockets;

namespace War.Base.Download;

/// <summary>A connection to a server, plain or encrypted, on which one answer follows the other. The server's certificate must be good.</summary>
internal sealed class HttpSocket : IDisposable
{
    private const int TimeLimitMs = 10_000;

    private readonly TcpClient client = new() { NoDelay = true, SendTimeout = TimeLimitMs, ReceiveTimeout = TimeLimitMs };
    private readonly Stream stream;

    public HttpSocket(Uri address)
    {
        Server = address.GetLeftPart(UriPartial.Authority);
        try
        {
            var connecting = client.ConnectAsync(address.DnsSafeHost, address.Port);
            if (System.Threading.Tasks.Task.WaitAny([connecting], TimeLimitMs) < 0)
                throw new IOException("The server doesn't answer.");

            connecting.GetAwaiter().GetResult(); // throws what went wrong
            stream = client.GetStream();
            if (address.Scheme != Uri.UriSchemeHttps)
                return;

            var encrypted = new SslStream(stream);
            stream = encrypted;
            encrypted.AuthenticateAsClient(address.DnsSafeHost);
        }
        catch
        {
            Close();
            throw;
        }
    }

    /// <summary>Scheme, host and port.</summary>
    public string Server { get; }

    public void Send(byte[] bytes) => stream.Write(bytes);

    /// <returns>0 if the server has ended the connection.</returns>
    public int Receive(Span<byte> buffer) => stream.Read(buffer);

    /// <summary>Ends whatever waits on it. May be called on any thread.</summary>
    public void Close() => client.Dispose();

    public void Dispose() => Close();
}
