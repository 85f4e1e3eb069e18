namespace TamvoLot;

/// <summary>The way from the levels to the game screen.</summary>
public static class UIController
{
    public static void SetLevel(int level) => GameUIController.Instance.SetLevelText(level);

    public static void SetSkipButtonVisibility(bool visible) => GameUIController.Instance.SetSkipButtonVisibility(visible);

    public static void SetReplayButtonVisibility(bool visible) => GameUIController.Instance.SetReplayButtonVisibility(visible);
}
