using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>The start screen, painted on the empty lot.</summary>
public sealed class EnvironmentStartPanel : Component
{
    private const float UnitsPerCell = 100;

    public Canvas startCanvas = null!;
    public CanvasGroup startCanvasGroup = null!;
    public UiRect startCanvasRect = null!;
    public Image titleImage = null!;
    public Text tapToPlayText = null!;

    // How the text breathes.
    public float growthDuration = 0.5f;
    public float shrinkageDuration = 0.5f;
    public float growthScale = 1.1f;
    public float shrinkageScale = 1;
    public Ease growthEasing = Ease.InOutSine;
    public Ease shrinkageEasing = Ease.InOutSine;

    public void Init(Level level)
    {
        var smaller = MathF.Min(level.size.X, level.size.Y);
        Show(1);
        tapToPlayText.Object.Active = true;
        startCanvasRect.Transform.Position = new Vector3(level.size.X / 2, 0.05f, level.size.Y / 2);
        startCanvasRect.Size = level.size * UnitsPerCell;
        titleImage.Get<UiRect>().Size = new Vector2(smaller * 100, smaller * 50);
        var text = tapToPlayText.Get<UiRect>();
        text.Size = new Vector2(smaller * 100, smaller * 20);
        tapToPlayText.FontSize = (int)(text.Size.Y / 200 * 126);
        StopRoutines();
        StartRoutine(Pulse());
    }

    public void Init(EnvironmentStartPanel oldPanel)
    {
        startCanvasRect.Transform.Position = oldPanel.startCanvasRect.Transform.Position;
        startCanvasRect.Size = oldPanel.startCanvasRect.Size;
        Show(oldPanel.startCanvasGroup.Alpha);
    }

    /// <summary>Shows the title alone, in the middle of a lot that has been given up. At the start, its left half is free for cars.</summary>
    public void FadeIn(float duration)
    {
        var center = LevelController.CurrentLevel.size / 2;
        startCanvasRect.Transform.Position = new Vector3(center.X - (titleImage.Get<UiRect>().Size.X / 4 / UnitsPerCell), 0.05f, center.Y);
        Show(0.01f);
        tapToPlayText.Object.Active = false;
        startCanvasGroup.FadeTo(1, duration);
    }

    public void FadeOut(float duration)
    {
        Tweens.Kill(startCanvasGroup);
        startCanvasGroup.FadeTo(0, duration).Ease(Ease.InQuad).OnComplete(() => Show(0));
    }

    /// <summary>What can't be seen has no frames either.</summary>
    private void Show(float alpha)
    {
        Tweens.Kill(startCanvasGroup);
        startCanvasGroup.Alpha = alpha;
        startCanvas.Object.Active = alpha > 0;
    }

    private IEnumerator<Wait> Pulse()
    {
        var text = tapToPlayText.Transform;
        while (tapToPlayText.Object.ActiveInScene)
        {
            text.ScaleTo(growthScale, growthDuration).Ease(growthEasing);
            yield return Wait.Seconds(growthDuration);
            text.ScaleTo(shrinkageScale, shrinkageDuration).Ease(shrinkageEasing);
            yield return Wait.Seconds(shrinkageDuration);
        }
    }
}

/// <summary>What is seen on the lot when all cars have left.</summary>
public sealed class EnvironmentWinPanel : Component
{
    public SceneObject winPanel = null!;

    public void Show()
    {
        var center = LevelController.CurrentLevel.size / 2;
        winPanel.Transform.Position = new Vector3(center.X, 0, center.Y);
        winPanel.Active = true;
        winPanel.Transform.LocalScale = Vector3.Zero;
        winPanel.Transform.ScaleTo(1, 0.5f).Ease(Ease.OutBack);
    }

    public void Hide() => winPanel.Active = false;

    public void Init(EnvironmentWinPanel oldPanel)
    {
        winPanel.Transform.Position = oldPanel.winPanel.Transform.Position;
        winPanel.Active = oldPanel.winPanel.Active;
    }
}
