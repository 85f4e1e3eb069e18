using Engine;

namespace RopeBoard;

/// <summary>What is shown before a level starts, and while it is paused: the level and the moves that are left.</summary>
public sealed class MenuMain : QuarnSingleton<MenuMain>
{
    public TextMesh _currentNumberOfStepsText = null!;

    public bool isOpened { get; private set; }

    public void Open() => isOpened = true;

    public void Close() => isOpened = false;

    public void PlayGame()
    {
        Close();
        RopeTangleGame.instance.StartGame();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        RuvoGameUtilities.OnChangeCurrentNumberOfSteps += ShowSteps;
    }

    protected override void OnDestroy()
    {
        RuvoGameUtilities.OnChangeCurrentNumberOfSteps -= ShowSteps;
        base.OnDestroy();
    }

    private void ShowSteps(int steps) => _currentNumberOfStepsText.Content = steps.ToString();
}
