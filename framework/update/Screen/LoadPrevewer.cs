using Engine;

/// <summary>Shows one of its children: the loading screen for the region in which the player is.</summary>
public class LoadPrevewer : Component
{
    private const float LongestWait = 110.2f;

    private int? scope;

    /// <summary>Tells the region, 0 or 1. It may take its time, since it runs beside the frame.</summary>
    internal static Func<int> GetAreaScope { get => Now.GetAreaScope; set => Now.GetAreaScope = value; }

    protected override void OnStart()
    {
        _ = FindScope();
        StartRoutine(Choose());
    }

    private async Task FindScope()
    {
        try
        {
            scope = await Worker.Run(GetAreaScope);
        }
        catch (Exception error) // no network, no such host
        {
            Log.Error(error, "the player's region");
            scope = 1;
        }
    }

    private IEnumerator<Wait> Choose()
    {
        var end = Time.RealNow + LongestWait;
        yield return Wait.Until(() => scope != null || Time.RealNow > end);

        var shown = Math.Clamp(scope ?? 0, 0, 1);
        for (var i = 0; i < Object.Children.Count; i++)
            Object.Children[i].Active = i == shown;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public Func<int> GetAreaScope = War.Script.Utility.GetAreaScope; }
}
