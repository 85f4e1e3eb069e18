using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ThiefBoard;

/// <summary>A police piece. The player drags it to a place next to it, or picks it and taps that place.</summary>
public class PlayerController : BaseController, IPointerDown, IDrag, IPointerUp
{
    private const float DropDistance = 60;

    public Image image = null!;

    private Tween? pulse;

    public bool isChoose { get; protected set; }

    /// <summary>Whether the pointer holds it.</summary>
    public bool isMouseChoose { get; private set; }

    /// <summary>Whether a red light holds it.</summary>
    public bool isRed { get; private set; }

    public override void move(MovePoint point)
    {
        base.move(point);
        MiniVibration.PlayPreset(MiniVibration.PresetType.LightImpact);
        MusicManager.Instance.PlayMusic(0);
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (isChoose || GameManager.Instance.levelEnter.isGameOver() || ChessManager.Instance.isGameOver)
            return;
        if (Guide.Instance != null && Guide.Instance.id == 1 && !Guide.Instance.CheckChoose(this))
        {
            Refuse();
            return;
        }

        if (!ChessManager.Instance.isInLight(this))
            NowPoint.GetCanMovePoint();
        Tweens.Kill(Transform); // it may still be on its way
        UiRect.AnchorOffset = NowPoint.Place;
        PoliceManager.Instance.ChangeChoose(this);
        NowPoint.ChangeBKPoint(true);
        if (NowPoint.canMovePointList.Count == 0)
            Refuse();
        isMouseChoose = true;
        MiniVibration.PlayPreset(MiniVibration.PresetType.LightImpact);
        MusicManager.Instance.PlayMusic(1);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (ChessManager.Instance.isGameOver || !isChoose)
            return;

        var board = (UiRect)Object.Parent!.Transform;
        if (board.LocalPoint(ChessManager.Instance.UICamera.RayThrough(pointer.Position)) is { } point)
            UiRect.AnchorOffset = point;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        isMouseChoose = false;
        if (Input.IsCanceled)
        {
            UiRect.AnchorOffset = NowPoint.Place;
            return;
        }

        foreach (var point in NowPoint.canMovePointList)
        {
            if (Vector2.Distance(point.Place, UiRect.AnchorOffset) >= DropDistance)
                continue;

            PoliceManager.Instance.MovePolice(point);
            return;
        }

        if (Vector2.Distance(UiRect.AnchorOffset, NowPoint.Place) >= DropDistance)
            Refuse();
        UiRect.AnchorOffset = NowPoint.Place;
    }

    /// <summary>Shows one of the pictures of the police: normal, picked, held. Those who are held keep that one.</summary>
    public virtual void ChangeImage(int index)
    {
        var pictures = GamePanel.Instance.PoliceSprites;
        if (!isRed && index < pictures.Length)
            image.Sprite = pictures[index];
    }

    /// <summary>A light on its place has become red, or green again.</summary>
    public void ShowHeld(bool isHeld)
    {
        if (isHeld)
            ChangeImage(2);
        isRed = isHeld;
        if (!isHeld)
            ChangeImage(isChoose ? 1 : 0);
    }

    public virtual void Choose(bool isChosen)
    {
        isChoose = isChosen;
        ChangeImage(isChosen ? 1 : 0);
        if (isChosen)
            DoScale();
        else
            CancelScale();
    }

    public void DoScale() => pulse ??= Transform.ScaleTo(Transform.LocalScale * 1.1f, 0.3f).Loops(-1, Loop.BackAndForth);

    public void CancelScale()
    {
        if (pulse == null)
            return;

        pulse.Kill();
        pulse = null;
        Transform.LocalScale = PoliceManager.Instance.scale;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        GameManager.Instance.successCallBack += Cheer;
    }

    protected override void OnStart() => ChangeImage(0);

    private void Cheer()
    {
        var game = GameManager.Instance;
        game.FX_Success.Active = true;
        Tweens.Sequence()
            .Wait(0.5f)
            .Append(Transform.MoveLocalYTo(15, 0.1f).Relative())
            .Append(Transform.MoveLocalYTo(-15, 0.5f).Relative().Ease(Ease.OutBounce))
            .Call(game.levelEnter.OnWin)
            .For(this);
    }
}
