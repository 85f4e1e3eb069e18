namespace CartScribble;

/// <summary>The player's cart drives while the finger is down.</summary>
public sealed class PlayerCtrl : CharactorCtrl
{
    /// <summary>What the back axle has already, as in "ring 0.7"; or nothing.</summary>
    public string Ready = "";

    /// <summary>The wheels are louder, and higher, while it drives.</summary>
    public TweenAudioVolume Loudness = null!;
    public TweenAudioPitch Pitch = null!;

    /// <summary>What the wheels throw up.</summary>
    public FXUtils Trail = null!;

    protected override bool IsDriving => IsRacing && InputManager.instance.IsHeld;

    public override void Says(string sound) => AudioManager.instance.PlayEffectAC(sound);

    protected override void OnStart()
    {
        if (Ready != "")
            Back.Glue(KnownWheels.Make(Ready));
    }

    protected override void OnFixedUpdate()
    {
        base.OnFixedUpdate();
        if (IsDriving && !Trail.IsPlaying) // he may have pressed long before "Go!"
        {
            Says("Tires");
            Says("SpeedBoost");
        }

        Loudness.State = IsDriving;
        Pitch.State = IsDriving;
        Trail.IsPlaying = IsDriving;
        if (IsDriving)
            Drive(maxSpeed);
    }
}
