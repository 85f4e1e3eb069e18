using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Framework.Tests;

/// <summary>Debian's web server, with a folder of its own.</summary>
internal sealed class Nginx : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("nginx").FullName;
    private readonly Process process;

    public Nginx()
    {
        Peer.Install("nginx");
        int port;
        using (var probe = new TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            port = ((IPEndPoint)probe.LocalEndpoint).Port;
        }

        Address = $"http://127.0.0.1:{port}/";
        Directory.CreateDirectory(folder + "/files");
        File.WriteAllText(folder + "/nginx.conf", $$"""
            daemon off; master_process off; pid nginx.pid; error_log stderr;
            events {}
            http {
                access_log off; client_body_temp_path a; proxy_temp_path b; fastcgi_temp_path c; uwsgi_temp_path d; scgi_temp_path e;
                server { listen 127.0.0.1:{{port}}; root {{folder}}/files; }
            }
            """);
        process = Peer.Start("/usr/sbin/nginx", ["-p", folder, "-c", folder + "/nginx.conf"]);
        Assert.True(SpinWait.SpinUntil(() => process.HasExited || IsThere(port), 10_000) && !process.HasExited, "nginx doesn't start.");
    }

    public string Address { get; }

    public void Write(string path, byte[] content)
    {
        var file = Path.Combine(folder, "files", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }

    public void Dispose()
    {
        process.Kill();
        process.WaitForExit();
        process.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    private static bool IsThere(int port)
    {
        try
        {
            using var client = new TcpClient("127.0.0.1", port);
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
