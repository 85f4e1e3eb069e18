using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>Measures the frame rate, once a second.</summary>
public abstract class FpsMgr<TGame> : BraskSceneSingleton<TGame, FpsMgr<TGame>> where TGame : BraskGame<TGame>
{
    private const int MostKept = 600;
    private const int Enough = 30;

    /// <summary>The rate to ask the engine for, if it is 30 or more.</summary>
    public int tarFps;

    /// <summary>Whether to show the rate on the screen.</summary>
    public bool showFps;

    /// <summary>The last second's.</summary>
    [NotStored]
    public int fps;

    /// <summary>Told the average of the last five seconds, as are those who subscribe to whole numbers.</summary>
    public Action<int>? onLastFps;

    private readonly List<int> fpsList = [];

    /// <summary>-1 in the first half minute.</summary>
    public int averageFpsSinceStart => fpsList.Count > Enough ? Average(fpsList.Count) : -1;

    /// <summary>The average of the last seconds.</summary>
    /// <param name="defaultV">The answer as long as there aren't more than these.</param>
    public int lastFps(int count, int defaultV) => count > 0 && count < fpsList.Count ? Average(count) : defaultV;

    protected override void OnCreate()
    {
        if (tarFps >= 30)
            Time.TargetFrameRate = tarFps;
        StartRoutine(Measure());
    }

    protected override void OnQuit()
    {
        base.OnQuit();
        if (fpsList.Count <= Enough)
            return;

        Preferences.SetInt("braskgame_Fps", averageFpsSinceStart);
        Preferences.Save();
        fpsList.Clear();
    }

    private int Average(int count) => (int)fpsList.TakeLast(count).Average();

    private IEnumerator<Wait> Measure()
    {
        Text? label = null;
        for (var second = 1; ; second++)
        {
            var (frame, time) = (Time.Frame, Time.RealNow);
            yield return Wait.Seconds(1);

            fps = (int)((Time.Frame - frame) / (Time.RealNow - time));
            if (fpsList.Count > MostKept)
                fpsList.RemoveAt(0);
            fpsList.Add(fps);

            if (showFps && label == null)
                label = MakeLabel();
            if (label != null)
                (label.Enabled, label.Content) = (showFps, $"FPS: {fps}");
            if (second % 6 == 0 && lastFps(5, -1) is var average and > 0)
                Tell(average);
        }
    }

    private void Tell(int average)
    {
        onLastFps?.Invoke(average);
        var events = BraskGame<TGame>.GetMgr<DelegateMgr<TGame>>();
        if (events != null)
            events.Fire(average);
    }

    private Text MakeLabel()
    {
        var canvas = Scene.Create("FPS", Object);
        canvas.Add<Canvas>().SortingOrder = short.MaxValue;
        var label = Scene.Create("Text", canvas).Add<Text>();
        label.UiRect.AnchorMin = label.UiRect.AnchorMax = label.UiRect.Pivot = new Vector2(0.8f, 1);
        label.UiRect.AnchorOffset = Vector2.Zero;
        label.FontSize = (int)(Screen.Width * 0.045f);
        label.Color = new Color(0.29f, 1, 0.32f);
        label.Wraps = false;
        label.RaycastTarget = false;
        return label;
    }
}
