using System.Numerics;
using Engine;
using Vesk.MiniGameBase;
using static RopeBoard.GameConfig;

namespace RopeBoard;

public enum GameStaus
{
    LoginInGame,
    PlayGameing,
    GameOver,
    EditorGame,
}

/// <summary>The rules: which plug may go where, what a move costs, and how the level ends.</summary>
public sealed class RopeTangleGame : QuarnSingleton<RopeTangleGame>, IEventSink
{
    private const float LastLook = 1; // after the last move
    private const float Quiet = 0.6f; // nothing may come free any more

    public SoundClip sound_chainfinish = null!;
    public SoundClip sound_chainfinish2 = null!;
    public SoundClip sound_ChainUpDown3 = null!;
    public SoundClip sound_plugged = null!;

    private static readonly RopeTangleEnter_MsgCode[] orders = [RopeTangleEnter_MsgCode.STAGE_RESET, RopeTangleEnter_MsgCode.STAGE_PAUSE, RopeTangleEnter_MsgCode.STAGE_RESUME];

    /// <summary>Shows the moves of the first level.</summary>
    public PlaceParent _placeParent = null!;

    private RopePlugger? activeRopePlugger;
    private bool isDragged; // the plug, by the finger that has lifted it
    private (GameStaus Status, bool IsPlayable) beforePause;
    private bool playable;
    private int totalFree;
    private int totalFreeDone;

    /// <summary>Tells that a board has been set up, be it the same again.</summary>
    public event Action? Began;

    /// <summary>Tells that a plug has been lifted.</summary>
    public event Action<Rope>? Lifted;

    /// <summary>Tells that a plug has got another place.</summary>
    public event Action<Rope>? Moved;

    /// <summary>Tells that a rope has come free.</summary>
    public event Action<Rope>? Freed;

    /// <summary>Tells that a bomb has gone off.</summary>
    public event Action? Exploded;

    /// <summary>Tells how the level has ended.</summary>
    public event Action<bool>? Ended;

    public GameStaus curGameStaus { get; private set; }

    /// <summary>Whether the player may touch the board.</summary>
    public bool isPlayable
    {
        get => playable;
        private set => playable = GameController.instance.isControllable = value;
    }

    internal int LevelCurrent { get; set; }

    internal int NumberOfSteps { get; set; }

    /// <summary>How many the level began with.</summary>
    public int NumberOfRope { get; internal set; }

    /// <param name="finish">Gets whether there is such a level, once the board stands.</param>
    public void LoginInToGame(int level, Action<bool>? finish = null)
    {
        curGameStaus = GameStaus.LoginInGame;
        LevelsManager.instance.LoadLevel(level, finish);
        RuvoGameUtilities.LevelCurrent = level;
        MenuMain.instance.Open();
        Began?.Invoke();
    }

    public void StartGame()
    {
        (curGameStaus, isPlayable) = beforePause = (GameStaus.PlayGameing, true); // the pause may have begun while the level was loaded
        CheckRopes(true);
        _placeParent.Init();
    }

    public void OnExcute(int code, object? context)
    {
        switch ((RopeTangleEnter_MsgCode)code)
        {
            case RopeTangleEnter_MsgCode.STAGE_RESET:
                ResetGame();
                break;
            case RopeTangleEnter_MsgCode.STAGE_PAUSE:
                beforePause = (curGameStaus, isPlayable);
                (curGameStaus, isPlayable) = (GameStaus.LoginInGame, false);
                MenuMain.instance.Open();
                break;
            case RopeTangleEnter_MsgCode.STAGE_RESUME:
                (curGameStaus, isPlayable) = beforePause;
                MenuMain.instance.Close();
                break;
        }
    }

    /// <summary>Starts the level over.</summary>
    public void ResetGame()
    {
        ResetAllData();
        ResetAllScene();
        ResetAllUI();
        LoginInToGame(LevelCurrent);
    }

    public void ResetAllData()
    {
        StopRoutines();
        isPlayable = false;
        activeRopePlugger = null;
        (totalFree, totalFreeDone) = (0, 0);
    }

    public void ResetAllScene()
    {
        RopeManager.instance.RemoveAll();
        PlugPlacesManager.instance.RemoveAll();
        HangerManager.instance.RemoveAll();
        LockManager.instance.RemoveAll();
    }

    public void ResetAllUI() => MenuMain.instance.Close();

