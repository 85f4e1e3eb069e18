using BraskG;
using Engine;

namespace Diva;

public enum WallType2
{
    Normal,

    /// <summary>Throws the ball away.</summary>
    Bounce,

    /// <summary>Costs a heart.</summary>
    Death,
}

/// <summary>A wall that flashes when the ball hits it.</summary>
public sealed class DivaLevel_Wall : BraskNode<BraskGame>
{
    private const float FlashTime = 0.2f;
    private const float FadeTime = 0.7f;
    private const float Jump = 0.3f;
    private static readonly Color normalFlash = new(0.45f, 0.78f, 1);
    private static readonly Color colourfulFlash = new(1.45f, 1.35f, 1.35f);

    /// <summary>The ball keeps its speed.</summary>
    public bool follow;

    public WallType2 wallType;

    private MeshRenderer meshRenderer = null!;
    private float height;
    private float glow; // how much of the flash is seen

    protected override void OnCreate()
    {
        meshRenderer = Get<MeshRenderer>();
        height = Transform.LocalScale.Y;
        if (Find<Collider3D>() is var solid && solid != null && solid.Material == null)
            solid.Material = DivaLevel_Ball.Surface;
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        var ball = contact.Other.Object.Find<DivaLevel_Ball>();
        if (ball == null)
            return;

        Sounds.Play(wallType == WallType2.Bounce ? "ball_spring" : "ball_strike");
        Flash();
        if (follow)
            ball.SetState(2);
        ball.Mirror(contact.Normal);
        switch (wallType)
        {
            case WallType2.Death when ball.lifeCount > 0 && !ball.failed && !ball.passed:
                VibrationMgr.Vibrate(HapticType.RigidImpact);
                if (ball.lifeCount > 1)
                    Sounds.Play("Wall_Not_Collision");
                ball.FailOnce();
                break;
            case WallType2.Bounce:
                VibrationMgr.Vibrate(HapticType.SoftImpact);
                ShowHit(contact);
                ball.Bounce();
                break;
            case WallType2.Normal:
                VibrationMgr.Vibrate(HapticType.LightImpact);
                ShowHit(contact);
                break;
        }
    }

    private static void ShowHit(Contact3D contact)
    {
        if (contact.Points.Count > 0)
            BraskGame.GetMgr<DivaVfxMgr>()!.PlayVfxForAWhile("MINI_xiaoqiu_pengzhuang", 1, contact.Points[0].Position);
    }

    /// <summary>A new hit begins it anew, from the colour that it has.</summary>
    private void Flash()
    {
        Tweens.Kill(this);
        var color = wallType == WallType2.Normal ? normalFlash : colourfulFlash;
        Tweens.Sequence()
            .Append(Tweens.Number(glow, 1, FlashTime, Show))
            .Append(Tweens.Number(1, 0, FadeTime, Show))
            .Id(this);
        Tweens.Number(Jump, 0, FadeTime, more => Transform.LocalScale = Transform.LocalScale with { Y = height * (1 + more) }).Id(this);

        void Show(float part) => meshRenderer.Values.Set("_Color", Color.Lerp(Color.White, color, glow = part));
    }
}
