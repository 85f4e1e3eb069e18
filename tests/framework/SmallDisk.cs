using System.Diagnostics;

namespace Framework.Tests;

/// <summary>Makes a folder a disk of its own, which is soon full. Only root can do that; for others, the test is skipped.</summary>
internal sealed class SmallDisk : IDisposable
{
    private readonly string folder;

    /// <param name="size">As in "64k".</param>
    public SmallDisk(string folder, string size)
    {
        this.folder = Directory.CreateDirectory(folder).FullName;
        if (!Run("mount", "-t", "tmpfs", "-o", $"size={size}", "none", folder))
            Assert.Skip("Only root can make a small disk to fill.");
    }

    public void Dispose() => Run("umount", folder);

    private static bool Run(string program, params string[] arguments)
    {
        using var process = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardError = true })!;
        process.WaitForExit();
        return process.ExitCode == 0;
    }
}
