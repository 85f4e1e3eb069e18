using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace LineChallengeNew;

/// <summary>A hand that shows how to draw, over and over, until the player begins.</summary>
public sealed class GuideMng : Component
{
    private const float Step = 0.5f;

    public Transform PlayersTrans = null!;
    public Transform EnemysTrans = null!;

    /// <summary>Its children are the places on the way.</summary>
    public Transform BaffleTrans = null!;

    /// <summary>The hand: its first child is the open one, its second presses.</summary>
    public Transform FingeTrans = null!;

    public Vector3 hidePos = new(0, -1200, 0);
    public bool isPlayAni = true;

    /// <summary>The player should find the way himself: the hand waits until he has lost.</summary>
    public bool isRiddle;

    private bool IsShown => isPlayAni && (!isRiddle || MiniGameEntry.Losses > 0);

    public void PlayGuideAni()
    {
        StopRoutines();
        Tweens.Kill(FingeTrans);
        StartRoutine(Guide());
    }

    protected override void OnStart() => PlayGuideAni();

    /// <summary>Once the player draws, the hand is out of the way, wherever it was going.</summary>
    protected override void OnLateUpdate()
    {
        if (!IsShown)
            FingeTrans.LocalPosition = hidePos;
    }

    private IEnumerator<Wait> Guide()
    {
        while (IsShown)
        {
            foreach (var hand in FingeTrans.Object.Children)
                HandHold.Turn((UiRect)hand.Transform, HandHold.See(PlayersTrans), HandHold.See(EnemysTrans));
            FingeTrans.LocalPosition = PlayersTrans.LocalPosition;
            ShowHand(pressing: false);
            yield return Wait.Seconds(Step);

            ShowHand(pressing: true);
            foreach (var place in BaffleTrans.Object.Children)
            {
                FingeTrans.MoveLocalTo(place.Transform.LocalPosition, Step);
                yield return Wait.Seconds(Step);
            }

            FingeTrans.MoveLocalTo(EnemysTrans.LocalPosition, Step).OnComplete(() => ShowHand(pressing: false));
            yield return Wait.Seconds(2 * Step);
        }
    }

    private void ShowHand(bool pressing)
    {
        FingeTrans.Object.Children[0].Active = !pressing;
        FingeTrans.Object.Children[1].Active = pressing;
    }
}
