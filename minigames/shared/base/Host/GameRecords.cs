using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Keeps the small texts of games on this device, for <see cref="IFTinyNet"/>.</summary>
public static class GameRecords
{
    private const string Stored = "0";

    public static void Set(string key, string value, Action<string>? done)
    {
        Preferences.SetText(NameOf(key), value);
        Preferences.Save();
        done?.Invoke(Stored);
    }

    /// <param name="done">Gets "" if there is nothing.</param>
    public static void Get(string key, Action<string> done) => done(Preferences.GetText(NameOf(key), ""));

    private static string NameOf(string key) => "MiniGame." + key;
}
