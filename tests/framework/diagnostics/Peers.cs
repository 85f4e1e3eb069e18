using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Framework.Tests;

/// <summary>Real servers for files, started once and ended with the test process.</summary>
public sealed class Peers : IDisposable
{
    private const string Package = "python3-pyftpdlib";

    private readonly Process process;

    public Peers()
    {
        Install();
        process = Start("/usr/bin/python3", [Script(), Folder]);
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

    private static void Install()
    {
        using var shell = Start("/bin/sh", ["-c", $$"""
            exec 1>&2
            dpkg-query -W -f '${Status}' {{Package}} 2> /dev/null | grep -q 'install ok' && exit
            root=; [ "$(id -u)" = 0 ] || root='sudo -n'
            install="$root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends {{Package}}"
            $install || { $root apt-get update -qq && $install; }
            """]);
        var output = shell.StandardError.ReadToEnd();
        shell.WaitForExit();
        Assert.True(shell.ExitCode == 0, $"These tests need the Debian package {Package}, which can't be installed here:\n{output}");
    }

    private static Process Start(string program, string[] arguments) => Process.Start(new ProcessStartInfo(program, arguments)
    {
        RedirectStandardInput = true,
        RedirectStandardOutput = true,
        RedirectStandardError = true,
    })!;
}
