using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>The player's bicycle, and the camera that follows it.</summary>
public sealed class TireCreate : Rider
{
    private const float Distance = 13.8f; // of the camera
    private const float Pitch = 20;
    private const float YawBehind = -36;
    private const float YawBeside = -58; // where the wheels matter more than the way

    private readonly List<Vector2> drawn = [];
    private float yaw = YawBeside;
    private float height;
    private float away;
    private float turned; // from the player to the winner, from 0 to 1
    private Rider winner = null!;

    public Camera Camera_player { get; set; } = null!;

    /// <summary>Set where the wheels are to be seen from the side.</summary>
    public bool isChangeCamera { get; set; } = true;

    public bool reachend { get; private set; }

    private Vector3 Seen => Vector3.Lerp(Car.Transform.Position, winner.Car.Transform.Position, turned);

    /// <summary>Makes wheels of a stroke on the slate.</summary>
    public void CreateTire(ListView<Vector2> stroke)
    {
        drawn.Clear();
        foreach (var point in stroke)
        {
            if (drawn.Count == 0 || point != drawn[^1])
                drawn.Add(point);
        }

        WheelShape.Centre(drawn);
        fspeed = WheelShape.CheckShape(drawn);
        Build(drawn);
        Says(SoundType.PlugIn);
        Car.Transform.PunchScale(new Vector3(0.1f, -0.12f, 0.1f), 0.35f, 2);
    }

    /// <summary>The motor runs until the race begins.</summary>
    public void FaDong() => SoundManager.Ins.PlaySoundByType(SoundType.MotorStart, loop: true, Car.Transform, 1);

    public override void Staryouxi()
    {
        base.Staryouxi();
        SoundManager.Ins.StopSound(Car.Transform);
    }

    /// <summary>Looks back at the winner's face, and then tells the result.</summary>
    public void FinishCamera(bool won)
    {
        if (reachend)
            return;

        reachend = true;
        winner = won ? this : MyGameManager.Instance.aicaozuo!;
        StartRoutine(End(won));
    }

    public override void Says(SoundType sound, float volume = 1) => SoundManager.Ins.PlaySoundByType(sound, volume);

    public override void Meets(Land land)
    {
        base.Meets(land);
        SoundType? lasting = land switch
        {
            Land.Water => SoundType.Water,
            Land.Ice => SoundType.Ice,
            Land.Flight => SoundType.Fly,
            _ => null,
        };
        if (lasting is { } sound)
            SoundManager.Ins.PlaySoundByType(sound, loop: true, Car.Transform, 0.5f);
        else
            SoundManager.Ins.StopSound(Car.Transform);
        if (land is Land.Dash or Land.Water)
            Says(land == Land.Dash ? SoundType.Dash : SoundType.EnterWater);
    }

    protected override void OnStart()
    {
        base.OnStart();
        winner = this;
        Camera_player = Camera.Main!;
        height = Car.Transform.Position.Y;
        Follow();
    }

    protected override void OnLateUpdate()
    {
        var goal = reachend ? -128 : isChangeCamera ? YawBeside : YawBehind;
        yaw += Math.Clamp(goal - yaw, -45 * Time.Step, 45 * Time.Step) * (reachend ? 2 : 1);
        turned += reachend ? (1 - turned) * (1 - MathF.Exp(-5 * Time.Step)) : 0;
        var body = Seen.Y;
        height += (body - height) * (1 - MathF.Exp(-6 * Time.Step));
        away += ((reachend ? -4 : 0) - away) * (1 - MathF.Exp(-3 * Time.Step));
        Follow();
    }

    private void Follow()
    {
        var rotation = Euler.ToRotation(new Vector3(Pitch, yaw, 0));
        var target = Seen with { Y = height + 0.24f } + new Vector3(0, 0, 0.2f);
        Camera_player.Transform.Rotation = rotation;
        Camera_player.Transform.Position = target - (Vector3.Transform(Vector3.UnitZ, rotation) * (Distance + away));
    }

    private IEnumerator<Wait> End(bool won)
    {
        yield return Wait.Seconds(1.6f);
        var enter = WheelScribbleEnter.Instance.gameObj!.Get<WheelScribbleLevelEnter>();
        if (won)
            enter.GameSuccess();
        else
            enter.GameFail();
    }
}
