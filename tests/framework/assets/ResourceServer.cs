using System.Net;
using System.Net.Sockets;

namespace Framework.Tests;

/// <summary>Offers files on this machine, and notes what was asked for.</summary>
internal sealed class ResourceServer : IDisposable
{
    private readonly HttpListener server = new();

    public ResourceServer()
    {
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            Address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }

        server.Prefixes.Add(Address);
        server.Start();
        _ = Task.Run(Serve);
    }

    public string Address { get; }

    public Dictionary<string, byte[]> Files { get; } = [];

    public List<string> Asked { get; } = [];

    public void Dispose() => server.Close();

    private async Task Serve()
    {
        while (server.IsListening)
        {
            HttpListenerContext call;
            try
            {
                call = await server.GetContextAsync();
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException)
            {
                return;
            }

            var path = call.Request.Url!.AbsolutePath.TrimStart('/');
            lock (Asked)
                Asked.Add(path);
            call.Response.StatusCode = Files.ContainsKey(path) ? 200 : 404;
            call.Response.Close(Files.GetValueOrDefault(path, []), willBlock: false);
        }
    }
}
