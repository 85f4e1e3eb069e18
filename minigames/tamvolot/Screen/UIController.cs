namespace TamvoLot;

/// <summary>The way from the levels to the game screen.</summary>
public static class UIController
{
    public static void SetLevel(int level) => GameUIController.instance.SetLevelText(level);

    public static void SetSkipButtonVisibility(bool visible) => GameUIController.instance.SetSkipButtonVisibility(visible);

    public static void SetReplayButtonVisibility(bool visible) => GameUIController.instance.SetReplayButtonVisibility(visible);
}
