using System.Numerics;
using Engine;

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

    public void PlayGuideAni()
    {
        StopRoutines();
        Tweens.Kill(FingeTrans);
        StartRoutine(Guide());
    }

    protected override void OnStart() => PlayGuideAni();

    private IEnumerator<Wait> Guide()
    {
        while (isPlayAni)
        {
            FingeTrans.LocalPosition = PlayersTrans.LocalPosition;
            ShowHand(pressing: false);
            yield return Wait.Seconds(Step);

            ShowHand(pressing: true);
            for (var i = 0; i < BaffleTrans.Object.Children.Count && isPlayAni; i++)
            {
                FingeTrans.MoveLocalTo(BaffleTrans.Object.Children[i].Transform.LocalPosition, Step);
                yield return Wait.Seconds(Step);
            }

            FingeTrans.MoveLocalTo(EnemysTrans.LocalPosition, Step).OnComplete(() => ShowHand(pressing: false));
            yield return Wait.Seconds(2 * Step);
            FingeTrans.LocalPosition = hidePos;
        }

        FingeTrans.LocalPosition = hidePos;
    }

    private void ShowHand(bool pressing)
    {
        FingeTrans.Object.Children[0].Active = !pressing;
        FingeTrans.Object.Children[1].Active = pressing;
    }
}
