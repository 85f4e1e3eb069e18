using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Takes what the player draws, and celebrates a win.</summary>
public sealed class BattleWindow : Listener, IPointerDown, IDrag, IPointerUp
{
    public void OnPointerDown(PointerEvent pointer) => Send.SendMsg(SendType.CtrlDown, pointer);

    public void OnDrag(PointerEvent pointer) => Send.SendMsg(SendType.CtrlDrag, pointer);

    public void OnPointerUp(PointerEvent pointer) => Send.SendMsg(SendType.CtrlUp, pointer);

    protected override (SendType Type, BroadcastCallBack Handler)[] Handlers => [(SendType.GameWin, ShowWin)];

    private void ShowWin(object[] objs) => ParticleMgr.Instance.CreateParticle(ParticleType.Effect_Win, PlayerMgr.Instance.ItemView.Body + new Vector3(0, 2, 0));
}
