using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BallMaze;

/// <summary>The number of marbles in play, and the hint.</summary>
public sealed class LevelView : Component
{
    private const int LastWithHint = 3;
    private const float Patience = 3; // until the hand comes back to whoever hasn't turned the wheel

    public TextMesh numTxt = null!;

    /// <summary>The hand that shows how to turn.</summary>
    public SceneObject tipobj = null!;

    private readonly Rest rest = new();

    public void UpdateNumTxt() => numTxt.Content = BallFac.Instance.totalBallNum.ToString(CultureInfo.InvariantCulture);

    /// <summary>A new level stands.</summary>
    public void UpdateLevel()
    {
        UpdateNumTxt();
        if (SaveData.Instance.Level <= LastWithHint)
            ShowTutorial();
        else
            HideTutorial();
    }

    public void ShowTutorial() => tipobj.Active = true;

    public void HideTutorial() => tipobj.Active = false;

    protected override void OnCreate() => MainCtxEvtManager.AddEvtListener(MainEventDefine.UPDATE_BALL_NUM, HearNumber);

    protected override void OnDestroy() => MainCtxEvtManager.RemoveEvtListener(MainEventDefine.UPDATE_BALL_NUM, HearNumber);

    protected override void OnUpdate()
    {
        rest.Count();
        if (Input.Touches.Count > 0)
            HideTutorial();
        else if (rest.Seconds > Patience && SaveData.Instance.Level <= LastWithHint && !MazeRotateCtrl.Instance.IsTurned)
            ShowTutorial();
    }

    private void HearNumber(object? data) => UpdateNumTxt();
}

/// <summary>Lets a finger go to and fro on a circle.</summary>
public sealed class TipCtrl : Component
{
    public float radius = 200;

    /// <summary>The middle of the circle.</summary>
    public Transform point = null!;

    public float minAngle = -90;
    public float maxAngle;

    /// <summary>Seconds of one way.</summary>
    public float time = 1;

    public Transform fingerTram = null!;

    protected override void OnEnable() => Tweens.Number(minAngle, maxAngle, time, Place).Loops(-1, Loop.BackAndForth).Id(this).For(this);

    protected override void OnDisable() => Tweens.Kill(this);

    private void Place(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        fingerTram.LocalPosition = point.LocalPosition + new Vector3(cos * radius, sin * radius, 0);
    }
}
