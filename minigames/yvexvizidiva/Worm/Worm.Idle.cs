using Engine;

namespace YvexViziDiva;

// What it does while the player thinks.
public sealed partial class Worm
{
    private const float Patience = 5;
    private const float YawnEvery = 10;

    private float waited;
    private float nextYawn = Patience;

    private static Bee Visitor => BraskGame.GetMgr<Bee>()!;

    private void WaitForPlayer()
    {
        if (!IsPlaying || !canInput || head == null)
        {
            WakeUp();
            return;
        }

        waited += Time.Step;
        if (waited < nextYawn)
            return;

        nextYawn += YawnEvery;
        head.HeadPlayYawnAnim();
        Visitor.Seat = head.hitWallAnim.Transform;
    }

    private void WakeUp()
    {
        if (waited >= Patience)
        {
            Visitor.Seat = null;
            if (head != null)
                head.HeadStopYawnAnim();
        }

        (waited, nextYawn) = (0, Patience);
    }
}
