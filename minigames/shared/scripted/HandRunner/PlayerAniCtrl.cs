using System.Numerics;
using Engine;

namespace Vesk.HandRunner;

/// <summary>The runner who slaps what stands to the left and right.</summary>
public sealed class PlayerAniCtrl : Component
{
    private const int SlapLayer = 1;
    private const float ReachSeconds = 0.2f;
    private const double TogetherSeconds = 0.06;

    public Transform rightHandObj = null!;
    public Transform leftHandObj = null!;

    [NotStored]
    public bool isSprint;

    [NotStored]
    public bool isHitLeft;

    [NotStored]
    public bool isHitRight;

    [NotStored]
    public bool isPlayTwoHand;

    private Animator animator = null!;
    private float hitLeftTime;
    private float hitRightTime;

    /// <summary>Whether that hand reaches for something.</summary>
    public bool ikActive_RightHand { get; private set; }

    public bool ikActive_LeftHand { get; private set; }

    public void PlayCtrl(bool sprint, Transform target)
    {
        isSprint = sprint;
        var isRight = Transform.Position.X - target.Position.X < 0;
        if (isRight)
            isHitRight = true;
        else
            isHitLeft = true;
        Play(isRight ? "Slapright" : "Slapleft");
    }

    /// <summary>Slaps with the hand that is nearer.</summary>
    public void PlaySlip(Transform target)
    {
        Log.Info("击打的名称" + target.Object.Name);
        var x = target.Position.X;
        if (MathF.Abs(rightHandObj.Position.X - x) < MathF.Abs(leftHandObj.Position.X - x))
            PlayRightHand(target);
        else
            PlayLeftHand(target);
    }

    public void PlayRightHand(Transform target)
    {
        Log.Info("右手击打");
        ikActive_RightHand = true;
        Reach(rightHandObj, target, () => ikActive_RightHand = false);
    }

    public void PlayLeftHand(Transform target)
    {
        Log.Info("左击打");
        ikActive_LeftHand = true;
        Reach(leftHandObj, target, () => ikActive_LeftHand = false);
    }

    // The slaps' clips call these.
    public void PlayLeftHandEnd() => (hitLeftTime, isHitLeft) = (0, false);

    public void PlayRightHandEnd() => (hitRightTime, isHitRight) = (0, false);

    public void PlayHansEnd()
    {
        PlayLeftHandEnd();
        PlayRightHandEnd();
        isPlayTwoHand = false;
    }

    protected override void OnStart() => animator = Object.Get<Animator>();

    protected override void OnFixedUpdate()
    {
        hitLeftTime = isHitLeft ? hitLeftTime + Time.Step : 0;
        hitRightTime = isHitRight ? hitRightTime + Time.Step : 0;
        if (!isHitLeft || !isHitRight || isPlayTwoHand || Math.Abs((double)hitLeftTime - hitRightTime) >= TogetherSeconds)
            return;

        isPlayTwoHand = true;
        Play("Slaphands");
    }

    private static void Reach(Transform hand, Transform target, Action done) => hand.MoveTo(target.Position, ReachSeconds).OnComplete(() =>
    {
        done();
        hand.LocalPosition = Vector3.Zero;
    });

    private void Play(string slap) => animator.Play((isSprint ? "Sprint" : "Run") + slap, SlapLayer);
}
