using System.Diagnostics;
using Framework.Tests;
using MiniGames.Tests;

namespace Client.Tests;

public sealed class WindowTests
{
    [Theory]
    [InlineData("There is no display", 1)]
    [InlineData("needs a graphics card or driver with OpenGL 3.3", 1, "SDL_VIDEO_DRIVER=offscreen", "SDL_EGL_LIBRARY=/none")]
    [InlineData("can't be kept in \"/dev/null\"", 2, "--data", "/dev/null")]
    public void What_is_missing_is_told_in_a_sentence(string sentence, int code, params string[] given)
    {
        if (!OperatingSystem.IsLinux())
            return;

        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "Client"), ["--content", Content.Packed, .. given.Where(static word => !word.Contains('='))]) { RedirectStandardError = true };
        foreach (var name in (string[])["DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEO_DRIVER"])
            start.Environment.Remove(name);
        foreach (var variable in given.Where(static word => word.Contains('=')))
            start.Environment[variable.Split('=')[0]] = variable.Split('=')[1];
        using var client = Process.Start(start)!;
        var told = client.StandardError.ReadToEnd();
        client.WaitForExit();
        Assert.Contains(sentence, told, StringComparison.Ordinal);
        Assert.DoesNotContain("   at ", told, StringComparison.Ordinal);
        Assert.Equal(code, client.ExitCode);
    }

    [Fact]
    public void The_sound_bears_that_outputs_and_servers_come_and_go()
    {
        if (!OperatingSystem.IsLinux())
            return;

        Peer.Install("pulseaudio");
        var folder = Directory.CreateTempSubdirectory("outputs").FullName;
        var server = StartServer();
        var client = Start(Path.Combine(AppContext.BaseDirectory, "Client"), "--content", Content.Packed, "--data", folder);
        try
        {
            for (var i = 0; i < 4; i++)
            {
                Control("load-module", "module-null-sink");
                Assert.True(SpinWait.SpinUntil(() => Control("list", "short", "sink-inputs") != "", TimeSpan.FromMinutes(1)));
                Control("unload-module", "module-null-sink");
                if (i != 1)
                    continue;

                End(server);
                server = StartServer();
            }

            Assert.False(client.WaitForExit(TimeSpan.FromSeconds(1)));
        }
        finally
        {
            End(client);
            End(server);
            Directory.Delete(folder, recursive: true);
        }

        Process StartServer()
        {
            var started = Start("pulseaudio", "-n", "--daemonize=no", "--exit-idle-time=-1", "--load=module-native-protocol-unix");
            Assert.True(SpinWait.SpinUntil(() => Control("info") != "", TimeSpan.FromMinutes(1)));
            return started;
        }

        static void End(Process process)
        {
            process.Kill();
            process.WaitForExit();
            process.Dispose();
        }

        string Control(params string[] arguments)
        {
            using var control = Start("pactl", arguments);
            return control.StandardOutput.ReadToEnd();
        }

        Process Start(string program, params string[] arguments) => Process.Start(new ProcessStartInfo(program, arguments)
        {
            RedirectStandardOutput = program == "pactl",
            Environment = { ["XDG_RUNTIME_DIR"] = folder, ["HOME"] = folder, ["SDL_VIDEO_DRIVER"] = "offscreen", ["SDL_AUDIO_DRIVER"] = "pulseaudio" },
        })!;
    }
}
