using Engine;

namespace BraskG;

/// <summary>A load under way. Whoever completes it sets the flag.</summary>
public sealed class BraskLoadingRefer
{
    public bool loaded;
}

/// <summary>Waits for several loads at once.</summary>
public sealed class BraskLoadingHelper
{
    public List<BraskLoadingRefer>? loadingList { get; private set; } = [];

    private string Progress => $"{loadingList!.Count(load => load.loaded) / (float)loadingList!.Count:F2}";

    public BraskLoadingRefer NewLoadingRefer()
    {
        var load = new BraskLoadingRefer();
        loadingList!.Add(load);
        return load;
    }

    /// <summary>Ends when all are there, and the helper has done its duty.</summary>
    /// <param name="debug">Whose loads they are. Without it, the progress is told every second.</param>
    public IEnumerator<Wait> WaitAllLoaded(string? debug = null)
    {
        Log.Info($"{debug} :Loading Progeress : {Progress}");
        while (loadingList!.Exists(load => !load.loaded))
        {
            if (string.IsNullOrEmpty(debug) && Time.Frame % 60 == 1)
                Log.Info($"{debug} :Loading Progeress : {Progress}");
            yield return Wait.Frame;
        }

        loadingList = null;
    }
}
