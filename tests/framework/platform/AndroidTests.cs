using Android;
using com.notch;
using Engine;
using Engine.Tests;
using Utility;
using VirtualKeyboardArea;

namespace Framework.Tests;

using Utility = War.Script.Utility;

/// <summary>The calls to the Android side: on a desktop, and with classes that act as a phone.</summary>
public class AndroidTests : EngineTest
{
    private static readonly Dictionary<string, Type> phoneClasses = new()
    {
        ["java.lang.Runtime"] = typeof(Runtime),
        ["java.io.InputStreamReader"] = typeof(Lines),
        ["java.io.BufferedReader"] = typeof(Lines),
        ["com.huawei.android.util.HwNotchSizeUtil"] = typeof(NotchSize),
        ["android.graphics.Rect"] = typeof(VisibleRect),
        ["com.tovan.sdk.TovanPlatformSDK"] = typeof(Platform),
    };

    private readonly Dictionary<string, Type> desktopClasses = new(StandIns.All);

    public override void Dispose()
    {
        StandIns.All.Clear();
        foreach (var (name, type) in desktopClasses)
            StandIns.All[name] = type;
        base.Dispose();
    }

    [Fact]
    public void A_desktop_answers_without_complaint()
    {
        Device.LanguageTag = "zh-HK";
        Assert.Equal(("zh", 3), (Utility.GetSystemLanguage_Android(), Utility.GetRegion()));
        Device.LanguageTag = "en-US";
        Assert.Equal(("en", 2), (Utility.GetSystemLanguage_Android(), Utility.GetRegion()));
        Device.LanguageTag = "fr";
        Assert.Equal(1, Utility.GetRegion());
        Device.LanguageTag = "fr-FR";
        Utility.NationZipCodes = ["CN", "FR"];
        Assert.Equal(2, Utility.GetRegion());
        Assert.Matches("^GMT[+-]\\d\\d:\\d\\d$", Utility.GetTimezoneStr());

        Utility.CopyTextToClipboard("copied");
        Assert.Equal("copied", Utility.GetTextFromClipboard());
        Assert.False(Utility.checkSocialExist("com.social.app"));
        new Utility().OpenSocial("https://one.example/", "https://two.example/");
        Assert.Equal("https://two.example/", Desktop.OpenedAddress);

        Utility.Toast("hello");
        Utility.GotoAppSetting("package");
        Utility.CallSDKFunc_void("anything", 1, "two");
        Assert.Equal((0, null), (Utility.CallSDKFunc<int>("anything"), Utility.CallSDKFunc<string>("anything")));
        Assert.Equal(7, Utility.GetAppIntProperty("channel", 7, "", 0));
        Assert.Equal((2, "usual"), (Utility.GetApplicationProperty("channel", "usual", "metaData", 128, out var value), value));

        Assert.Equal(Device.SafeArea, NotchHelper.GetSafeArea());
        Assert.Equal(("", false, 0), (Rom.getName(), Rom.isMiui(), Utility.GetKeyboardHeight()));
        Assert.Equal((0, 2), (VirtualKeyboard.GetHeight(out var keyboard, true, "input", 1), keyboard.error));
        Assert.Equal((0, Utility.GetAreaScope()), (Utility.getSystemVersion(), 0));
        Assert.Empty(Play.Errors);

        Assert.Equal(0.5f, Utility.GetAppProperty("channel", 0.5f, "", 0));
        Assert.Equal(3, Utility.GetApplicationProperty("channel", 1, "noSuchField", 128, out _));
        Assert.Equal(2, Play.Errors.Count);
    }

    [Fact]
    public void A_short_message_shows_for_a_moment()
    {
        SafeFile.Write(Assets.Folder + "/startup/toast.template", """
            { "Canvas": {}, "CanvasGroup": {}, "Android.Toast": { "panel": "/Panel", "message": "/Panel/Text" }, "children": [
                { "name": "Panel", "UiRect": {}, "children": [{ "name": "Text", "UiRect": { "AnchorMin": [0, 0], "AnchorMax": [1, 1], "SizeDelta": [-20, -10] }, "Text": {} }] }] }
            """u8.ToArray());
        Utility.Toast("first");
        Play.Run(1);
        Utility.Toast(string.Concat(Enumerable.Repeat("a longer one ", 10)));
        Play.Run(1.5f);

        var toast = Assert.Single(Scene.FindAll<Toast>());
        Assert.StartsWith("a longer", toast.message.Content);
        Assert.Equal(580, toast.panel.Size.X);
        Assert.True(toast.panel.Size.Y > 2 * toast.message.FontSize);

        Play.Run(1);
        Assert.Empty(Scene.FindAll<Toast>());
    }

