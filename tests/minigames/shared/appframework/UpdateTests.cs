using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Engine;
using Peers;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Update;

namespace MiniGames.Tests.AppFramework;

/// <summary>With the app's own server.</summary>
public sealed class UpdateTests : FrameworkTest
{
    private readonly RiddleServer server = new();
    private ResDownloader down = new(); // that has looked last

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_file_that_stalls_is_fetched_elsewhere_and_its_progress_is_told()
    {
        using var mirror = new RiddleServer();
        server.Updates["Release/table"] = mirror.Updates["Release/table"] = new byte[200_000];
        server.Files.Manners["Release/"] = new Manner { StallAfter = 100_000 };
        UrlManager.Instance.UseServer(server.Address);
        UrlManager.Instance.ParseServerJson(new JsonObject { ["update_url"] = server.Files.Address, ["update_url2"] = mirror.Files.Address });

        down = new ResDownloader { Patience = 0.5f };
        var mode = ResDownloader.UpdateMode.None;
        down.SetCheckHandler((found, _) => mode = found);
        down.CheckUpdateMode();
        RunUntil(() => mode == ResDownloader.UpdateMode.UpdateRes);
        Play.WaitsForWork = false;
        down.StartUpdateRes();
        var told = new SortedSet<int>();
        for (var frame = 0; frame < 5000 && !down.IsDownloadComplete(); frame++)
        {
            told.Add(down.GetProgress());
            Play.RunFrames();
            Thread.Sleep(1);
        }

        Assert.True(down.IsDownloadComplete() && !down.IsDownloadError());
        Assert.Contains(50, told);
        Assert.NotEqual("", FileUtils.Instance.FullPathForFilename("Release/table"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_knows_the_developers_takes_updates_from_nobody_else(bool isTheirs)
    {
        using var developers = KnowDevelopers();
        using var others = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        server.Updates["Release/table"] = [1, 2, 3];
        server.Developers = isTheirs ? developers : others;
        var (mode, error) = Check();
        Assert.Equal((isTheirs ? ResDownloader.UpdateMode.UpdateRes : ResDownloader.UpdateMode.None, isTheirs), (mode, error == null));
    }

    [Fact]
    public void Who_knows_the_developers_never_goes_back_to_an_older_list()
    {
        using var developers = KnowDevelopers();
        (server.Developers, server.Release) = (developers, 2);
        server.Updates["Release/table"] = [1, 2, 3];
        Check();
        down.StartUpdateRes();
        RunUntil(down.IsDownloadComplete);

        server.Release = 1;
        server.Updates["Release/table"] = [1, 2];
        Assert.Contains("older", Check().Error);
        server.Release = 3;
        Assert.Equal((ResDownloader.UpdateMode.UpdateRes, null), Check());
    }

    [Fact]
    public void Files_of_a_later_part_wait_until_the_player_is_there()
    {
        ResourceLoad.UpdateResourceLevel(1);
        (server.Updates["Release/first"], server.Updates["Release/second"]) = ([1], [2, 3]);
        var list = JsonNode.Parse(Encoding.UTF8.GetString(server.Files.Other!("assetinfo.json")!))!;
        list["needReleaseAsset"]![1]!["level"] = 2;
        server.Files.Files["assetinfo.json"] = Encoding.UTF8.GetBytes(list.ToJsonString());

        foreach (var (level, size) in new[] { (1, 1), (1, 0), (2, 2) })
        {
            ResourceLoad.UpdateResourceLevel(level);
            Assert.Equal((ResDownloader.UpdateMode.UpdateRes, null), Check());
            Assert.Equal(size, down.GetTotalUpdateSize());
            down.StartUpdateRes();
            RunUntil(down.IsDownloadComplete);
            down.WriteToLocal();
        }

        Assert.Equal((ResDownloader.UpdateMode.None, null), Check());
    }

    [Theory]
    [InlineData("""{ "bundleName": null, "hash": "00", "fileSize": 3 }""")]
    [InlineData("""{ "bundleName": "Release/table", "hash": null, "fileSize": 3 }""")]
    [InlineData("null")]
    public void A_list_that_does_not_tell_its_files_is_refused(string file)
    {
        server.Files.Files["assetinfo.json"] = Encoding.UTF8.GetBytes($$"""{ "needReleaseAsset": [{{file}}] }""");
        Assert.NotNull(Check().Error);
    }

    [Fact]
    public void The_server_reads_what_is_enciphered()
    {
        var question = HttpData.To($"http://127.0.0.1:1,{server.Address}", "/api/update"); // nobody is at the first address
        (question.method, question.retryCount) = (EHttpMethod.Post, 0);
        question.AddPostData("gamekey", "25-100-101-1-1");
        HTTPResponse? answer = null;
        new HTTPRequest(question, response => answer = response).Start();
        RunUntil(() => answer != null);
        Assert.Equal(server.Files.Address, $"{JsonNode.Parse(answer!.responseStr)!["data"]!["update_url"]}");
    }

    /// <summary>The client gets their key.</summary>
    private ECDsa KnowDevelopers()
    {
        var developers = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        BuiltIn.Folder = Directory.CreateDirectory(Path.Combine(Updates, "built-in")).FullName;
        File.WriteAllText(Path.Combine(BuiltIn.Folder, "listkey.pem"), developers.ExportSubjectPublicKeyInfoPem());
        return developers;
    }

    /// <summary>What there is to do, or why nobody knows.</summary>
    private (ResDownloader.UpdateMode Mode, string? Error) Check()
    {
        UrlManager.Instance.UseServer(server.Address);
        UrlManager.Instance.ParseServerJson(new JsonObject { ["update_url"] = server.Files.Address });
        (ResDownloader.UpdateMode Mode, string? Error)? found = null;
        down = new ResDownloader();
        down.SetCheckHandler((mode, error) => found = (mode, error));
        down.CheckUpdateMode();
        RunUntil(() => found != null);
        return found!.Value;
    }
}
