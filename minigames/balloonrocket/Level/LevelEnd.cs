using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BalloonRocket;

/// <summary>The tube into which all men must fall.</summary>
public sealed class LevelEnd : OneInLevel<LevelEnd>
{
    private const float PeepTime = 0.6f;
    private const float LastLook = 1.4f;

    /// <summary>What is seen of it.</summary>
    public Transform Tube = null!;

    /// <summary>Points at it until somebody has come.</summary>
    public SceneObject mStartParticleObj = null!;

    public ParticleSystem mEndParticle = null!;

    private int arrived;

    protected override void OnStart()
    {
        var arrow = mStartParticleObj.Transform;
        arrow.MoveLocalYTo(arrow.LocalPosition.Y + 0.3f, 0.5f).Ease(Ease.InOutQuad).Loops(-1, Loop.BackAndForth);
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Object.Tag != GameTag.Player || !other.Object.Get<PlayerScript>(In.Parents).Arrive(Transform.Position))
            return;

        arrived++;
        mStartParticleObj.Active = false;
        mEndParticle.Object.Active = false;
        mEndParticle.Object.Active = true;
        Tube.PunchScale(new Vector3(0.25f, -0.15f, 0.25f), 0.5f, 2);
        SoundManager.Instance.PlayLevelEnd();
        if (arrived < LevelScript.Instance.Men.Count)
            return;

        Tweens.CallLater(PeepTime, Cheer).For(this);
        Tweens.CallLater(LastLook, BalloonRocketEnter.Instance.Finish).For(this);
    }

    private void Cheer()
    {
        var men = LevelScript.Instance.Men;
        for (var i = 0; i < men.Count; i++)
            men[i].PeepOut(Transform.Position + new Vector3((i - ((men.Count - 1) / 2f)) * 0.7f, -0.45f, 0), "cheer");
        SoundManager.Instance.PlayCheer();
    }
}
