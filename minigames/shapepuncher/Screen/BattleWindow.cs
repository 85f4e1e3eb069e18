using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Takes what the player draws, and celebrates a win.</summary>
public sealed class BattleWindow : Component, IPointerDown, IDrag, IPointerUp
{
    public SceneObject EffetWin = null!;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (PointOf(pointer) is { } point)
            PlayerMgr.Instance.CtrlDown(point, pointer.Position);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (PointOf(pointer) is { } point)
            PlayerMgr.Instance.CtrlDrag(point, pointer.Position);
    }

    public void OnPointerUp(PointerEvent pointer) => PlayerMgr.Instance.CtrlUp();

    protected override void OnCreate() => Send.RegisterMsg(SendType.GameWin, ShowWin);

    protected override void OnDestroy() => Send.UnregisterMsg(SendType.GameWin, ShowWin);

    private Vector2? PointOf(PointerEvent pointer) => ((UiRect)Transform).LocalPoint(pointer.Position);

    private void ShowWin(object[] objs) => Scene.Create(EffetWin, PlayerMgr.Instance.ItemView.Body + new Vector3(0, 2, 0), Quaternion.Identity, Object.Parent!.Parent).Destroy(3);
}
