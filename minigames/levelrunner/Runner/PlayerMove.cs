using System.Numerics;
using Engine;

namespace LevelRunner;

public enum PlayerState
{
    Run,
    Jump,
    Path,
    HuaXing,
    SpecialAttack,
    FinalAttackShow,
    Vectory,
    Death,
}

/// <summary>
/// The knight. Something carries him along; he goes to the sides with the finger, and up and down by himself. How he fights
/// is told in the other half.
/// </summary>
[Order(1)] // when he has been carried on
public sealed partial class PlayerMove : Component
{
    private const float Gravity = 9.81f;
    private const float StepUp = 0.3f;
    private const float RideSpeed = 15;
    private const float PerScreen = 15; // units to the side for a finger that crosses the picture
    private const float Dodge = 1.5f; // so far to the side, he is heard
    private const float Softly = 0.35f;
    private const float NextJump = 0.2f;
    private const int LevelsPerPart = 50;

    public Animation ani = null!;

    /// <summary>What is seen of him.</summary>
    public Transform Figure = null!;

    /// <summary>Its children are put on one after the other as he grows.</summary>
    public SceneObject BodysPart = null!;

    public CurrentPlayerParentMove playerParentMove = null!;
    public PlayerViews Views = null!;

    /// <summary>Below his feet, where there is ground.</summary>
    public ParticleSystem Dust = null!;

    public float startOnGroundSpeed = 11;
    public float maxOnGroundSpeed = 15;

    private float rising; // units a second
    private float lastJumpTime = float.NegativeInfinity;
    private float heardAt; // on his way to the sides
    private bool isStarted;

    public PlayerState state { get; private set; }

    public bool IsGround { get; private set; } = true;

    /// <summary>Ahead, while he is in the air.</summary>
    public float OnJumpSpeed { get; private set; } = 15;

    /// <summary>How far along the track he is.</summary>
    public float Z => Transform.Position.Z;

    /// <summary>His number, which sets his pace too.</summary>
    public int Level
    {
        get;
        private set
        {
            field = Math.Max(value, 1);
            for (var i = 0; i < BodysPart.Children.Count; i++)
                BodysPart.Children[i].Active = i < field / LevelsPerPart;
            Game.Screen.ShowLevel(field);
        }
    }

    /// <summary>Five steps, one for each hundred levels.</summary>
    public float OnGroundSpeed => float.Lerp(startOnGroundSpeed, maxOnGroundSpeed, Math.Min(Level / 100, 5) / 5f);

    private static GameManagerLevelRunner Game => GameManagerLevelRunner.Instance;

    private bool IsSteered => state is PlayerState.Run or PlayerState.Jump or PlayerState.SpecialAttack;

    public void Begin() => Level = 1;

    public void Stop()
    {
        Tweens.Kill(Transform);
        playerParentMove.speed = 0;
        playerParentMove.Enabled = Enabled = false;
    }

    /// <summary>The picture widens for that long at least.</summary>
    public void ChangeCameraStart(float timer) => Views.Widen(timer);

    public void Jump(float force, float jumpSpeed)
    {
        IsGround = false;
        AudioManager.Instance.Play(AudioManager.Instance.jump);
        if (Time.Now - lastJumpTime < NextJump)
            return;

        lastJumpTime = Time.Now;
        if (state != PlayerState.FinalAttackShow)
            state = PlayerState.Jump;
        (rising, OnJumpSpeed) = (force, jumpSpeed);
        Views.Widen(2);
        ani.Play("jump");
    }

    /// <summary>Rides over a gap.</summary>
    public void OnColliderJiGuan(JiGuans jiGuan, List<Vector3> path)
    {
        if (state == PlayerState.Death)
            return;

        Tweens.Kill(Transform);
        state = PlayerState.Path;
        playerParentMove.speed = 0;
        IsGround = false;
        var isShot = jiGuan == JiGuans.paoQiang;
        AudioManager.Instance.Play(AudioManager.Instance.jump);
        ani.Play(isShot ? "fall" : "hang");
        (isShot ? Views.cameraViewPaoQiang : Views.cameraViewStart).Show();
        Views.Widen(2);
        if (isShot)
            Figure.SpinLocalTo(new Vector3(720, 0, 0), 1.6f).Relative().Delay(0.5f);
        Transform.MoveAlong(path, RideSpeed, PathKind.CatmullRom).BySpeed().Ease(Ease.Linear).OnComplete(Alight);
    }

    protected override void OnUpdate()
    {
        if (!Game.HasStarted)
            return;

        if (!isStarted)
        {
            isStarted = true;
            Run();
        }

        guard -= Time.Step;
        Dust.Emits = IsGround;
        if (state == PlayerState.Path || isOver || Time.Step == 0) // a pause changes nothing
            return;

        if (IsSteered)
            Steer();
        Fall();
        playerParentMove.speed = isHeld ? 0 : state switch
        {
            PlayerState.Jump => OnJumpSpeed,
            PlayerState.SpecialAttack when !IsGround => OnJumpSpeed,
            PlayerState.FinalAttackShow => maxOnGroundSpeed,
            _ => OnGroundSpeed * pace,
        };
        Game.Track.Pass(this);
    }

    private void Run()
    {
        state = PlayerState.Run;
        ani.Play("charge");
    }

    /// <summary>He is where the ride has brought him, and is carried on from there.</summary>
    private void Alight()
    {
        var carrier = playerParentMove.Transform;
        carrier.Position = carrier.Position with { Z = Z };
        Transform.LocalPosition = Transform.LocalPosition with { Z = 0 };
        Straighten();
        rising = 0;
        Views.cameraViewStart.Show();
        Run();
    }

    private void Steer()
    {
        var place = Transform.LocalPosition;
        if (Input.Touches.Count > 0)
            place.X += Input.Touches[0].Delta.X * PerScreen / Screen.Width;
        var (left, right) = Game.Track.RoomAt(Z, place.X);
        place.X = Math.Clamp(place.X, left, right);
        Transform.LocalPosition = place;
        if (MathF.Abs(place.X - heardAt) < Dodge)
            return;

        heardAt = place.X;
        AudioManager.Instance.Play(AudioManager.Instance.daJian, Softly);
    }

    private void Fall()
    {
        var place = Transform.LocalPosition;
        var hasGround = Game.Track.HasGround(Z);
        if (IsGround && hasGround)
            return;

        var step = Time.Step;
        var height = place.Y + (rising * step) - (Gravity * step * step / 2);
        rising -= Gravity * step;
        IsGround = place.Y > -StepUp && height <= 0 && hasGround;
        Transform.LocalPosition = place with { Y = IsGround ? 0 : height };
        if (IsGround)
        {
            rising = 0;
            if (state == PlayerState.Jump)
                Run();
        }
    }
}
