using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>The bar above a game: the level, two buttons that begin it again, and a hand that shows where to begin.</summary>
public abstract class TopUI<TGame> : BraskNode<TGame> where TGame : BraskGame<TGame>
{
    private static readonly Vector3 besidePlayer = new(70, 371, 0);

    public Button? resetUI;
    public Button? restartBtn;
    public Text? level;

    /// <summary>The hand.</summary>
    public Transform? help;

    /// <summary>Where the hand points.</summary>
    protected abstract Transform? Player { get; }

    public void SetLevel(int level)
    {
        if (this.level != null)
            this.level.Content = $"Level {level}";
    }

    public void UpdateHelpState(bool state)
    {
        if (help == null)
            return;

        help.Object.Active = state;
        var game = BraskGame<TGame>.Instance;
        if (!state || game == null || game.mainCam == null || Player == null)
            return;

        var seen = game.mainCam.WorldToScreen(Player.Position);
        var plane = (UiRect)Object.Parent!.Transform;
        if (plane.LocalPoint(new Vector2(seen.X, seen.Y)) is not { } place)
            return;

        help.Position = plane.PointToWorld(new Vector3(place, 0));
        help.LocalPosition += besidePlayer;
    }

    /// <summary>The level is lost, or begins.</summary>
    public virtual void UpdateFailUI(bool state)
    {
    }

    protected abstract void ResetGame();

    protected override void OnStart()
    {
        foreach (var button in new[] { resetUI, restartBtn })
            if (button != null)
                button.Clicked.Add(ResetGame);
    }
}
