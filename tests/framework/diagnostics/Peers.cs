using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Framework.Tests;

/// <summary>Real servers for files, started once and ended with the test process.</summary>
public sealed class Peers : IDisposable
{
    private readonly Process process;

    public Peers()
    {
        Peer.Install("python3-pyftpdlib");
        process = Peer.Start("/usr/bin/python3", [Script(), Folder]);
        var ports = process.StandardOutput.ReadLine()?.Split(' ') ?? throw new InvalidOperationException("The servers didn't start: " + process.StandardError.ReadToEnd());
        Ftp = "127.0.0.1:" + ports[0];
        Web = $"http://127.0.0.1:{ports[1]}/";
    }

    /// <summary>Where the servers keep their files.</summary>
    public string Folder { get; } = Directory.CreateTempSubdirectory("peers").FullName;

    public string Ftp { get; }

    public string Web { get; }

    public void Dispose()
    {
        process.StandardInput.Close();
        process.WaitForExit();
        process.Dispose();
        Directory.Delete(Folder, recursive: true);
    }

    private static string Script([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "peers.py");
}
