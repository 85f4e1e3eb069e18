using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BallMaze;

/// <summary>The inside of the jar. It counts what falls in, and decides the level.</summary>
public sealed class FillTrigger : Component
{
    private const string Arrival = "casualgame/ballmaze/template/bucketfx.template";
    private const string Explosion = "casualgame/ballmaze/template/fx_grenade_explosive_smoke_01.template";
    private const float LastLook = 2;
    private const float Below = -9; // out of the picture
    private const int LastOnes = 3; // which are counted aloud
    private const float HopTime = 0.6f;

    private static readonly Vector3 mouth = new(0, 0.8f, 0);
    private static readonly Color lost = new(0.92f, 0.26f, 0.38f);

    /// <summary>It keeps no more than these.</summary>
    public int fillNum = 40;

    public TextMesh numTxt = null!;

    /// <summary>What keeps the marbles in the jar.</summary>
    public SceneObject walls = null!;

    /// <summary>Where they roll when it is broken.</summary>
    public SceneObject table = null!;

    // Each arrival shakes it.
    public float WaveDurTime = 0.5f;
    public float WaveRangeValue = 4;
    public int WaveTimes = 2;

    private readonly List<BallTrigger> balls = [];
    private SceneObject bucket = null!;
    private Vector3 usualAngles;
    private SceneObject? arrival;
    private int count;
    private float nextLook = 1;
    private bool isShaking;
    private bool isOver;

    private static int Target => GameMgr.Instance.curLevelTargetNum;

    protected override void OnStart()
    {
        bucket = Object.Parent!;
        usualAngles = bucket.Transform.LocalAngles;
        numTxt.FontSize = GameMgr.Instance.counterTxtFontSize;
        numTxt.Content = $"{count}/{Target}";
        MainCtxEvtManager.AddEvtListener(MainEventDefine.REMOVE_BALL_EVENT, Forget);
        MainCtxEvtManager.AddEvtListener(MainEventDefine.GAME_RESUT_EVENT, HearResult);
    }

    protected override void OnDestroy()
    {
        MainCtxEvtManager.RemoveEvtListener(MainEventDefine.REMOVE_BALL_EVENT, Forget);
        MainCtxEvtManager.RemoveEvtListener(MainEventDefine.GAME_RESUT_EVENT, HearResult);
    }

    /// <summary>The last marble outside may have been taken by a door, or have jumped out of the picture.</summary>
    protected override void OnUpdate()
    {
        nextLook -= Time.Step;
        if (nextLook > 0 || isOver)
            return;

        nextLook = 1;
        var all = BallFac.Instance.ballList;
        var falling = 0;
        for (var i = all.Count - 1; i >= 0; i--)
            if (all[i].Transform.Position.Y < Below)
            {
                balls.Remove(all[i]); // it may have jumped out of the jar
                BallFac.Instance.ReleaseBall(all[i]);
            }
            else if (all[i].Object.Parent == GameMgr.Instance.levelObj && !balls.Contains(all[i]))
                falling++;
        LoseIfAllAreIn();
        if (!isOver && count + falling + MazeRotateCtrl.Instance.CountHopes() < Target)
            GameHeader.SwellAgain();
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (!BallTrigger.IsBall(other, out var ball))
            return;

        if (!balls.Contains(ball))
            Take(ball);
        if (balls.Count > fillNum)
            MainCtxEvtManager.PubEvt(MainEventDefine.DESTROY_BALL_EVENT);
        if (!isShaking)
            StartRoutine(BucketShake(WaveDurTime, WaveRangeValue, WaveTimes));
        ShowArrival();
    }

    private void Take(BallTrigger ball)
    {
        balls.Add(ball);
        count++;
        numTxt.Content = $"{count}/{Target}";
        if (count <= Target && count > Target - LastOnes)
            SoundMgr.Instance.PlayAudio(SoundMgr.Nearly);
        if (count >= Target && !isOver)
        {
            isOver = true;
            MainCtxEvtManager.PubEvt(MainEventDefine.GAME_RESUT_EVENT, 1);
            Show(MazeRotateCtrl.Won, static _ => { }); // the jar overflows too
            StartRoutine(Rejoice());
            Tweens.CallLater(LastLook, BallMazeEnter.Instance.Success).For(this);
        }

        LoseIfAllAreIn();
    }

    private void LoseIfAllAreIn()
    {
        var all = BallFac.Instance.ballList.Count;
        if (isOver || count >= Target || balls.Count < all)
            return;

        isOver = true;
        Explode();
        Tweens.CallLater(LastLook, BallMazeEnter.Instance.Fail).For(this);
    }

    /// <summary>The marbles hop.</summary>
    private IEnumerator<Wait> Rejoice()
    {
        while (true)
        {
            foreach (var ball in balls)
                ball.Get<Body3D>().Velocity = new Vector3(0, Chance.Range(1f, 3.5f), 0);
            yield return Wait.Seconds(HopTime);
        }
    }

    private void Forget(object? ball) => balls.Remove((BallTrigger)ball!);

    /// <summary>A door has taken the last marble.</summary>
    private void HearResult(object? result)
    {
        if (result is not (0 or 0L) || isOver)
            return;

        isOver = true;
        Explode();
    }

    private IEnumerator<Wait> BucketShake(float duration, float magnitude, int timeSeconds)
    {
        isShaking = true;
        var period = duration / timeSeconds;
        for (var time = 0f; time < duration; time += Time.Step)
        {
            var swing = MathF.Sin(MathF.Tau * (time % period) / period) * magnitude * (1 - (time / duration));
            bucket.Transform.LocalAngles = usualAngles + new Vector3(0, 0, swing);
            yield return Wait.Frame;
        }

        bucket.Transform.LocalAngles = usualAngles;
        isShaking = false;
    }

    private void ShowArrival()
    {
        if (arrival == null)
        {
            Show(Arrival, made =>
            {
                arrival = made;
                made.Transform.LocalScale = new Vector3(0.7f);
            });
            return;
        }

        arrival.Active = false;
        arrival.Get<SoundSource>().Pitch = 1 + (0.6f * Math.Min(1, (float)count / Target)); // higher and higher
        arrival.Active = true;
    }

    private void Explode()
    {
        SoundMgr.Instance.PlayAudio(SoundMgr.Lost);
        Show(Explosion, static _ => { });
        numTxt.Color = lost;
        (walls.Active, table.Active) = (false, true);
        for (var i = bucket.Children.Count - 1; i >= 0; i--)
            if (bucket.Children[i] is var part && part.Find<MeshRenderer>() != null)
                Scatter(part);
        foreach (var ball in balls)
            ball.Get<Body3D>().Velocity = new Vector3((ball.Transform.Position.X * 2) + Chance.Range(-1f, 1f), Chance.Range(3f, 6f), 0);
    }

    private static void Scatter(SceneObject part)
    {
        var side = part.Transform.LocalPosition.X;
        part.SetParent(GameMgr.Instance.levelObj);
        var body = part.Add<Body3D>();
        body.Velocity = new Vector3(side * 2, 3, 0);
        body.AngularVelocity = new Vector3(0, 0, side * -120);
        part.Destroy(LastLook);
    }

    private void Show(string path, Action<SceneObject> done) => LoadMgr.Instance.LoadAsset(path, asset =>
    {
        if (asset is not SceneObject effect)
            return;

        var made = Scene.Create(effect, bucket);
        made.Transform.LocalPosition = mouth;
        done(made);
    });
}
