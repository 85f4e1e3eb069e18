using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;
using Vesk;

namespace TamvoLot;

/// <summary>The screen over the lot. Its buttons call it.</summary>
public sealed class GameUIController : OneInLevel<GameUIController>
{
    private const float ButtonHeight = 470;

    public UiRect safeAreaPanel = null!;
    public UiRect replayButton = null!;
    public UiRect skipButton = null!;
    public Text levelText = null!;
    public Text coinsAmountText = null!;
    public SceneObject devPanel = null!;

    /// <summary>Asks whether to give up.</summary>
    public SceneObject skipQuestion = null!;

    /// <summary>A button can still be hit while it slides away.</summary>
    private static bool IsPlaying => TamvoLotEnter.Instance.State() == GAME_STATE.PLAYING;

    public void SetLevelText(int level) => levelText.Content = "LEVEL " + (level + 1).ToString(CultureInfo.InvariantCulture);

    public void SetCoinsAmount(int amount) => coinsAmountText.Content = amount.ToString(CultureInfo.InvariantCulture);

    public void SetReplayButtonVisibility(bool visible) => Slide(replayButton, visible ? 0 : 200);

    public void SetSkipButtonVisibility(bool visible)
    {
        Slide(skipButton, visible ? 0 : -200);
        skipQuestion.Active = false;
    }

    public void ReplayButton()
    {
        if (!IsPlaying || !UITouchHandler.CanReplay)
            return;

        GameController.ReplayLevel();
        GameAudioController.PlayButtonAudio();
    }

    /// <summary>Who skips a level loses it.</summary>
    public void AskToSkip()
    {
        if (!IsPlaying)
            return;

        GameAudioController.PlayButtonAudio();
        skipQuestion.Active = true;
    }

    public void PlayOn()
    {
        GameAudioController.PlayButtonAudio();
        skipQuestion.Active = false;
    }

    public void SkipButton()
    {
        if (!IsPlaying)
            return;

        GameAudioController.PlayButtonAudio();
        GameController.SkipLevel();
    }

    public void FirstLevelButton()
    {
        if (!GameController.WinStage)
            GameController.FirstLevelDev();
    }

    public void PrevLevelButton()
    {
        if (!GameController.WinStage)
            GameController.PrevLevelDev();
    }

    public void NextLevelButton()
    {
        if (GameController.WinStage)
            return;

        LevelController.DestroyLevel();
        GameController.NextLevel(withTransition: false);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        var top = Engine.Screen.Height - Device.SafeArea.Max.Y;
        safeAreaPanel.AnchorOffset -= new Vector2(0, top * 720 / Engine.Screen.Width);
    }

    private static void Slide(UiRect button, float x)
    {
        Tweens.Kill(button);
        button.MoveAnchorTo(new Vector2(x, ButtonHeight), 0.5f).Ease(Ease.OutQuad);
    }
}
