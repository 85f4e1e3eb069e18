using System.Diagnostics;
using MiniGames.Tests;

namespace Client.Tests;

public sealed class WindowTests
{
    [Fact]
    public void Without_a_display_the_client_says_so()
    {
        if (!OperatingSystem.IsLinux())
            return;

        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Client"), ["--content", Content.Packed]) { RedirectStandardError = true };
        foreach (var name in (string[])["DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEO_DRIVER"])
            start.Environment.Remove(name);
        using var client = Process.Start(start)!;
        Assert.Contains("There is no display", client.StandardError.ReadToEnd(), StringComparison.Ordinal);
        client.WaitForExit();
        Assert.Equal(1, client.ExitCode);
    }
}
