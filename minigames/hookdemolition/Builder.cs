using Engine;
using Vesk.MiniGameBase;

namespace HookDemolition;

/// <summary>Counts the pieces of a building that have broken off. With more than half of them gone, the rest comes down, and the level is won.</summary>
public sealed class Builder : Component
{
    private const float WinTime = 5; // for the rest to fall

    private readonly Cooldown sounds = new();
    private GameManager game = null!;
    private LevelEnter enter = null!;

    public BuilderBroken builderBroken { get; internal set; } = null!;

    /// <summary>How many have broken off.</summary>
    public int completeNumber { get; private set; }

    /// <summary>So much has gone that the rest follows.</summary>
    internal bool IsDoomed => game.hadStartGoSuccess;

    internal void Lose(Debris piece)
    {
        completeNumber++;
        game.CreatBreakEffect(piece.Transform.Position, piece.Paint);
        if (sounds.TryStart(2))
            enter.BuildBreakAudio.Play();
        if (completeNumber > builderBroken.fragmentNumber / 2 && !game.hadStartGoSuccess)
            StartRoutine(GameSuccess());
    }

    protected override void OnCreate()
    {
        game = GameManager.Instance;
        enter = Scene.Get<LevelEnter>();
    }

    private IEnumerator<Wait> GameSuccess()
    {
        game.hadStartGoSuccess = true;
        UIManager.Instance.HideHints();
        enter.CrashAudio.Play();
        enter.CheerAudio.Play();
        enter.gameCamera.Shake(0.25f);
        builderBroken.Collapse();
        yield return Wait.Seconds(WinTime);
        yield return Wait.Until(static () => HookDemolitionEnter.Instance.State() is not (Vesk.GAME_STATE.PAUSE or Vesk.GAME_STATE.SUSPEND));
        game.GameOver(true);
    }
}
