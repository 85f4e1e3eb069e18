using System.Runtime.CompilerServices;
using Android;
using Engine;
using War.Base;

namespace War.Script;

// What the scripts ask of the Android side, by the names of its methods. A call that fails is logged, and gives nothing.
public partial class Utility
{
    private const string SocialApp = "com.social.app";
    private const string UnknownKind = "不支持获取此数据类型";

    /// <summary>The class with the maker's platform, whose static methods <see cref="CallSDKFunc"/> calls.</summary>
    public static JavaObject GetPluginInstance() => JavaObject.Class("com.tovan.sdk.TovanPlatformSDK");

    public static JavaObject GetActivity() => JavaObject.CurrentActivity;

    public static T? CallSDKFunc<T>(string method, params object?[] args) => Guard(() => GetPluginInstance().Call<T>(method, args), default);

    public static void CallSDKFunc_void(string method, params object?[] args) => Guard(() => GetPluginInstance().Call(method, args));

    public static void CallActivityFunc(string method, params object?[] args)
    {
        try
        {
            GetActivity().Call(method, args);
        }
        catch (Exception error)
        {
            SceneObjectPool.PrintError(error.ToString());
        }
    }

    /// <summary>Shows a text for a moment, if the system has a place for it.</summary>
    public static void Toast(string toastStr) => Guard(() => GetActivity().Call("toastMessage", toastStr));

    public static void GotoAppSetting(string packageName) => Guard(() => GetActivity().GetClass().Call("gotoAppSetting", packageName));

    public static void CopyTextToClipboard(string text) => Guard(() => JavaObject.New("com.tovan.androidtools.AndroidUtils").Call("copyTextToClipboard", GetActivity(), text));

    public static string GetTextFromClipboard() => Guard(static () => JavaObject.New("com.tovan.androidtools.AndroidUtils").Call<string>("getTextFromClipboard"), null) ?? "";

    /// <summary>Whether an application is installed, by the name of its package.</summary>
    public static bool checkSocialExist(string pageName) => Guard(() =>
    {
        var packages = GetActivity().Call<JavaObject>("getPackageManager")!.Call<JavaObject>("getInstalledPackages", 0)!;
        var count = packages.Call<int>("size");
        for (var i = 0; i < count; i++)
            if (packages.Call<JavaObject>("get", i)!.Get<string>("packageName") == pageName)
                return true;
        return false;
    }, false);

    /// <summary>Opens the first address if the Social app is there to show it, otherwise the second.</summary>
    public void OpenSocial(string url1, string url2) => Desktop.Open(checkSocialExist(SocialApp) ? url1 : url2);

    /// <summary>A property of the package. Its kind is that of the usual value.</summary>
    /// <param name="filedName">Isn't used, like the one after it.</param>
    public static object? GetAppProperty(string key, object? defaultValue, string filedName, int propertyType)
    {
        if (GetterFor(defaultValue) is { } getter && defaultValue is not double)
            return Guard(() => JavaObject.Class("com.tovan.common.util.MetaUtils").Call<object>(getter, key, defaultValue), defaultValue);

        Log.Error(UnknownKind);
        return defaultValue;
    }

    /// <summary>As above, for scripts, whose numbers aren't whole ones.</summary>
    public static object? GetAppIntProperty(string key, int defaultValue, string filedName, int propertyType) => GetAppProperty(key, defaultValue, filedName, propertyType);

    /// <summary>A property that Android keeps about the application.</summary>
    /// <param name="bundleName">The field with the properties, as "metaData".</param>
    /// <param name="propertyType">What Android calls the flags, as 128 for that field.</param>
    /// <returns>0 if all went well, 2 if there is no such field, 3 after an error.</returns>
    public static int GetApplicationProperty(string key, object? defaultValue, string bundleName, int propertyType, out object? value)
    {
        value = defaultValue;
        try
        {
            var packages = GetActivity().Call<JavaObject>("getPackageManager")!;
            var application = packages.Call<JavaObject>("getApplicationInfo", GetActivity().Call<string>("getPackageName"), propertyType)!;
            if (application.Get<JavaObject>(bundleName) is not { } properties)
                return 2;

            if (GetterFor(defaultValue) is { } getter)
                value = properties.Call<object>(getter, key, defaultValue);
            else
                Log.Error(UnknownKind);
            return 0;
        }
        catch (Exception error)
        {
            Log.Error(error, key);
            return 3;
        }
    }

    public static object GetApplicationIntProperty(string key, int defaultValue, string bundleName, int propertyType, out object? value) =>
        GetApplicationProperty(key, defaultValue, bundleName, propertyType, out value);

    private static string? GetterFor(object? value) => value switch
    {
        int => "getInt",
        bool => "getBoolean",
        string => "getString",
        long => "getLong",
        double => "getDouble",
        _ => null,
    };

    private static void Guard(Action call, [CallerMemberName] string name = "") => Guard(() =>
    {
        call();
        return true;
    }, false, name);

    private static T Guard<T>(Func<T> call, T otherwise, [CallerMemberName] string name = "")
    {
        try
        {
            return call();
        }
        catch (Exception error)
        {
            Log.Error($"c# call java War.Script.Utility.{name}() error: {error.Message}");
            return otherwise;
        }
    }
}
