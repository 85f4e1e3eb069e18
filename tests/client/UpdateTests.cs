using System.Text;
using Engine;
using MiniGames.Tests;
using Peers;
using War.Base;

namespace Client.Tests;

public sealed class UpdateTests : IDisposable
{
    private const string Info = "/StartupCanvas/progressBg/info";
    private readonly ResourceServer server = new();
    private readonly PlayedGame play = new() { WaitsForWork = false };

    public void Dispose()
    {
        play.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Who_does_not_want_to_wait_for_an_update_plays_what_is_installed()
    {
        server.Manners["resource/99/gamescp"] = new Manner { Piece = 200, PauseMs = 100 };
        Begin();
        WaitFor(static () => Scene.Find("/StartupCanvas/btnPlay") != null);
        Assert.Contains("99", Scene.Find(Info)!.Get<Text>().Content);
        play.Tap("/StartupCanvas/btnPlay");
        WaitFor(static () => Scene.Find("/Lobby") != null);
        Assert.Empty(play.Errors);
    }

    [Fact]
    public void What_an_earlier_start_has_fetched_counts_but_is_no_sign_of_speed()
    {
        SafeFile.Write($"{Folders.Persistent}/NewCaching/gamescp/{BgDownloadFileMgr.HashEmpty}/__data.part", new byte[90_000]);
        server.Manners["resource/99/gamescp"] = new Manner { Piece = 200, PauseMs = 100 };
        Begin();
        WaitFor(static () => Scene.Find(Info) != null && Scene.Find(Info)!.Get<Text>().Content.Contains("KB"));
        Assert.EndsWith("88 KB of 98 KB, 0 KB a second", Scene.Find(Info)!.Get<Text>().Content);
    }

    [Fact]
    public void A_failed_update_says_so_until_the_player_has_read_it()
    {
        server.Manners["resource/99/gamescp"] = new Manner { Status = 404 };
        Begin();
        WaitFor(static () => AssetsUpdator.IsReady);
        play.Run(seconds: 20);
        Assert.Contains("next start", Scene.Find(Info)!.Get<Text>().Content);
        play.Tap("/StartupCanvas/btnPlay");
        WaitFor(static () => Scene.Find("/Lobby") != null);
    }

    /// <summary>Starts a client for which there is a newer table.</summary>
    private void Begin()
    {
        var platform = BaseLoader.GetBundlePlatformFolder();
        var list = hashCheck.Parse(File.ReadAllText($"{Content.Packed}.package/AssetBundles/{platform}/files2.txt"))!;
        list.list!["gamescp"] = ["99", "", "100000", "1", "1"];
        server.Files[platform + "/update.json"] = Encoding.UTF8.GetBytes($$"""{ "version": 99, "files_url": "{{server.Address}}resource/99/files.txt", "resource_url": "{{server.Address}}resource/$file_ver/" }""");
        server.Files["resource/99/files2.txt"] = list.ToBytes();
        server.Files["resource/99/gamescp"] = new byte[100_000];
        Start.Open(Options.Read(["--content", Content.Packed, "--server", server.Address])!);
    }

    private void WaitFor(Func<bool> condition)
    {
        for (var frame = 0; !condition(); frame++)
        {
            Assert.True(frame < 15_000, $"It hasn't happened. Errors: {string.Join('\n', play.Errors)}");
            play.RunFrames();
            Thread.Sleep(4); // so that the server can answer in time
        }
    }
}
