using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace HookDemolition;

public enum GameState
{
    /// <summary>The camera is on its way; fingers mean nothing.</summary>
    MoveCamera,
    Ready,
    MoveHooking,
    MoveCar,
    Over,
}

/// <summary>Leads a level from the first press through the hook's flight and the pull to its end.</summary>
public sealed class GameManager : OneInLevel<GameManager>
{
    private const float LandingTime = 0.7f; // to see where the hook is
    private const float CameraTime = 1;
    private const float MostPull = 15;
    private const float Patience = 6; // without a new piece, until the hand shows how to start over
    private const int MostEffects = 5; // in a frame

    /// <summary>How long the truck has to pull before anything breaks.</summary>
    public float startBreakTime = 2;

    /// <summary>Where a piece breaks off.</summary>
    public SceneObject BreakEffect = null!;

    private LevelEnter enter = null!;
    private UIManager ui = null!;
    private CameraFollow follow = null!;
    private CopyPool effects = null!;
    private int effectsLeft;
    private float lastBreak;

    /// <summary>Tells whether the level was won.</summary>
    public event Action<bool>? onGameOver;

    public GameState currentGameState { get; set; }

    /// <summary>How long the truck has pulled.</summary>
    public float dragTime { get; private set; }

    /// <summary>Enough has fallen: the level is won as soon as the dust settles.</summary>
    public bool hadStartGoSuccess { get; internal set; }

    /// <summary>A finger is on the screen, and not on a button.</summary>
    public bool IsHeld { get; private set; }

    public bool isTutorial => HookDemolitionEnter.Instance.levelId <= 2;

    private Transform Viewpoint => isTutorial ? enter.tutorialCamera : enter.dragCamera;

    public void ChangeGameState(GameState state)
    {
        currentGameState = state;
        switch (state)
        {
            case GameState.Ready:
                enter.gameCamera.Transform.Position = enter.dragCamera.Position;
                enter.gameCamera.Transform.Rotation = enter.dragCamera.Rotation;
                ui.ShowTapToStart(true);
                break;
            case GameState.MoveHooking:
                ui.ShowTapToStart(false);
                MoveCamera(enter.moveHookCamera, BeginFlight);
                break;
            case GameState.MoveCar:
                ui.ShowFlight(false);
                StartRoutine(StartMoveCarState());
                break;
        }
    }

    /// <summary>The hook is held by what it hit, and the truck pulls for a step of the physics.</summary>
    public void Pull(float seconds)
    {
        dragTime += seconds;
        if (hadStartGoSuccess)
            return;

        if (dragTime >= MostPull)
            GameOver(false);
        else if (dragTime - MathF.Max(lastBreak, startBreakTime) > Patience)
            ui.PointAtAgain();
    }

    public void GameOver(bool success)
    {
        ui.HideHints();
        if (HookDemolitionEnter.Instance.State() != Vesk.GAME_STATE.PLAYING)
            return;

        ChangeGameState(GameState.Over);
        onGameOver?.Invoke(success);
        if (success)
            HookDemolitionEnter.Instance.Success();
        else
            HookDemolitionEnter.Instance.Fail();
    }

    /// <summary>Crumbs and dust. Beyond a few in each frame, nobody would miss them.</summary>
    public void CreatBreakEffect(Vector3 place, Color color, float size = 1)
    {
        lastBreak = dragTime;
        if (effectsLeft-- <= 0)
            return;

        var effect = effects.Take(place);
        effect.Get<Crumbs>().Burst(color, size, effects);
    }

    protected override void OnStart()
    {
        enter = Get<LevelEnter>();
        ui = UIManager.Instance;
        follow = enter.gameCamera.Get<CameraFollow>();
        effects = new CopyPool(BreakEffect, Object);
        ChangeGameState(GameState.Ready);
    }

    protected override void OnUpdate()
    {
        effectsLeft = MostEffects;
        var wasHeld = IsHeld;
        IsHeld = Input.Touches.Count > 0;
        if (IsHeld && !wasHeld && currentGameState == GameState.Ready)
            ChangeGameState(GameState.MoveHooking);
    }

    private void BeginFlight()
    {
        currentGameState = GameState.MoveHooking;
        ui.ShowFlight(true);
        follow.followTarget = enter.levelBehaviour._hookController.Transform;
        follow.SetFollowDistance();
        follow.Enabled = true;
    }

    private IEnumerator<Wait> StartMoveCarState()
    {
        currentGameState = GameState.MoveCamera;
        if (HookDemolitionEnter.Instance.State() == Vesk.GAME_STATE.FINISH)
            yield break; // given up in flight

        enter.levelBehaviour.arrow.Active = false;
        yield return Wait.Seconds(LandingTime);

        follow.Enabled = false;
        enter.levelBehaviour.BecomeBreakable();
        ui.buildDestroyProgressBar.Object.Active = true;
        JumpPastWalls();
        MoveCamera(Viewpoint, () =>
        {
            currentGameState = GameState.MoveCar;
            ui.ShowHold();
            if (!enter.levelBehaviour._hookController.OnBuild)
                ui.PointAtAgain();
        });
    }

    /// <summary>A camera that has followed the hook past the building doesn't go back through it.</summary>
    private void JumpPastWalls()
    {
        var camera = enter.gameCamera.Transform;
        var way = Viewpoint.Position - camera.Position;
        if (Physics3D.Sweep(Area3D.Sphere(camera.Position, CameraFollow.Size), way, way.Length(), triggers: false) != null)
            (camera.Position, camera.Rotation) = (Viewpoint.Position, Viewpoint.Rotation);
    }

    private void MoveCamera(Transform viewpoint, Action then)
    {
        currentGameState = GameState.MoveCamera;
        enter.gameCamera.Transform.MoveTo(viewpoint.Position, CameraTime);
        enter.gameCamera.Transform.TurnTo(viewpoint.Angles, CameraTime).OnComplete(then);
    }
}
