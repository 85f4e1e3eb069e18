using System.Diagnostics;

namespace Framework.Tests;

/// <summary>Programs of others, with which ours exchange data. What is missing is installed.</summary>
internal static class Peer
{
    /// <param name="packages">Debian packages.</param>
    public static void Install(params string[] packages)
    {
        var names = string.Join(' ', packages);
        var (output, code) = Call("/bin/sh", ["-c", $$"""
            dpkg-query -W -f '${Status}\n' {{names}} 2> /dev/null | grep -c 'install ok' | grep -qx {{packages.Length}} && exit
            root=; [ "$(id -u)" = 0 ] || root='sudo -n'
            install="$root env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=600 install -y -qq --no-install-recommends {{names}}" # another test program may be installing, too
            $install || { $root apt-get update -qq && $install; }
            """]);
        Assert.True(code == 0, $"These tests need the Debian packages {names}, which can't be installed here:\n{output}");
    }

    /// <summary>Runs a program to its end and returns what it writes.</summary>
    public static string Run(string program, params string[] arguments)
    {
        var (output, code) = Call(program, arguments);
        Assert.True(code == 0, $"{program} {string.Join(' ', arguments)}:\n{output}");
        return output;
    }

    public static Process Start(string program, string[] arguments) => Process.Start(new ProcessStartInfo(program, arguments)
    {
        RedirectStandardInput = true,
        RedirectStandardOutput = true,
        RedirectStandardError = true,
        Environment = { ["LC_ALL"] = "C.UTF-8" },
    })!;

    private static (string Output, int Code) Call(string program, string[] arguments)
    {
        using var process = Start(program, arguments);
        process.StandardInput.Close();
        var errors = process.StandardError.ReadToEndAsync();
        var output = process.StandardOutput.ReadToEnd() + errors.GetAwaiter().GetResult();
        process.WaitForExit();
        return (output, process.ExitCode);
    }
}
