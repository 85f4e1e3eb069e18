using System.Net.Security;
using System.Net.Sockets;

namespace War.Base.Download;

/// <summary>A connection to a server, plain or encrypted, on which one answer follows the other. The server's certificate must be good.</summary>
internal sealed class HttpSocket(Uri address) : IDisposable
{
    private readonly TcpClient client = new() { NoDelay = true };
    private Stream? stream;

    /// <summary>Scheme, host and port.</summary>
    public string Server { get; } = address.GetLeftPart(UriPartial.Authority);

    public bool IsConnected => stream != null;

    /// <summary>Does nothing if it is connected already.</summary>
    public void Connect()
    {
        if (stream != null)
            return;

        client.Connect(address.DnsSafeHost, address.Port);
        stream = client.GetStream();
        if (address.Scheme != Uri.UriSchemeHttps)
            return;

        var encrypted = new SslStream(stream);
        stream = encrypted;
        encrypted.AuthenticateAsClient(address.DnsSafeHost);
    }

    public async ValueTask ConnectAsync(CancellationToken patience)
    {
        await client.ConnectAsync(address.DnsSafeHost, address.Port, patience).ConfigureAwait(false);
        stream = client.GetStream();
        if (address.Scheme != Uri.UriSchemeHttps)
            return;

        var encrypted = new SslStream(stream);
        stream = encrypted;
        await encrypted.AuthenticateAsClientAsync(new SslClientAuthenticationOptions { TargetHost = address.DnsSafeHost }, patience).ConfigureAwait(false);
    }

    public void Send(byte[] bytes) => stream!.Write(bytes);

    /// <returns>0 if the server has ended the connection.</returns>
    public int Receive(Span<byte> buffer) => stream!.Read(buffer);

    public ValueTask SendAsync(byte[] bytes, CancellationToken patience) => stream!.WriteAsync(bytes, patience);

    /// <returns>0 if the server has ended the connection.</returns>
    public ValueTask<int> ReceiveAsync(Memory<byte> buffer, CancellationToken patience) => stream!.ReadAsync(buffer, patience);

    /// <summary>Ends whatever waits on it. May be called on any thread.</summary>
    public void Close() => client.Dispose();

    public void Dispose() => Close();
}
