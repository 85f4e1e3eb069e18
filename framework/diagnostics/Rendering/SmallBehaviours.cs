using System.Numerics;
using Engine;

/// <summary>Turns its object once around in 3.6 seconds.</summary>
public class Rotate : Component
{
    private const float Speed = 100;

    private Vector3 angle;

    protected override void OnStart() => angle = Transform.LocalAngles;

    protected override void OnUpdate()
    {
        angle.Y = (angle.Y + (Speed * Time.Step)) % 360;
        Transform.LocalAngles = angle;
    }
}

/// <summary>Keeps the width that its camera sees in an upright picture of 720 by 1280, whatever the screen's shape.</summary>
public class CardCameraFit : Component
{
    protected override void OnCreate()
    {
        var camera = Get<Camera>();
        camera.OrthographicSize = camera.OrthographicSize * 720 / 1280 * Screen.Height / Screen.Width;
    }
}

/// <summary>Plays its animation and goes.</summary>
public class Tutorial : Component
{
    public float aniTime = 5;

    protected override void OnCreate()
    {
        Get<Animation>().Play();
        CallLater(nameof(End), aniTime);
    }

    private void End() => Object.Destroy();
}

/// <summary>What animations call to begin anew.</summary>
public class AnimFunc : Component
{
    public void clear()
    {
        var animator = Get<Animator>();
        animator.SetInt("MeMeID", 0);
        animator.SetInt("isLead", 0);
    }
}

/// <summary>Marks the sprites that keep their outline.</summary>
public class ProtectSpriteOutline : Component;

/// <summary>Marks the layouts that are loaded anew when a game ends.</summary>
public class ReloadLayoutOnExitGame : Component;
