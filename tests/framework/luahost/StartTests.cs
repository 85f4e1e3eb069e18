using System.Security.Cryptography;
using System.Text;
using Engine;
using Peers;
using War.Base;
using War.Script;

namespace Framework.Tests;

public sealed class StartTests(Peers peers) : HostTest, IClassFixture<Peers>
{
    [Theory]
    [InlineData(false, "package package package")]
    [InlineData(true, "developers package package")]
    public void Scripts_from_outside_run_only_if_they_are_signed(bool hasKey, string expected)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        using var server = new ResourceServer();
        BuiltIn.Folder = Assets.Folder;
        if (hasKey)
            Write("scriptkey.pem", key.ExportSubjectPublicKeyInfoPem());

        var code = "return 'developers'"u8.ToArray();
        var signature = key.SignData(code, HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence);
        server.Files["CopyFileList.txt"] = Encoding.UTF8.GetBytes("a/signed.lua\r\n\nb/forged.lua\nunsigned.lua\nmissing.lua\n");
        server.Files["a/signed.lua"] = server.Files["unsigned.lua"] = code;
        server.Files["b/forged.lua"] = "return 'somebody'"u8.ToArray();
        server.Files["a/signed.lua.sig"] = server.Files["b/forged.lua.sig"] = signature;
        Preferences.SetText("CopyFileServer", server.Address.TrimEnd('/'));

        foreach (var name in new[] { "signed", "forged", "unsigned" })
            WriteScript(name, "return 'package'");
        Begin("found = require 'signed' .. ' ' .. require 'forged' .. ' ' .. require 'unsigned'");
        Assert.Equal(expected, Get("found"));
        Assert.Equal(hasKey, server.Asked.Count > 0);
    }

    [Fact]
    public void The_key_table_has_scripts_that_the_bundle_lacks()
    {
        BuiltIn.Folder = Assets.Folder;
        Write("bconfig.data", """
            {
                "type": "ResKey", "namespace": "War.Common",
                "keys": [{ "key": "spare", "Text": "return 'table'" }, { "key": "usual", "Text": "return 'table'" }],
            }
            """);
        WriteScript("usual", "return 'bundle'");
        Begin("found = require 'spare' .. ' ' .. require 'usual'");
        Assert.Equal("table bundle", Get("found"));
    }

    [Theory]
    [InlineData("ServerMarkCaching", true, "the copy")]
    [InlineData("ServerMarkFix", true, "the copy")]
    [InlineData("ServerMarkFix", false, "the package")]
    public void A_signed_copy_can_take_the_place_of_the_package(string preference, bool isSigned, string expected)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        BuiltIn.Folder = Assets.Folder;
        Write("scriptkey.pem", key.ExportSubjectPublicKeyInfoPem());
        Write("serverMarkConfig.txt", $"FTP_FOLDER = {peers.Ftp}\nFTP_ACCOUNT = player\nFTP_PASS = secret");
        Preferences.SetInt(preference, 1);
        Preferences.SetText("ServerMarkSet", "test");

        var other = new BundleWriter();
        other.Add("scripts/init.lua", "found = 'the copy'"u8.ToArray());
        var copy = BundleCipher.Encrypt(other.ToBytes(), "luascript");
        var downloaded = Assets.Folder + "/luascript.zip";
        Directory.CreateDirectory(peers.Folder + "/ServerMark");
        var file = preference == "ServerMarkFix" ? peers.Folder + "/ServerMark/test_luascript.zip" : downloaded;
        File.WriteAllBytes(file, copy);
        File.WriteAllBytes(file + ".sig", key.SignData(isSigned ? copy : [], HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence));

        Begin("found = 'the package'", whenReady: () =>
        {
            AssetBundleManager.s_IsLocalRWing = false;
            AssetBundleManager.hashRemote = hashCheck.Parse(Listed.ToJson());
            AssetBundleManager.hashPersistent = new hashCheck { list = [], pathFunc = _ => downloaded, loadFunc = AssetBundleManager.loadFuncLocal };
        });
        Assert.Equal(expected, Get("found"));
    }

    [Fact]
    public void Without_a_copy_the_package_is_taken()
    {
        Preferences.SetInt("ServerMarkCaching", 1);
        Begin("found = 'the package'", whenReady: static () => AssetBundleManager.hashPersistent = new hashCheck { list = [], pathFunc = static _ => Assets.Folder + "/none.zip" });
        Assert.Equal("the package", Get("found"));
    }

    [Fact]
    public void Scripts_hear_of_each_look_after_the_bundles_and_of_the_start()
    {
        var told = "";
        AssetBundleManager.trackEvent = (name, properties) => told += name == "abm_each_initialize" ? properties : "";
        Begin("looks = 0; function Count() looks = looks + 1 end; Client.War.Base.AssetBundleManager.add_OnUpdate(Count)");
        Assert.Contains("""
            "log_step": ">>1>>2>>8"
            """, told);
        var before = (double)Get("looks + 0.0")!;
        Play.RunFrames(3);
        Scripts.Run("Client.War.Base.AssetBundleManager.remove_OnUpdate(Count)");
        Play.RunFrames(3);
        Assert.Equal(before + 3, Get("looks + 0.0"));
    }

    [Fact]
    public void The_bar_moves_and_reports_have_the_scripts_trace()
    {
        Scene.Create(Template("""
            { "name": "StartupCanvas", "Canvas": {}, "children": [{ "name": "Tips", "children": [{ "name": "content", "children": [
                { "name": "progressBg", "UiRect": { "SizeDelta": [608, 28] }, "children": [{ "name": "progressFill", "UiRect": { "AnchorOffset": [4, 0], "SizeDelta": [0, 20] } }] },
                { "name": "percent", "UiRect": {}, "Text": { "Content": "?" } },
            ] }] }] }
            """)).Name = "StartupCanvas";
        Begin("function Report() return Client.War.Base.SceneObjectPool.GetCurrentTrace() end");
        Assert.Equal("0%", Scene.Find("StartupCanvas/Tips/content/percent")!.Get<Text>().Content);
        Assert.Contains("in function 'Report'", (string)Get("Report()")!);
    }

    [Theory]
    [InlineData("function Update() error('at first') end", true, false)]
    [InlineData("function Update() error('at first') end", false, true)]
    [InlineData("error('at first')", false, true)]
    public void The_player_hears_of_a_script_error_only_if_the_game_does_not_start(string code, bool starts, bool isTold)
    {
        Scene.Create(Template("""{ "Canvas": {} }""")).Name = "StartupCanvas";
        Begin(code);
        Play.Run(seconds: 1);
        Assert.Equal("", Message());
        if (starts)
            Scene.Find("StartupCanvas")!.Destroy();
        Play.Run(seconds: 3);
        Assert.Equal(isTold, Message().Contains("init:1: at first"));

        if (!starts)
            Scene.Find("StartupCanvas")!.Destroy(); // late, but it does
        Play.RunFrames();
        Assert.Equal("", Message());

        static string Message() => string.Concat(Scene.FindAll<Text>().Select(static text => text.Content));
    }

    [Fact]
    public void There_is_one_environment()
    {
        var first = Begin("").Get<LuaEnvironment>();
        var second = Scene.Create("Second");
        second.Add<LuaEnvironment>();
        Play.RunFrames();
        Assert.Null(second.Find<LuaEnvironment>());
        Assert.Same(first, LuaEnvironment.GetInstance());
        Assert.EndsWith("节点名:Main", Assert.Single(Play.Errors));
    }
}
