using System.Numerics;
using Engine;

namespace WexoShadowTrick;

/// <summary>The buttons of the stage: one turns the toy round, one shows the wanted shadow to those who have tried for a while.</summary>
public sealed class UIManager : TollinSceneSingleton<UIManager>
{
    private const int LastEasyLevel = 16;

    public Button flipBtn = null!;
    public Button tipButton = null!;

    /// <summary>How long the hint still takes; its parent goes when it is there.</summary>
    public Text timeText = null!;

    /// <summary>The tip button once it can be used.</summary>
    public Sprite lightSprite = null!;

    /// <summary>The panel with the hint. Wherever it is touched, it closes.</summary>
    public Button tip = null!;

    /// <summary>The wanted shadow of each level.</summary>
    public List<Sprite> sprites = [];

    private Image childImg = null!;
    private Tween? tweener;
    private int shownSeconds;
    private bool isend;

    public event Action? OnFlipEvent;

    /// <summary>The wanted shadow of this level.</summary>
    public Sprite nowSprite => sprites[WexoShadowTrickEnter.Instance.levelId - 1];

    public void OnTipClick()
    {
        if (isend)
            return;

        tip.Object.Active = true;
        AudioManager.Instance.PlayFX("anniu");
    }

    public void OnCloseClick()
    {
        tip.Object.Active = false;
        AudioManager.Instance.PlayFX("anniu");
    }

    public void StopCount() => tweener?.Kill();

    public void EndGame()
    {
        isend = true;
        StopCount();
        tip.Object.Active = false;
    }

    protected override void OnStart()
    {
        flipBtn.Clicked.Add(() => OnFlipEvent?.Invoke());
        tipButton.Clicked.Add(OnTipClick);
        tip.Clicked.Add(OnCloseClick);
        tipButton.Interactable = false;
        childImg = tip.Object.GetChild("Card").GetChild("TipImage").Get<Image>();

        var seconds = WexoShadowTrickEnter.Instance.levelId <= LastEasyLevel ? 14 : 29;
        tweener = Tweens.Number(seconds, 0, seconds + 1, ShowTime).Ease(Ease.Linear).For(this).OnComplete(OfferTip);
    }

    private void ShowTime(float left)
    {
        var seconds = (int)(left + 1);
        if (seconds == shownSeconds)
            return;

        shownSeconds = seconds;
        timeText.Content = $"{seconds}s";
    }

    private void OfferTip()
    {
        childImg.Sprite = nowSprite;
        timeText.Object.Parent!.Active = false;
        tipButton.Get<Image>().Sprite = lightSprite;
        tipButton.Interactable = true;
        tipButton.Transform.PunchScale(new Vector3(0.25f), 0.6f, swings: 3);
    }
}
