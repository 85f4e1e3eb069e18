using Engine;

namespace Utility;

/// <summary>Measures the frame rate, over half a second each time.</summary>
public class FPSUtility
{
    public const float fpsMeasurePeriod = 0.5f;

    private int frames;
    private float end;
    private int lowest;
    private int highest;
    private int count;
    private int total;

    /// <summary>The last result.</summary>
    public int currentFps { get; private set; }

    public void Start() => end = Time.RealNow + fpsMeasurePeriod;

    /// <summary>To be called once a frame.</summary>
    public void Update()
    {
        frames++;
        if (Time.RealNow <= end)
            return;

        currentFps = (int)(frames / fpsMeasurePeriod);
        frames = 0;
        Start();

        count++;
        total += currentFps;
        if (lowest == 0 || currentFps < lowest)
            lowest = currentFps;
        highest = Math.Max(highest, currentFps);
    }

    /// <summary>Forgets all results but the last.</summary>
    public void Clean() => count = total = lowest = highest = 0;

    /// <summary>0 if there is no result yet, as with the others.</summary>
    public int GetMinFps() => lowest;

    public int GetMaxFps() => highest;

    public int GetFpsCount() => count;

    /// <summary>The sum of all results.</summary>
    public int GetTotalFps() => total;
}

/// <summary>An <see cref="FPSUtility"/> that runs by itself.</summary>
public class FPSCounter : Component
{
    private readonly FPSUtility fpsUtility = new();

    public int currentFps => fpsUtility.currentFps;

    public int GetMinFps() => fpsUtility.GetMinFps();

    public int GetMaxFps() => fpsUtility.GetMaxFps();

    public int GetFpsCount() => fpsUtility.GetFpsCount();

    public int GetTotalFps() => fpsUtility.GetTotalFps();

    public void Clean() => fpsUtility.Clean();

    protected override void OnStart() => fpsUtility.Start();

    protected override void OnUpdate() => fpsUtility.Update();
}
