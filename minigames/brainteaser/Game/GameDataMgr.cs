using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02;
using War.Common;
using Translations = Vesk.MiniGameBase.Translations;

namespace VeskBrainTeaser.Scripts.Common;

/// <summary>How far the player is, what he owns and how he likes it. Each change is kept at once.</summary>
public sealed class GameDataMgr : BaseManager<GameDataMgr>
{
    private const string KeyOfLanguage = "_clientLanguage"; // which the client had when the game last followed it
    private const string DeviceLanguage = "device";

    /// <summary>The highest level that has been passed.</summary>
    public int PassedIndex
    {
        get => Preferences.GetInt("_passedIndex");
        set
        {
            Keep("_passedIndex", Math.Min(value, LevelMgr.Instance.MaxLevel));
            Log.Info($"Save Passed: {PassedIndex}");
        }
    }

    /// <summary>The level that is played, from 1. Those before it count as passed.</summary>
    public int LevelIndex
    {
        get => Preferences.GetInt("_levelIndex", 1);
        set
        {
            if (PassedIndex + 1 < value)
                PassedIndex = value - 1;
            Keep("_levelIndex", value);
        }
    }

    public int Bulb { get => Preferences.GetInt("_bulb"); set => Keep("_bulb", value); }

    public int Money { get => Preferences.GetInt("_money"); set => Keep("_money", value); }

    /// <summary>The days of the week for which the player has signed in.</summary>
    public int SignCount { get => Preferences.GetInt("_signCount"); set => Keep("_signCount", value); }

    /// <summary>Whether there is music.</summary>
    public bool MuteMusic { get => IsOn("_muteMusic"); set => Keep("_muteMusic", value ? 1 : 0); }

    /// <summary>Whether there are sounds.</summary>
    public bool MuteSound { get => IsOn("_muteSound"); set => Keep("_muteSound", value ? 1 : 0); }

    /// <summary>Whether wins and mistakes are made much of.</summary>
    public bool Shake { get => IsOn("_shake"); set => Keep("_shake", value ? 1 : 0); }

    /// <summary>When the player signed in last.</summary>
    public DateTime SignTime
    {
        get => new(Preferences.GetInt("signInYear", 2020), Preferences.GetInt("signInMonth", 1), Preferences.GetInt("signInDay", 1), Preferences.GetInt("signInHour", 1), Preferences.GetInt("signInMinute", 1), Preferences.GetInt("signInsecond", 1));
        set
        {
            Preferences.SetInt("signInYear", value.Year);
            Preferences.SetInt("signInMonth", value.Month);
            Preferences.SetInt("signInDay", value.Day);
            Preferences.SetInt("signInHour", value.Hour);
            Preferences.SetInt("signInMinute", value.Minute);
            Keep("signInsecond", value.Second);
        }
    }

    /// <summary>What is known of the level that is played, in the game's language.</summary>
    public static LevelInfo LevelInfo => LevelConfig.Instance.Infos(ResourceLoad.CurLang)[Instance.LevelIndex - 1];

    /// <summary>When the client changes its language, the game does too. In between, the player can choose another one here.</summary>
    /// <returns>Whether the language has changed.</returns>
    public bool FollowLanguage()
    {
        var code = GameSchemeProxy.Lang.GetUseLang() ?? DeviceLanguage;
        if (code == Preferences.GetText(KeyOfLanguage))
            return false;

        Preferences.SetText(KeyOfLanguage, code);
        Preferences.Save();
        ResourceLoad.CurLang = Translations.AreChinese ? LanguageType.zh_cn : LanguageType.en_us;
        return true;
    }

    /// <summary>Goes on behind the last level that was passed.</summary>
    public void Init() => LevelIndex = Math.Min(PassedIndex + 1, LevelMgr.Instance.MaxLevel);

    /// <summary>Whether this is the first level, for the first time.</summary>
    public bool FirstEvent() => LevelIndex == 1 && IsFirst("_first");

    /// <summary>Whether the player comes back from the levels for the first time, and should see what each day brings.</summary>
    public bool SignTipEvent() => IsFirst("_signTip");

    /// <summary>Whether the player sees the home screen for the first time today. On his very first day, he just sees it.</summary>
    public bool SignTipFirstOpenEvent()
    {
        var today = DateTime.Now;
        if (Preferences.GetInt("LoginYear") == today.Year && Preferences.GetInt("LoginDay") == today.DayOfYear)
            return false;

        var isNew = !Preferences.Has("LoginYear");
        Preferences.SetInt("LoginYear", today.Year);
        Keep("LoginDay", today.DayOfYear);
        return !isNew;
    }

    private static bool IsOn(string key) => Preferences.GetInt(key, 1) == 1;

    private static bool IsFirst(string key)
    {
        if (Preferences.GetInt(key) != 0)
            return false;

        Keep(key, 1);
        return true;
    }

    private static void Keep(string key, int value)
    {
        Preferences.SetInt(key, value);
        Preferences.Save();
    }
}
