/*
 * Runs an Xvfb server, after installing it where its program is missing, and gives the name that
 * clients need in DISPLAY. The object owns the server and kills it in Dispose, so it must outlive
 * the programs that draw there.
 */
using System.Diagnostics;

namespace Drawing.Bench;

/// <summary>A screen that exists only in memory, for programs that need one.</summary>
internal sealed class VirtualDisplay(Process server, string name) : IDisposable
{
    public string Name => name;

    public static VirtualDisplay Start()
    {
        if (!File.Exists("/usr/bin/Xvfb"))
            Install();

        // It finds a free number by itself, and tells it.
        var server = Process.Start(new ProcessStartInfo("Xvfb", "-displayfd 1 -screen 0 1280x1400x24")
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        })!;
        // ReadLine waits until the server has told its number, so clients can connect once Start
        // returns. Number 1 becomes ":1".
        return new VirtualDisplay(server, ":" + server.StandardOutput.ReadLine());
    }

    public void Dispose()
    {
        server.Kill();
        server.WaitForExit();
        server.Dispose();
    }

    private static void Install()
    {
        Console.WriteLine("Installing xvfb");
        using var installing = Process.Start(new ProcessStartInfo("apt-get", "install -qq --no-install-recommends xvfb")
        {
            RedirectStandardOutput = true,
            Environment = { ["DEBIAN_FRONTEND"] = "noninteractive" },
        })!;
        // Reading comes before waiting, since a full pipe would stall the installer for good.
        installing.StandardOutput.ReadToEnd();
        installing.WaitForExit();
    }
}
