using Android;
using Engine;
using Engine.Tests;
using War.Base;
using War.Script;

namespace Framework.Tests;

/// <summary>The maker's platform: on a desktop, and with classes that act as that of a phone.</summary>
public sealed class PlatformTests : EngineTest
{
    private const string Wrapper = "com.tovan.support.TovanSDKWrapper";

    private readonly List<object?> told = [];

    private static TovanSDK_Android Platform => TovanSDK.Instance;

    [Fact]
    public void A_desktop_refuses_everybody_at_once()
    {
        Platform.GetExtParams(told.Add);
        Assert.Equal(["not support"], told);

        told.Clear();
        Platform.Login((code, message, token, _, _, _) => told.Add((code, message, token)), "platformLogin");
        Platform.UserBind(1, (success, code, _, _) => told.Add((success, code)));
        Platform.getLatestSession((success, _, text) => told.Add((success, text)));
        Platform.ShareSocial("https://game.example/", (success, _, text) => told.Add((success, text)));
        Platform.ImageSave([1], 1, success => told.Add(success));
        Platform.OpenProlicy(told.Add);
        Platform.ChannelInitCallback(told.Add); // answers the login no second time
        Play.RunFrames(2);
        Assert.Equal([(2, "not support", (string?)null), (false, 2), (false, "not support"), (false, "not support"), false, "not support"], told);

        Platform.SetRegion(7);
        Assert.Equal((7, true, Device.Id), (Platform.GetLocalRegionID(), Platform.CheckDevicePermission("camera"), Platform.GetUUID()));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Scripts_may_tell_a_desktop_of_anything()
    {
        var answers = LuaEnvironment.LuaState!.Run("""
            local platform = Client.TovanSDK.Instance
            platform:logAchieveLevelEvent("3")
            platform:logCompleteTutorialEvent("first", 7, true)
            platform:logSpendCreditsEvent()
            platform:TrackUpdateBegin()
            return platform.logs, platform.Unknown, platform:GetIsAgreePri()
            """);
        Assert.Equal([null, null, true], answers);
    }

    [Fact]
    public void Only_web_pages_are_opened()
    {
        Platform.OpenUrl("file:///usr/bin/game");
        Assert.Equal("", Desktop.OpenedAddress);
        Platform.OpenH5Url("https://game.example/help");
        Assert.Equal("https://game.example/help", Desktop.OpenedAddress);
    }

    [Fact]
    public void A_phone_logs_players_in()
    {
        StandIns.All[Wrapper] = typeof(Phone);
        Platform.Login((code, _, token, id, _, _) => told.Add((code, token, id)), "platformLogin");
        Platform.Login((code, message, _, _, _, _) => told.Add((code, message)), "thridLogin");
        Platform.UserBind(3, (success, _, _, info) => told.Add((success, info)));
        Play.RunFrames(2);
        Assert.Equal([(0, "token", "12"), (1, "cancelled"), (true, """{"user":12,"partner_id":3}""")], told);

        Platform.getLatestSession((_, _, _) => throw new InvalidDataException("old"));
        Play.RunFrames(2);
        Assert.Equal("last_session_valid {\"message\":\"old\"}", Preferences.GetText("tracked"));
        Assert.Equal("TovanCallback getLatestSession: old", Assert.Single(Play.Errors));

        Platform.CallStatic(Wrapper, "take", ["I", "", "Z"], ["7", "x", "true"]);
        Assert.Equal("7 x True", Preferences.GetText("taken"));
    }

    [Fact]
    public void Switches_of_the_build_have_their_usual_values_where_they_are_wrong()
    {
        BuiltIn.Folder = Assets.Folder;
        SafeFile.Write(BuiltIn.Folder + "/game_config.json", """{ "A": "TRUE", "B": "perhaps", "C": 12, "D": 2.5, "E": null }"""u8.ToArray());
        var settings = global::GameConfig.Instance();
        Assert.Equal((true, true, false), (settings.TryGetBool("A", false), settings.TryGetBool("B", true), settings.TryGetBool("X", false)));
        Assert.Equal(("12", null), (settings.TryGetString("C", null), settings.TryGetString("X", null)));
        Assert.Equal((2, 0, 5), (War.Base.GameConfig.TryGetInt("D", 1), War.Base.GameConfig.TryGetInt("E", 1), War.Base.GameConfig.TryGetInt("X", 5)));

        Config.SetConfig("kept", "1");
        Config.AddConfigs(new() { ["kept"] = "2", ["new"] = "TRUE" });
        Assert.Equal(("1", true, false), (Config.GetConfigValue("kept"), Config.IsTrue("new"), Config.IsTrue("kept")));
        Config.userData = null;
        Assert.Equal((null, true), (Config.GetConfigValue("kept"), Config.IsTrue("new", true)));
    }

    private static class Phone
    {
        public static void platformLogin(object callback) => ((TovanSDKLoginCallback)callback).onLogin(new User());

        public static void thridLogin(object callback) => ((TovanSDKLoginCallback)callback).onError(LoginCodes.TOVAN_LOGIN_CANCEL, "cancelled");

        public static void userBind(int platform, object callback) => ((TovanBindingCallback)callback).onSuccess(platform);

        public static void take(int number, string text, bool flag) => Preferences.SetText("taken", $"{number} {text} {flag}");

        public static void getLatestSession(object callback) => ((TovanSdkLastSessionCallback)callback).success("session");

        public static void trackEvent(string name, string properties) => Preferences.SetText("tracked", $"{name} {properties}");

        public static void setLogcat(bool isOn)
        {
        }

        public static void userSetOnce(string properties)
        {
        }

        public static string radid() => "";

        public static string rsid() => "";
    }

    private sealed class User
    {
        public string getSession() => "token";

        public int getUserId() => 12;

        public string getOpenInfo() => "";
    }
}
