using System.Diagnostics;
using Engine;
using War.Base;

namespace Framework.Tests;

/// <summary>Clients that are killed while they update. Each is this test program again, in which only <see cref="Client"/> runs.</summary>
public sealed class KillTests : UpdateTest
{
    private const string FolderName = "UPDATED_FOLDER";
    private const string PackageName = "UPDATED_PACKAGE";
    private const string ServerName = "UPDATE_SERVER";
    private const int Kills = 100;
    private const int AtOnce = 8;

    private readonly HashSet<string> seen = [];

    private static readonly string[] names = [.. Enumerable.Range(0, 24).Select(static number => $"ui/{number}"), Scripts];

    [Fact]
    public void Killed_at_any_moment_the_client_starts_with_one_version()
    {
        foreach (var name in names[..^1])
            Pack(name, name + " 1");
        Start(() => OfferAll(2));
        var information = """{ "version": 1, "vision": 1, "update_url": "", "p_copy_packageasset_out": "false" }"""u8.ToArray();
        SafeFile.Write(BundleFolder + "update.json", information);
        SafeFile.Write(BundleFolder + "package.json", information);
        var folders = Enumerable.Range(0, AtOnce).Select(lane => $"{Folders.Temporary}/killed{lane}").ToArray();
        var random = new Random(1);
        var longestMs = 250;
        for (var kill = 0; kill < Kills; kill += AtOnce)
        {
            // All bundles of the newest version have changed, and soon there is a newer one.
            if (kill % 16 == 0)
                OfferAll(3 + (kill / 16));
            if (seen.Count < 2 + (kill / 32)) // they all die too early: this machine is slow, or busy
                longestMs = Math.Min(longestMs * 2, 4000);
            var delays = folders.ToDictionary(static folder => folder, _ => random.Next(longestMs));
            Parallel.ForEach(folders, folder => Kill(folder, delays[folder]));
            foreach (var folder in folders)
                CheckWithoutServer(folder);
        }

        Assert.True(seen.Count > 2, $"The clients came no further than to version {string.Join(", ", seen)}.");
    }

    /// <summary>Updates, until it is killed.</summary>
    [Fact(Explicit = true)]
    public void Client()
    {
        Folders.Persistent = Environment.GetEnvironmentVariable(FolderName)!;
        Folders.Package = Environment.GetEnvironmentVariable(PackageName)!;
        AssetsUpdator.OtherServer = Environment.GetEnvironmentVariable(ServerName)!;
        File.WriteAllText(Folders.Persistent + "/begun", "");
        Update();
        Thread.Sleep(10_000);
    }

    private void OfferAll(int version)
    {
        Offer(version, names);
        Server.Files[$"{BaseLoader.GetBundlePlatformFolder()}/update.json"] = Server.Files["update.json"];
    }

    private void Kill(string folder, int delayMs)
    {
        Directory.CreateDirectory(folder);
        File.Delete(folder + "/begun");
        var start = new ProcessStartInfo(Environment.ProcessPath!, ["-explicit", "only", "-method", $"{typeof(KillTests).FullName}.{nameof(Client)}"]) { RedirectStandardOutput = true };
        (start.Environment[FolderName], start.Environment[PackageName], start.Environment[ServerName]) = (folder, Folders.Package, Server.Address);
        using var client = Process.Start(start)!;
        client.OutputDataReceived += static (_, _) => { };
        client.BeginOutputReadLine();
        while (!File.Exists(folder + "/begun"))
            Thread.Sleep(5);
        Thread.Sleep(delayMs);
        client.Kill();
        client.WaitForExit();
    }

    private void CheckWithoutServer(string folder)
    {
        Restart(() => Folders.Persistent = folder); // only now, or the last client saves its lists there
        seen.Add(Assert.Single(Get(names).Select(static text => text!.Split(' ')[1]).Distinct()));
    }
}
