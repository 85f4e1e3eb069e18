using Engine;

namespace BubbleShooterEnter;

public enum GameStatus
{
    Playing = 3,
    Pause = 8,
}

/// <summary>Whether the shooter runs.</summary>
public sealed class GameEvents : Component
{
    public GameStatus GameStatus { get; set; } = GameStatus.Playing;
}

/// <summary>Has the level that is played.</summary>
public sealed class LevelData : Component
{
    public LevelMap Map { get; private set; } = null!;

    public void LoadLevel(int level) => Map = new LevelMap(BubbleShooterEnter.Instance.GetLevelMapText(level));
}

/// <summary>The screen that is seen while the game loads.</summary>
[Needs(typeof(CanvasGroup))]
public sealed class MenuManager : Component
{
    private const float Fade = 0.35f;

    public void Hide()
    {
        var group = Get<CanvasGroup>();
        (Object.Active, group.Alpha) = (true, 1);
        Tweens.FadeTo(group, 0, Fade).OnComplete(() => Object.Active = false);
    }
}