    /// <summary>Lifts a plug, or puts it back.</summary>
    public void OnRodPluggerClicked(RopePlugger ropePlugger)
    {
        var rope = ropePlugger.rodHost;
        Log.Info($"OnRodPluggerClicked: {ropePlugger.Object.Name}");
        if (rope.isFree)
            return;

        if (ropePlugger == activeRopePlugger)
        {
            if (_placeParent.Allows(rope))
                PutBack();
            else
                Refuse(ropePlugger);
        }
        else if (activeRopePlugger != null || !_placeParent.Allows(rope))
        {
            Refuse(ropePlugger);
        }
        else
        {
            Log.Info("绳子抬起");
            Play(sound_ChainUpDown3);
            (activeRopePlugger, isDragged) = (ropePlugger, true);
            rope.SetUnPlugged();
            PlugPlacesManager.instance.Light(true);
            _placeParent.NextPos();
            Lifted?.Invoke(rope);
        }
    }

    /// <summary>Puts the lifted plug there, if nothing else is.</summary>
    public void OnPlugSlotClicked(PlugPlace plugPlace)
    {
        Log.Info($"OnPlugSlotClicked: {plugPlace.Object.Name}");
        if (activeRopePlugger == null)
        {
            if (plugPlace.curRopePlugger != null)
                OnRodPluggerClicked(plugPlace.curRopePlugger);
            else
                Refuse(plugPlace);
            return;
        }

        var rope = activeRopePlugger.rodHost;
        if (!_placeParent.Allows(plugPlace))
        {
            Refuse(plugPlace);
        }
        else if (plugPlace == rope.curPlugPlace)
        {
            Log.Info("相同地方");
            PutBack();
        }
        else if (plugPlace.curRopePlugger != null)
        {
            Refuse(plugPlace.curRopePlugger);
        }
        else
        {
            Log.Info("不同地方,交换");
            var moved = activeRopePlugger;
            activeRopePlugger = null;
            PlugPlacesManager.instance.Light(false);
            SwapPlugPlace(moved, plugPlace);
            _placeParent.NextPos();
        }
    }

    /// <summary>The lifted plug goes along with the finger.</summary>
    public void OnDragged(Ray finger)
    {
        if (isDragged && activeRopePlugger != null)
            activeRopePlugger.rodHost.Carry(finger);
    }

    /// <summary>Who drags a plug to another place needn't tap there.</summary>
    public void OnReleased(IClickable? target)
    {
        if (!isDragged || activeRopePlugger == null)
            return;

        var rope = activeRopePlugger.rodHost;
        var place = rope.IsCarried ? rope.PlaceBelow : target is RopePlugger plug ? plug.rodHost.curPlugPlace : target as PlugPlace;
        if (place != null && place != rope.curPlugPlace)
            OnPlugSlotClicked(place);
        EndDrag();
    }

    /// <summary>Moves a plug to another place, which costs a step.</summary>
    public void SwapPlugPlace(RopePlugger ropePlugger, PlugPlace plugPlace)
    {
        var rope = ropePlugger.rodHost;
        Play(sound_plugged);
        rope.curPlugPlace!.curRopePlugger = null;
        rope.curPlugPlace = plugPlace;
        plugPlace.curRopePlugger = ropePlugger;
        rope.SetPlugged();
        if (curGameStaus == GameStaus.EditorGame)
            return;

        RuvoGameUtilities.NumberOfStepsCurrent--;
        if (NumberOfSteps < 1)
        {
            isPlayable = false;
            StartRoutine(EndWithoutSteps());
        }
        else if (rope.ExplosionCountdownCurrent >= 1 && --rope.ExplosionCountdownCurrent == 0)
        {
            Log.Info("炸弹次数为0 开始检测当前绳子会不会消除");
            rope.ropeChecker.ChecIsFreeForGameOver(() => Explode(rope), static () => Log.Info("绳子消除了 不引爆炸弹"));
        }
        else
        {
            StartRoutine(ShowNeed(rope));
        }

        Moved?.Invoke(rope);
    }

    /// <summary>A rope crosses no other any more.</summary>
    public void IsFree(Rope rope)
    {
        if (curGameStaus == GameStaus.EditorGame || rope.isFree)
            return;

        totalFree++;
        Log.Info($"@LOG IsFree: {totalFree}/{NumberOfRope}");
        if (totalFree == NumberOfRope)
        {
            Log.Info("绳子全部解开 结束游戏");
            isPlayable = false;
            StartRoutine(Win());
        }

        rope.SetFree(() => totalFreeDone++);
        Freed?.Invoke(rope);
    }

