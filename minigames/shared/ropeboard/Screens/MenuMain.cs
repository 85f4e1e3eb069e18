using Engine;

namespace RopeBoard;

/// <summary>What is shown before a level starts, and while it is paused: the level, the moves that are left, and panels.</summary>
public sealed class MenuMain : MenuAbs<MenuMain>
{
    private const float Duration = 0.5f;

    public Text? _currentLevelText;
    public TextMesh _currentNumberOfStepsText = null!;
    public List<MenuComponent> _menuComponents = [];

    /// <summary>Lies over the board until it may be played on.</summary>
    public Image? _bg;

    public override void Open()
    {
        isOpened = true;
        foreach (var panel in _menuComponents)
            panel.Open(Duration);
        Fade(true, null);
    }

    public override void Close() => Close(null);

    /// <summary>Starts the level, as soon as nothing lies over it.</summary>
    public void PlayGame() => Close(RopeTangleGame.instance.StartGame);

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var panel in _menuComponents)
            panel.SetAsClosed();
        RuvoGameUtilities.OnChangeCurrentLevel += ShowLevel;
        RuvoGameUtilities.OnChangeCurrentNumberOfSteps += ShowSteps;
    }

    protected override void OnDestroy()
    {
        RuvoGameUtilities.OnChangeCurrentLevel -= ShowLevel;
        RuvoGameUtilities.OnChangeCurrentNumberOfSteps -= ShowSteps;
        base.OnDestroy();
    }

    private void Close(Action? done)
    {
        isOpened = false;
        foreach (var panel in _menuComponents)
            panel.Close(Duration);
        Fade(false, done);
    }

    private void Fade(bool shows, Action? done)
    {
        if (_bg == null)
        {
            done?.Invoke();
            return;
        }

        var veil = _bg;
        Tweens.Kill(veil);
        veil.Object.Active = true;
        Tweens.To(veil, () => veil.Color.A, alpha => veil.Color = veil.Color with { A = alpha }, 0, Duration).OnComplete(() =>
        {
            veil.Object.Active = shows;
            done?.Invoke();
        });
    }

    private void ShowLevel(int level)
    {
        if (_currentLevelText != null)
            _currentLevelText.Content = level.ToString();
    }

    private void ShowSteps(int steps) => _currentNumberOfStepsText.Content = steps.ToString();
}
