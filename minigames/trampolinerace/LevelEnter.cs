using System.Numerics;
using Engine;

namespace TrampolineRace;

public enum GameState
{
    Ready,
    Playing,
    Resault,
}

/// <summary>Runs a race, from the first touch to the podium.</summary>
public sealed class LevelEnter : Component
{
    private const float Duration = 600;
    private const float WayToPodium = 1.25f;
    private const float LastArch = 9; // so low that both stay in the picture
    private const float LastLook = 1.5f;

    public BattleView mBattleView = null!;
    public TrampolineRaceCameraFollow mCameraFollow = null!;
    public Player mPlayer = null!;
    public AIPlayer mAi = null!;
    public LoadManager Loader = null!;

    /// <summary>For a win.</summary>
    public SceneObject Confetti = null!;

    public LvList mLvList { get; private set; } = null!;

    public int curLv { get; private set; }

    public GameState mGameState { get; private set; } = GameState.Resault; // until the course is there

    /// <summary>Seconds on the clock; when it has run out, the rival wins.</summary>
    public float LeaveTime { get; private set; }

    /// <summary>The player has scored his last goal, and nobody overtakes him any more, though he isn't on the podium yet.</summary>
    private bool IsDecided => mGameState != GameState.Playing || mPlayer.mPlayerState == PlayerState.Resault;

    public void StartLoad(int levelId)
    {
        curLv = levelId;
        Loader.StartLoad(levelId);
    }

    /// <summary>Builds the course, and lets both stand at its start.</summary>
    public void Init(LvList lvList)
    {
        mLvList = lvList;
        foreach (var info in lvList.mLvInfo)
            if (Loader.assetMap.TryGetValue(info.mName, out var template))
                Place(info, template);

        Camera.Main!.Background = SceneSettings.Current.FogColor; // each place has its own haze
        mPlayer.init();
        mAi.init();
        GetReady();
    }

    /// <summary>The first touch.</summary>
    public void firstShoot()
    {
        mGameState = GameState.Playing;
        mBattleView.HideTip();
        mAi.startJump();
        mPlayer.startJump();
    }

    /// <summary>Somebody has cleared a part. Parts that he has left, or not reached, count for nothing.</summary>
    public void MoveToNext(bool isAI, int index)
    {
        if (IsDecided)
            return;

        if (isAI)
            mAi.MoveToNext(index);
        else
            mPlayer.MoveToNext(index);
    }

    /// <summary>Ends the race. Who comes in second changes nothing.</summary>
    /// <param name="isAI">The rival has won.</param>
    /// <param name="isZhuDong">The host ends it, and knows the result.</param>
    public void Settlement(bool isAI, bool isZhuDong)
    {
        if (!isZhuDong && mGameState != GameState.Playing)
            return;

        mGameState = GameState.Resault;
        mBattleView.Object.Active = false;
        mPlayer.Rsault(!isAI);
        mAi.Rsault(isAI);
        var podium = Get<PartEnd>(In.AllChildren);
        var (own, other) = isAI ? (podium.Second, podium.First) : (podium.First, podium.Second);
        if (isZhuDong)
        {
            Stand(mPlayer, own);
            Stand(mAi, other);
            mCameraFollow.ShowPodium(podium, 0);
            return;
        }

        Fly(mAi, other, static () => { });
        Fly(mPlayer, own, () =>
        {
            mCameraFollow.ShowPodium(podium, LastLook);
            GotoResault(!isAI);
        });
    }

    /// <summary>Back to the start of the race.</summary>
    public void GameReSet()
    {
        foreach (var ball in FindAll<Ball>(In.AllChildren))
            ball.Object.DestroyNow();
        foreach (var part in FindAll<BasePart>(In.Children))
        {
            part.OnReSet();
            Show(part.Object, true);
        }

        mPlayer.OnReSet();
        mAi.OnReSet();
        Confetti.Active = false;
        mBattleView.Object.Active = true;
        GetReady();
    }

    /// <summary>What the player has left behind would be in the way before the camera. The rival goes on there all the same.</summary>
    public void HidePassed()
    {
        foreach (var part in Object.Children)
            if (part.Find<BasePart>() != null && part.Transform.Position.Z > mPlayer.curTrampoPos.Z)
                Show(part, false);
    }

    /// <summary>The host gives up for the player.</summary>
    public void GameFail() => Settlement(true, true);

    protected override void OnUpdate()
    {
        if (IsDecided)
            return;

        LeaveTime -= Time.Step;
        if (LeaveTime <= 0)
            Settlement(true, false);
        else
            mBattleView.UpdateTime(LeaveTime);
    }

    private static void Fly(BaseMan man, Transform place, Action done)
    {
        man.Transform.Rotation = Quaternion.Identity; // to the camera
        man.Transform.MoveAlong(BaseMan.Bezier2Path(man.Transform.Position, place.Position, LastArch), WayToPodium).Ease(Ease.Linear).OnComplete(done);
    }

    private static void Show(SceneObject part, bool isSeen)
    {
        foreach (var renderer in part.FindAll<MeshRenderer>(In.AllChildren))
            renderer.Enabled = isSeen;
    }

    private static void Stand(BaseMan man, Transform place) => (man.Transform.Position, man.Transform.Rotation) = (place.Position, Quaternion.Identity);

    private void Place(lvInfo info, SceneObject template)
    {
        var made = Scene.Create(template, Object);
        made.Name = info.mName;
        made.Transform.LocalPosition = info.mPosition;
        made.Transform.Angles = info.mRotation;
        made.Transform.LocalScale = info.mSacle;
        var trampoline = made.Find<Trampoline>();
        if (trampoline != null)
            trampoline.isAI = info.isAI;
        var part = made.Find<BasePart>();
        if (part == null)
            return;

        part.isAI = info.isAI;
        part.init();
        if (part is BackboardPart hoop)
            hoop.NeedGlass = info.temp_bool1;
        if (part is BackboardWithStackBox onBoxes)
            onBoxes.CurNorMals = info.tempArr;
        else if (part is CupWithStackBox cup)
            cup.CurNorMals = info.tempArr;
    }

    private void GetReady()
    {
        mGameState = GameState.Ready;
        LeaveTime = Duration;
        mCameraFollow.Init(mPlayer);
        mBattleView.ShowTip();
        mBattleView.UpdateTime(LeaveTime);
        if (mPlayer.GetPartLengh() != mAi.GetPartLengh())
            Log.Error("两边的关卡组件不一样，可能漏掉设置AI");
        mBattleView.initProcess(mPlayer.GetPartLengh());
    }

    private void GotoResault(bool isWin)
    {
        if (isWin)
        {
            SoundManager.Instance.PlayWin();
            Confetti.Transform.Position = mPlayer.Transform.Position;
            Confetti.Active = true;
            TrampolineRaceEnter.Instance.Success();
        }
        else
        {
            SoundManager.Instance.PlayLose();
            TrampolineRaceEnter.Instance.Lose();
        }
    }
}

/// <summary>The end of the course, with the podium.</summary>
public sealed class PartEnd : Component
{
    public Transform First = null!;
    public Transform Second = null!;

    // The camera goes from one to the other.
    public Transform CamearaPos1 = null!;
    public Transform CamearaPos2 = null!;
}
