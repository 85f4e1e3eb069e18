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

    private SaveSheepLevel level = null!;

    protected override void OnStart()
    {
        level = Get<SaveSheepLevel>(In.Parents);
        level.LevelStart += Begin;
        level.UpdateTime += ScaleEffect;
        level.Ended += End;
    }

    private void Begin()
    {
        bg.Active = true;
        ShowTime();
    }

    private void ShowTime() => seconds.Content = level.totalTime.ToString(CultureInfo.InvariantCulture);

    /// <summary>The number shrinks, changes, and grows back.</summary>
    private void ScaleEffect()
    {
        Tweens.Kill(seconds.Transform);
        seconds.Transform.ScaleTo(0, Shrink).OnComplete(() =>
        {
            ShowTime();
            seconds.Transform.ScaleTo(1, Shrink);
        });
    }

    private void End(bool won)
    {
        bg.Active = false;
        (won ? SucceedImage : FailedImage).Active = true;
    }
}
