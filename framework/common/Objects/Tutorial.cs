using Engine;

/// <summary>Plays its animation and goes.</summary>
public class Tutorial : Component
{
    public float aniTime = 5;

    /// <summary>The one of this object, unless it is named.</summary>
    public Animation? ani;

    protected override void OnCreate()
    {
        if (ani == null)
            ani = Get<Animation>();
        ani.Play();
        CallLater(nameof(End), aniTime);
    }

    private void End() => Object.Destroy();
}
