namespace VeskBrainTeaser.Scripts.Common;

public static class GameConst
{
    public const string GameName = "Kelsimo2";
    public const int GameFrameRate = 60;
    public const int designWidth = 1080;
    public const int designHeight = 1920;
}