    [Theory]
    [InlineData("API-29", 0)]
    [InlineData("Android OS 10 / API-29 (QKQ1)", 29)]
    [InlineData("Android OS 10", 0)]
    [InlineData("Android API-2", 0)]
    public void The_system_tells_its_version(string system, int version) => Assert.Equal(version, NotchHelper.SystemVersionIn(system));

    [Theory]
    [InlineData(Orientation.LandscapeLeft, 80)]
    [InlineData(Orientation.LandscapeRight, 0)]
    public void A_notch_takes_a_strip_of_the_screen(Orientation orientation, int left)
    {
        BecomePhone();
        Assert.Equal(Device.SafeArea, NotchHelper.GetSafeArea());

        Device.Orientation = orientation;
        Assert.Equal(new Rect(left, 0, Screen.Width - 80, Screen.Height), NotchHelper.GetSafeArea());

        NotchHelper.hasNotch = null;
        Phone.ScreenHeight = Phone.DisplayHeight; // the player hides it
        Assert.Equal(Device.SafeArea, NotchHelper.GetSafeArea());
    }

    [Fact]
    public void A_phone_tells_its_maker_and_its_keyboard()
    {
        BecomePhone();
        Assert.Equal(("EMUI", "9.1", true), (Rom.getName(), Rom.getVersion(), Rom.isEmui()));

        Assert.Equal(Screen.Height - 700, Utility.GetKeyboardHeight());
        Assert.Equal((Screen.Height / 2) - 700 + 60, VirtualKeyboard.GetHeight(out var keyboard, true, "dialog", 2));
        Assert.Equal((1, 60, 700), (keyboard.error, keyboard.decorHeight, keyboard.visibleDisplayHeight));
        Assert.Equal((Screen.Height - 700, 4), (VirtualKeyboard.GetHeight(out keyboard, true, "hidden", 1), keyboard.error));
    }

    [Fact]
    public void Calls_reach_the_platform_by_name_and_failures_are_logged()
    {
        BecomePhone();
        Assert.Equal("ann7", Utility.CallSDKFunc<string>("join", "ann", 7));
        Assert.Equal(0, Utility.CallSDKFunc<int>("fail"));
        Utility.CallActivityFunc("noSuchMethod");

        Assert.Equal("c# call java War.Script.Utility.CallSDKFunc() error: No network.", Play.Errors[0]);
        Assert.Contains("noSuchMethod", Play.Errors[1]);
    }

    private static void BecomePhone()
    {
        foreach (var (name, type) in phoneClasses)
            StandIns.All[name] = type;
        (Phone.ScreenHeight, JavaObject.CurrentActivity) = (2340, new JavaObject(new Phone()));
    }

    private sealed class Phone
    {
        public const int DisplayHeight = 2260;

        public static int ScreenHeight { get; set; }

        public Phone player => this;

        public Phone getView() => this;

        public Phone dialog => this;

        public Phone? hidden => null;

        public Phone getWindow() => this;

        public Phone getDecorView() => this;

        public int getHeight() => 60;

        public void setFlags(int flags, int mask)
        {
        }

        public int getDisplayHeight() => DisplayHeight;

        public int getScreenHeight() => ScreenHeight;

        public void getWindowVisibleDisplayFrame(VisibleRect rect) => rect.Height = 700;
    }

    private sealed class VisibleRect
    {
        public int Height { get; set; }

        public int height() => Height;
    }

    private sealed class NotchSize
    {
        public static bool hasNotchInScreen() => true;
    }

    private sealed class Platform
    {
        public static string join(string name, int number) => name + number;

        public static int fail() => throw new IOException("No network.");
    }

    private sealed class Runtime
    {
        public static Runtime getRuntime() => new();

        public Lines exec(string command) => new(command == "getprop ro.build.version.emui" ? "9.1" : "");
    }

    /// <summary>A process, its output, and who reads it.</summary>
    private sealed class Lines(string text)
    {
        public Lines(Lines source)
            : this(source.readLine())
        {
        }

        public Lines(Lines source, int buffer)
            : this(source)
        {
        }

        public Lines getInputStream() => this;

        public string readLine() => text;

        public void close()
        {
        }
    }
}
