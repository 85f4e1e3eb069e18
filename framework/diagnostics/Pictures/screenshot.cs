using Engine;

#pragma warning disable CS8981 // the templates know it by this name
/// <summary>For developers: the space bar saves a picture of twice the size.</summary>
public class screenshot : Component
#pragma warning restore CS8981
{
    /// <summary>Takes one in the next frame.</summary>
    public bool TakeAShot;

    protected override void OnUpdate()
    {
        if (!TakeAShot && !Input.WasPressed(Key.Space))
            return;

        TakeAShot = false;
        StartRoutine(Shoot());
    }

    /// <summary>Draws this one frame as for a larger window.</summary>
    private static IEnumerator<Wait> Shoot()
    {
        var (width, height) = (Screen.Width, Screen.Height);
        Screen.Fit(width * 2, height * 2);
        yield return Wait.EndOfFrame;

        File.WriteAllBytes(Path.Combine(Folders.Persistent, $"shot_{Time.Now}.png"), Screen.Capture().ToPng());
        Screen.Fit(width, height);
    }
}
