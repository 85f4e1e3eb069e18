using Engine;
using Vesk.MiniGameBase;

namespace BoxRunner;

public enum LanguageType
{
    Chinese,
    English,
}

/// <summary>What the game remembers of the player from one play to the next.</summary>
public sealed class AppData
{
    public const int EmptySlot = -2;
    private const string Key = "AppData";

    /// <summary>Whether the player has been greeted today.</summary>
    public bool first;

    public bool firstMain = true;
    public string id = Device.Id;
    public string nickName = "";
    public string avatarUrl = "";
    public double moneyNum;
    public double redPacketNum;
    public int nowPlayerId;
    public List<bool> lockPlayerBool = [true, false, false, false]; // true for those that the player owns
    public int nowDimianId;
    public List<bool> lockDimianBool = [true, false, false, false, false];
    public float volume = 1;
    public bool isEffectOn = true;
    public bool isMusicOn = true;
    public bool isVibration = true;
    public int lv_Id = 1;
    public int lv_Id_Id = 1;
    public int maxLv = 10;
    public bool isTutialDailyBonus;
    public string myTime = "myTime";

    /// <summary>Which day of the sign-in it is, from 0, and which have been collected.</summary>
    public int yesDay;

    public List<bool> dayHaveOk = [false, false, false];

    /// <summary>What stands in each slot of the merge board.</summary>
    public List<int> airIds = [1, .. Enumerable.Repeat(EmptySlot, 11)];

    public string des = "位置已满，请先合成或回收板子";
    public int curMaxTankLevel = 1;

    /// <summary>Bricks with which the next run begins.</summary>
    public int curTankCount;

    public static AppData instance => Instance;

    public static AppData Instance => Statics<State>.Now.Data ??= Load();

    /// <summary>That of the client, which the player may change at any time.</summary>
    public LanguageType languageType => Translations.AreChinese ? LanguageType.Chinese : LanguageType.English;

    /// <summary>The same, as the table of texts names it.</summary>
    public Language systemLanguage => languageType == LanguageType.Chinese ? Language.ChineseSimplified : Language.English;

    /// <summary>Whether all that is counted in lists is there.</summary>
    private bool IsSound =>
        lockPlayerBool.Count == 4 && lockDimianBool.Count == 5 && dayHaveOk.Count == 3 && yesDay is >= 0 and < 3 &&
        lockPlayerBool.ElementAtOrDefault(nowPlayerId) && lockDimianBool.ElementAtOrDefault(nowDimianId) &&
        airIds.Count > 0 && airIds.TrueForAll(static id => id is > 0 or -1 or EmptySlot);

    public void SaveData()
    {
        Preferences.SetText(Key, Json.Write(this));
        Preferences.Save();
    }

    /// <summary>The level of the next piece for the merge board: a few below the best one so far.</summary>
    public int GetMergeCreateLev() => Chance.Range(Math.Max(curMaxTankLevel - 7, 1), curMaxTankLevel - 4 > 1 ? curMaxTankLevel - 3 : 2);

    private static AppData Load()
    {
        var text = Preferences.GetText(Key);
        var data = text.Length > 0 ? Json.Read<AppData>(text) : null; // null too if the text is damaged
        if (data is not { IsSound: true })
            data = new AppData();
        data.maxLv = 111;
        return data;
    }

    [OutlivesGame]
    private sealed class State
    {
        public AppData? Data;
    }
}
