using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Engine;
using Peers;
using Scripting;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Network;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Network.RPC;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Update;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

namespace MiniGames.Tests.AppFramework;

public sealed class NetworkTests : FrameworkTest
{
    private readonly ResourceServer server = new();

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_request_tries_all_addresses_and_answers_once()
    {
        server.Files["text"] = "hi"u8.ToArray();
        var answers = new List<string>();
        var data = new HttpData(server.Address + "missing") { retryCount = 1 };
        data.AddCandidateUrl(server.Address + "text");
        data.AddGetData("a", "b");
        new HTTPRequest(data, response => answers.Add(response.responseStr)).Start();
        new HTTPRequest(new HttpData("file:///etc/passwd"), response => answers.Add(response.error)).Start();
        new HTTPRequest(new HttpData(server.Address + "gone"), response => answers.Add(response.error)).Start();
        RunUntil(() => answers.Count == 3);
        Assert.Contains("hi", answers);
        Assert.Contains("StatusCode : NotFound", answers);
        Assert.Equal(2, server.Asked.Count(static path => path.StartsWith("missing", StringComparison.Ordinal)));

        answers.Clear();
        var again = new HTTPRequest(new HttpData(server.Address + "text"), response => answers.Add(response.responseStr));
        again.Start();
        again.Retry();
        RunUntil(() => answers.Count > 0);
        again.Retry();
        RunUntil(() => answers.Count > 1);
        Play.Run(0.5f);
        Assert.Equal(["hi", "hi"], answers);

        var post = new HttpData(server.Address) { method = EHttpMethod.Post };
        post.AddPostData("key", "é");
        HTTPResponse? echo = null;
        new HTTPRequest(post, response => echo = response).Start();
        RunUntil(() => echo != null);
        Assert.Equal("é", JsonNode.Parse(ParseUtil.AESDecipher(echo!.data!))!["key"]!.ToString());
    }

    [Fact]
    public void An_update_takes_only_what_the_list_tells_of()
    {
        byte[] good = "new"u8.ToArray();
        server.Files["appinfo.json"] = Bytes(new AppInfo { assetTotalHash = "2" });
        server.Files["assetinfo.json"] = Bytes(new AssetTotalInfo
        {
            needReleaseAsset = [File("Release/good", good), File("Release/late", good, level: 99), File("Release/../../evil", good)],
            allLuaAsset = [File("Lua/changed", good)],
        });
        server.Files["Release/good"] = good;
        server.Files["Lua/changed"] = "bad"u8.ToArray();
        UrlManager.Instance.ParseServerJson(new JsonObject { ["update_url"] = server.Address });
        ResourceLoad.SaveFile("""{ "checkUpdate": true }"""u8.ToArray(), Path.Combine(PathUtil.AppContentPath, "gameconfig.json"));
        UrlManager.Instance.OnInitUrl();

        var down = new ResDownloader();
        var mode = ResDownloader.UpdateMode.UpdateApp;
        down.SetCheckHandler((found, _) => mode = found);
        down.CheckUpdateMode();
        RunUntil(() => mode == ResDownloader.UpdateMode.UpdateRes);
        down.StartUpdateRes();
        RunUntil(down.IsDownloadComplete);

        Assert.Equal((100, 2), (down.GetProgress(), down.GetDownloadError().Count));
        Assert.Equal([Path.Combine(Updates, "Release/good")], Directory.GetFiles(Path.GetDirectoryName(Updates)!, "*", SearchOption.AllDirectories).Where(static path => !path.EndsWith(".json", StringComparison.Ordinal)));
        down.WriteToLocal();
        Assert.NotEqual("2", ResourceLoad.GetLocalAppInfo().assetTotalHash); // so that it looks again the next time

        ResourceLoad.SaveJson(new AppInfo(), Path.Combine(ResourceLoad.GetPackageResPath(), "appinfo.json"));
        ResourceLoad.InitResourceLoad(); // the next time
        Assert.NotEqual("", FileUtils.Instance.FullPathForFilename("Release/good"));

        static AssetInfo File(string name, byte[] content, int level = 0) => new() { bundleName = name, hash = Convert.ToHexString(SHA256.HashData(content)), fileSize = content.Length, level = level };
        static byte[] Bytes(object record) => Encoding.UTF8.GetBytes(Json.Write(record));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(1024, 1)]
    [InlineData(1025, 5)]
    [InlineData(200_000, 5)]
    public void Messages_arrive_in_pieces(int length, int type)
    {
        var sent = new RPCData();
        sent.SetData(9, new string('a', length));
        var received = new RPCData();
        for (var at = 0; at < sent.FullData.Length; at += 5)
        {
            var size = Math.Min(5, sent.FullData.Length - at);
            var taken = received.AppendHeaderData(sent.FullData, at, size);
            Assert.Equal(size, taken + received.AppendBodyData(sent.FullData, at + taken, size - taken));
        }

        Assert.Equal((true, 9, type, length), (received.IsBodyFinished, received.Cmd, received.MsgType, Encoding.UTF8.GetString(received.FullData).Count('a')));
    }

    [Fact]
    public void A_script_sends_bytes_as_they_are()
    {
        using var scripts = new ScriptState();
        var sent = scripts.Run("""
            local RPCData = Client.VeskBrainTeaser.Plugins.Morvane.QeltCore.Network.RPC.RPCData
            local message = RPCData.Create()
            message:SetData(9, "\255\0\254 and more", 3)
            local body = message.FullData:sub(message.HeadSize + 1)
            message:Close()
            RPCData.Recycle(message)
            return body == "\255\0\254", #message.FullData
            """);
        Assert.Equal([true, 0L], sent);
    }

    [Fact]
    public void A_message_that_is_too_long_is_refused()
    {
        var noise = new byte[100_000];
        new Random(1).NextBytes(noise);
        Assert.Throws<ArgumentException>(() => new RPCData().SetData(9, noise));
    }
}