    /// <summary>Tells the host. It may close the game before this returns.</summary>
    public void GameOver(bool isWin)
    {
        if (curGameStaus is GameStaus.EditorGame or GameStaus.GameOver)
            return;

        (isPlayable, curGameStaus) = (false, GameStaus.GameOver);
        CheckRopes(false);
        foreach (var rope in RopeManager.instance.ropes.Values)
            if (!rope.isFree)
                ShapeOf(rope.ropePlugger).Transform.ShakePosition(new Vector3(0.12f, 0.05f, 0), 1.2f, 16);
        Ended?.Invoke(isWin);
        EventMessager.SendEvent((int)(isWin ? RopeTangleEnter_MsgCode.GAME_SUCCESS : RopeTangleEnter_MsgCode.GAME_FAIL), null);
    }

    /// <summary>From now on, moves cost nothing, and nothing ends.</summary>
    public void EditorMode()
    {
        (isPlayable, curGameStaus) = (true, GameStaus.EditorGame);
        _placeParent.End();
    }

    public void EditorModeExit()
    {
        ResetAllData();
        ResetAllScene();
        LoginInToGame(LevelCurrent);
    }

    public void Play(SoundClip clip) => AudioManager.instance.sfxSubscriber.SFXPlayOneShot(clip);

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var order in orders)
            EventMessager.RegisterEvent((int)order, this);
    }

    protected override void OnTouchCancel() => EndDrag();

    protected override void OnDestroy()
    {
        foreach (var order in orders)
            EventMessager.UnRegisterEvent((int)order, this);
        base.OnDestroy();
    }

    private static void CheckRopes(bool on)
    {
        foreach (var rope in RopeManager.instance.ropes.Values)
            rope.ropeChecker.isCheckFree = on;
    }

    /// <summary>The part of a plug or place that is seen; it shakes its head for the whole.</summary>
    private static SceneObject ShapeOf(Component piece) => piece.Object.Children[0];

    private static void Refuse(Component piece) => Refusal.Show(ShapeOf(piece));

    /// <summary>A plug that hasn't found a place hovers above its own again.</summary>
    private void EndDrag()
    {
        if (activeRopePlugger != null && activeRopePlugger.rodHost.IsCarried)
            activeRopePlugger.rodHost.SetUnPlugged();
        isDragged = false;
    }

    private void PutBack()
    {
        Log.Info("绳子放下");
        Play(sound_plugged);
        activeRopePlugger!.rodHost.SetPlugged();
        activeRopePlugger = null;
        PlugPlacesManager.instance.Light(false);
    }

    private void Explode(Rope rope)
    {
        Log.Info("检测没有消除并且炸弹次数为0 触碰炸弹 结束游戏");
        isPlayable = false;
        CheckRopes(false);
        rope.boomer.Explosion();
        Exploded?.Invoke();
        Tweens.CallLater(1, () =>
        {
            Log.Info("BoomerOverGameOver---------------------------------");
            GameOver(false);
        }).For(this);
    }

    /// <summary>If a rope crosses no other and stays all the same, what it waits for shakes: its own place, or its lock.</summary>
    private IEnumerator<Wait> ShowNeed(Rope rope)
    {
        yield return Wait.Until(() => !rope.isPluggerBusy);
        yield return Wait.Seconds(Quiet);
        if (!isPlayable || rope.isFree || rope.isPluggerBusy || rope.curRodState != RopeState.plugged || !rope.ropeChecker.CheckFree())
            yield break;

        if (!rope.IsSameColor)
            Refuse(PlugPlacesManager.instance.Row.First(place => place.colorID == rope.colorID));
        else if (rope.IsLocking && LockManager.instance.CurLocker != null)
            Refusal.Show(LockManager.instance.CurLocker.Object);
    }

    /// <summary>What the last move has freed still counts, and what that frees in turn.</summary>
    private IEnumerator<Wait> EndWithoutSteps()
    {
        yield return Wait.Seconds(LastLook);
        Log.Info("检测当前绳子有没有消除完毕");
        for (var quiet = 0f; quiet < Quiet; quiet += Time.Step)
        {
            if (totalFree == NumberOfRope)
                yield break;
            if (totalFreeDone < totalFree || RopeManager.instance.ropes.Values.Any(static rope => !rope.isFree && rope.ropeChecker.MayComeFree))
                quiet = 0;
            yield return Wait.Frame;
        }

        Log.Info($"还剩下:{NumberOfRope - totalFree}");
        Refusal.Show(MenuMain.instance._currentNumberOfStepsText.Object.Parent!); // this is why
        GameOver(false);
    }

    private IEnumerator<Wait> Win()
    {
        Log.Info("@LOG LoadNextLevel");
        while (totalFreeDone < NumberOfRope)
            yield return Wait.Frame;
        GameOver(true);
    }
}
