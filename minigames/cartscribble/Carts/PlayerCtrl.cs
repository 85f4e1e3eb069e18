namespace CartScribble;

/// <summary>The player's cart drives while the finger is down.</summary>
public sealed class PlayerCtrl : CharactorCtrl
{
    private bool wasHeld;

    /// <summary>What the back axle has already, as in "ring 0.7"; or nothing.</summary>
    public string Ready = "";

    public override void Says(string sound) => AudioManager.instance.PlayEffectAC(sound);

    protected override void OnStart()
    {
        if (Ready != "")
            Back.Glue(KnownWheels.Make(Ready));
    }

    protected override void OnFixedUpdate()
    {
        base.OnFixedUpdate();
        if (!IsRacing)
            return;

        var isHeld = InputManager.instance.IsHeld;
        if (isHeld)
            Drive(maxSpeed);
        if (isHeld && !wasHeld)
            Says("SpeedBoost");
        wasHeld = isHeld;
    }
}
