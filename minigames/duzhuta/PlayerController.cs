using Engine;

namespace DuZhuTa;

/// <summary>A guard, who moves while he is picked.</summary>
public sealed class PlayerController : ThiefBoard.PlayerController
{
    public Animator _animator = null!;

    public override void OnPointerDown(PointerEvent pointer)
    {
        HideFinger();
        base.OnPointerDown(pointer);
    }

    public override void OnDrag(PointerEvent pointer)
    {
        HideFinger();
        base.OnDrag(pointer);
    }

    public override void Choose(bool isChosen)
    {
        isChoose = isChosen;
        _animator.SetBool("isChoose", isChosen);
    }

    private static void HideFinger() => ((GamePanel)ThiefBoard.GamePanel.Instance).HideFinger();
}
