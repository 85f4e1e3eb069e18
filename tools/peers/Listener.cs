using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;

namespace Peers;

/// <summary>Accepts connections on this machine, and ends them all when it is disposed.</summary>
internal sealed class Listener : IDisposable
{
    private readonly TcpListener listener;
    private readonly X509Certificate2? certificate;
    private readonly Func<Socket, Stream, Task> serve;
    private readonly HashSet<Socket> open = [];
    private bool isOver;

    /// <param name="port">0 for any that is free.</param>
    /// <param name="certificate">If connections are encrypted.</param>
    public Listener(int port, X509Certificate2? certificate, Func<Socket, Stream, Task> serve)
    {
        this.certificate = certificate;
        this.serve = serve;
        listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        _ = Task.Run(Accept);
    }

    public int Port { get; }

    public void Dispose()
    {
        listener.Stop();
        lock (open)
        {
            isOver = true;
            foreach (var socket in open)
                socket.Dispose();
        }
    }

    private async Task Accept()
    {
        while (true)
        {
            Socket socket;
            try
            {
                socket = await listener.AcceptSocketAsync();
            }
            catch (Exception error) when (error is SocketException or ObjectDisposedException or InvalidOperationException)
            {
                return;
            }

            socket.NoDelay = true;
            _ = Task.Run(() => Serve(socket));
        }
    }

    private async Task Serve(Socket socket)
    {
        lock (open)
        {
            open.Add(socket);
            if (isOver)
                socket.Dispose();
        }

        try
        {
            await using var plain = new NetworkStream(socket);
            await using var encrypted = certificate != null ? new SslStream(plain) : null;
            if (encrypted != null)
                await encrypted.AuthenticateAsServerAsync(certificate!);
            await serve(socket, encrypted ?? (Stream)plain);
        }
        catch (Exception error)
        {
            if (error is not (IOException or SocketException or ObjectDisposedException or WebSocketException or AuthenticationException)) // then the other side is gone
                Console.Error.WriteLine($"{error.GetType().Name}: {error.Message} The connection was ended.");
        }

        lock (open)
            open.Remove(socket);
        socket.Dispose();
    }
}
