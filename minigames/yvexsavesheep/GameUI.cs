using System.Globalization;
using Engine;

namespace YvexSaveSheep;

/// <summary>Counts the seconds while the rope is pulled, and shows how it ended.</summary>
public sealed class GameUI : Component
{
    private const float Shrink = 0.2f;

    public SceneObject bg = null!;
    public Text seconds = null!;
    public SceneObject SucceedImage = null!;
    public SceneObject FailedImage = null!;

    /// <summary>The number shrinks, changes, and grows back.</summary>
    public void ScaleEffect()
    {
        Tweens.Kill(seconds.Transform);
        seconds.Transform.ScaleTo(0, Shrink).OnComplete(() =>
        {
            ShowTime();
            seconds.Transform.ScaleTo(1, Shrink);
        });
    }

    public void Success() => Show(SucceedImage);

    public void Failed() => Show(FailedImage);

    protected override void OnCreate()
    {
        EventManager.AddEvent("Succeed", Success);
        EventManager.AddEvent("Failed", Failed);
        EventManager.AddEvent("UpdateTime", ScaleEffect);
        ShowTime();
    }

    protected override void OnDestroy()
    {
        EventManager.RemoveEvent("Succeed", Success);
        EventManager.RemoveEvent("Failed", Failed);
        EventManager.RemoveEvent("UpdateTime", ScaleEffect);
    }

    private void ShowTime() => seconds.Content = SaveSheepLevel.Instance.totalTime.ToString(CultureInfo.InvariantCulture);

    private void Show(SceneObject result)
    {
        bg.Active = false;
        result.Active = true;
    }
}
