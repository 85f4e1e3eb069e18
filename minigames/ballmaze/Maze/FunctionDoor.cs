using System.Numerics;
using Engine;

namespace BallMaze;

public enum EnumDoorType
{
    kAdd,

    /// <summary>Takes as many as it says, then it is gone.</summary>
    kReduce,

    /// <summary>Makes so many of each.</summary>
    kMultiply,

    /// <summary>Lets one of so many pass.</summary>
    kDivision,
}

/// <summary>A door that changes how many marbles there are.</summary>
public sealed class FunctionDoor : Component
{
    private const float LastLook = 2;

    public EnumDoorType doorType = EnumDoorType.kMultiply;
    public int functionNum = 2;
    public TextMesh numTxt = null!;
    public MeshRenderer meshRenderer = null!;

    /// <summary>Seconds of each half of the label's pulse.</summary>
    public float tweenScaleTime = 0.075f;

    private int left; // until it is used up, or lets one pass
    private Vector3 usualSize;

    protected override void OnStart()
    {
        var game = GameMgr.Instance;
        left = functionNum;
        usualSize = numTxt.Transform.LocalScale;
        numTxt.FontSize = game.doorTxtFontSize;
        numTxt.Content = doorType switch
        {
            EnumDoorType.kReduce => $"-{functionNum}",
            EnumDoorType.kMultiply => $"×{functionNum}",
            EnumDoorType.kDivision => $"÷{functionNum}",
            _ => numTxt.Content,
        };

        var name = $"Multi_X{functionNum}";
        var look = doorType switch
        {
            EnumDoorType.kMultiply => game.multiplyMatList.FindLast(material => Assets.NameOf(material) == name),
            EnumDoorType.kAdd => null,
            _ => game.redMat,
        };
        if (look != null)
            meshRenderer.Material = look;
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (!BallTrigger.IsBall(other, out var ball) || ball.IsContainDoor(Object))
            return;

        if (doorType == EnumDoorType.kMultiply)
            Multiply(ball, other.Bounds);
        else if (doorType == EnumDoorType.kReduce)
            Reduce(ball);
        else if (doorType == EnumDoorType.kDivision)
            Divide(ball);

        Pulse();
        SoundMgr.Instance.PlayAudio(doorType is EnumDoorType.kReduce or EnumDoorType.kDivision ? SoundMgr.Taken : SoundMgr.Door);
        if (BallFac.Instance.ballList.Count > 0)
            return;

        MainCtxEvtManager.PubEvt(MainEventDefine.GAME_RESUT_EVENT, 0);
        Tweens.CallLater(LastLook, BallMazeEnter.Instance.Fail).For(this);
    }

    private void Multiply(BallTrigger ball, Box bounds)
    {
        ball.AddFunctionDoor(Object);
        BallFac.Instance.FunctionDoorBornBall(Vector3.Clamp(Transform.Position, bounds.Min, bounds.Max), functionNum - 1, ball);
    }

    private void Reduce(BallTrigger ball)
    {
        BallFac.Instance.ReleaseBall(ball);
        left--;
        Float("-1");
        numTxt.Content = $"-{left}";
        if (left < 1)
            Get<Collider3D>().Enabled = numTxt.Enabled = meshRenderer.Enabled = false;
    }

    private void Divide(BallTrigger ball)
    {
        left--;
        Float($"÷{functionNum}");
        if (left >= 1)
        {
            BallFac.Instance.ReleaseBall(ball);
            return;
        }

        ball.AddFunctionDoor(Object);
        left = functionNum;
    }

    private void Pulse()
    {
        var label = numTxt.Transform;
        Tweens.Kill(label);
        label.LocalScale = usualSize;
        label.ScaleTo(usualSize * 1.5f, tweenScaleTime).Loops(2, Loop.BackAndForth);
    }

    private void Float(string text)
    {
        var effect = Scene.Create(GameMgr.Instance.funtionFx, Object);
        effect.Transform.LocalPosition = new Vector3(Chance.Range(-0.5f, 0.5f), 0, -0.75f);
        effect.Get<FunctionFx>().SetAction(text);
    }
}

/// <summary>A text that floats up and fades.</summary>
public sealed class FunctionFx : Component
{
    public TextMesh functionTxt = null!;
    public float movePosY = 5;
    public float moveTime = 1.5f;
    public float beginFadeTime = 1;
    public float fadeTime = 0.5f;

    public void SetAction(string str)
    {
        functionTxt.Content = str;
        Transform.Rotation = Quaternion.Identity;
        Transform.MoveYTo(Transform.Position.Y + movePosY, moveTime);
        Tweens.Number(functionTxt.Color.A, 0, fadeTime, alpha => functionTxt.Color = functionTxt.Color with { A = alpha }).Delay(beginFadeTime).For(this);
        Object.Destroy(beginFadeTime + fadeTime);
    }
}

/// <summary>Keeps a label upright while the wheel turns.</summary>
public sealed class Upright : Component
{
    protected override void OnLateUpdate() => Transform.Rotation = Quaternion.Identity;
}
