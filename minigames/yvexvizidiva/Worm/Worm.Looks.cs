using Engine;

namespace YvexViziDiva;

public sealed partial class Worm
{
    private const int LowestOrder = 5;

    /// <summary>Gives every segment the picture that fits between its neighbours.</summary>
    public void SyncSpriteRender()
    {
        for (var i = 0; i < partList.Count; i++)
        {
            var previous = i > 0 ? partList[i - 1] : null;
            var next = i + 1 < partList.Count ? partList[i + 1] : null;
            partList[i].UpdateState(previous, next, i == 0 ? EWormPart.Head : next == null ? EWormPart.Tail : EWormPart.Body);
        }

        for (var i = 0; i < partList.Count; i++)
        {
            var part = partList[i];
            part.UpdateRender(ChoosePiece(part));
            part.SetOrder(partList.Count + LowestOrder - i);
            part.UpdateAnims(so.animController, so.mouthController);
            if (i > 0)
                part.StopAnim();
        }

        if (head == null)
            return;

        head.HeadPlayMouthAnim();
        head.render.Sprite = isDead ? so.lose : so.face;
        if (!isDead)
            head.ShowEyes(true);
    }

    /// <summary>Shows another face on the head, from the next frame on; that of the dead, if it has died.</summary>
    public void SyncHead(Sprite? sprite) => StartRoutine(ShowFace(sprite));

    /// <summary>Shows or hides the eyes, from the next frame on.</summary>
    public void SetEye(bool on) => StartRoutine(ShowEyes(on));

    /// <summary>The same shape always gets the same piece.</summary>
    private WormPartSkin? ChoosePiece(WormPart part)
    {
        var before = Chance.State;
        Chance.State = (ulong)((int)part.eNear1 + (100 * (int)part.eNear2));
        var piece = so.GetRandomByType(part.eType, part.eNear1, part.eNear2);
        Chance.State = before;
        return piece;
    }

    private void ShowLoss()
    {
        SyncHead(so.lose);
        SetEye(false);
    }

    private void ShowEating()
    {
        SyncHead(so.eat);
        SetEye(false);
    }

    private IEnumerator<Wait> ShowFace(Sprite? sprite)
    {
        yield return Wait.Frame;
        if (head != null)
            head.render.Sprite = isDead ? so.lose : sprite;
    }

    private IEnumerator<Wait> ShowEyes(bool on)
    {
        yield return Wait.Frame;
        if (head != null)
            head.ShowEyes(on);
    }
}
