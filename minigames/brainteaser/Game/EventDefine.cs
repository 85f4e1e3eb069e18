namespace VeskBrainTeaser.Scripts.Common;

/// <summary>What the parts of the game tell each other.</summary>
public static class EventDefine
{
    public const string RES_LOADED = "RES_LOADED";
    public const string START_GAME = "START_GAME";
    public const string START_LEVEL = "START_LEVEL";
    public const string LEVELLOAD = "LEVELLOAD";
    public const string LEVEL_PASSED = "LEVEL_PASSED";
    public const string CANCEL_LEVEL = "CANCEL_LEVEL";
    public const string START_NEXT_LEVEL = "START_NEXT_LEVEL";
    public const string OPEN_RESULT_PANEL = "OPEN_RESULT_PANEL";
    public const string UPDATE_TITLE = "UPDATE_TITLE";
    public const string ONTARGET = "ONTARGET";
    public const string RESTART_TARGET_MOVE = "RESTART_TARGET_MOVE";
    public const string STARTCONNECT = "STARTCONNECT";
    public const string ONCONNECT = "ONCONNECT";
    public const string ENDCONNECT = "ENDCONNECT";
    public const string OVERCONNECT = "OVERCONNECT";
    public const string EAT_MAINITEM_END = "EAT_MAINITEM_END";
    public const string SHOW_HINT = "SHOW_HINT";
    public const string SHOW_TITLE = "SHOW_TITLE";
    public const string HIDE_TITLE = "HIDE_TITLE";
    public const string CHANGE_MUSIC = "CHANGE_MUSIC";
    public const string CHANGE_SOUND = "CHANGE_SOUND";
    public const string CHANGE_SHAKE = "CHANGE_SHAKE";
    public const string CHANGE_LANGUAGE = "CHANGE_LANGUAGE";
    public const string MONEY_GET = "MONEY_GET";
    public const string TOPBAR_MOVE_END = "TOPBAR_MOVE_END";
    public const string HIDE_Hint = "HIDE_Hint";
}

/// <summary>The names of the panels.</summary>
public static class UIDefine
{
    public const string GamePanel = "GamePanel";
    public const string ResultPanel = "ResultPanel";
    public const string MainPanel = "MainPanel";
    public const string HintPanel = "HintPanel";
    public const string TopBarPanel = "TopBarPanel";
    public const string SignInPanel = "SignInPanel";
    public const string LevelPanel = "LevelPanel";
    public const string LoadingPanel = "LoadingPanel";
    public const string SettingPanel = "SettingPanel";
    public const string AdLoadingPanel = "AdLoadingPanel";
    public const string AdMaskPanel = "AdMaskPanel";
    public const string ShopPanel = "ShopPanel";
}
