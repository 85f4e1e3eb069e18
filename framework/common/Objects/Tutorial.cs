using Engine;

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
