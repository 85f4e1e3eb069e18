using Engine;

namespace TamvoLot;

public enum GameSetting
{
    Vibration,
    Volume,
    CurrentLevelID,
    ActualLevelID,
    CarSkinID,
    EnvironmentSkinID,
    CoinsCountID,
    KeysCountID,
    LastKeyPickedLevelID,
}

/// <summary>What the game remembers from one play to the next.</summary>
public static class GameSettings
{
    public static int GetInt(GameSetting key, int otherwise = 0) => Preferences.GetInt(NameOf(key), otherwise);

    public static void SetInt(GameSetting key, int value) => Preferences.SetInt(NameOf(key), value);

    public static float GetFloat(GameSetting key, float otherwise = 0) => Preferences.GetFloat(NameOf(key), otherwise);

    public static void SetFloat(GameSetting key, float value) => Preferences.SetFloat(NameOf(key), value);

    private static string NameOf(GameSetting key) => $"TamvoLot.{key}";
}
