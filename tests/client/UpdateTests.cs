using System.Text;
using Engine;
using MiniGames.Tests;
using Peers;
using War.Base;

namespace Client.Tests;

public sealed class UpdateTests
{
    [Fact]
    public void Who_does_not_want_to_wait_for_an_update_plays_what_is_installed()
    {
        var folder = $"{Content.Packed}.package/AssetBundles/{BaseLoader.GetBundlePlatformFolder()}/";
        var list = hashCheck.Parse(File.ReadAllText(folder + "files2.txt"))!;
        list.list!["gamescp"] = ["99", "", "100000", "1", "1"];
        using var server = new ResourceServer();
        var platform = BaseLoader.GetBundlePlatformFolder();
        server.Files[platform + "/update.json"] = Encoding.UTF8.GetBytes($$"""{ "version": 99, "files_url": "{{server.Address}}resource/99/files.txt", "resource_url": "{{server.Address}}resource/$file_ver/" }""");
        server.Files["resource/99/files2.txt"] = list.ToBytes();
        server.Files["resource/99/gamescp"] = new byte[100_000];
        server.Manners["resource/99/gamescp"] = new Manner { Piece = 200, PauseMs = 100 };

        using var play = new PlayedGame { WaitsForWork = false };
        Start.Open(Options.Read(["--content", Content.Packed, "--server", server.Address])!);
        WaitFor("/StartupCanvas/btnPlay");
        Assert.Contains("99", Scene.Find("/StartupCanvas/progressBg/info")!.Get<Text>().Content);
        play.Tap("/StartupCanvas/btnPlay");
        WaitFor("/Lobby");
        Assert.Empty(play.Errors);

        void WaitFor(string path)
        {
            for (var frame = 0; Scene.Find(path) == null; frame++)
            {
                Assert.True(frame < 15_000, $"There is no \"{path}\". Errors: {string.Join('\n', play.Errors)}");
                play.RunFrames();
                Thread.Sleep(4); // so that the server can answer in time
            }
        }
    }
}
