using Engine;

namespace War.Script;

/// <summary>The bar on the start-up picture. The loading of the scripts fills the first fifth; the scripts do the rest.</summary>
internal sealed class StartupProgress
{
    private const float Duration = 4;
    private const float Share = 0.2f;
    private const string Place = "StartupCanvas/Tips/content/";

    private readonly float begin = Time.RealNow;
    private readonly UiRect? fill = FindPart("progressBg/progressFill");
    private readonly SceneObject? label = Scene.Find(Place + "percent");
    private readonly float width;

    public StartupProgress()
    {
        if (FindPart("progressBg") is var track && track != null && fill != null)
            width = track.Size.X - (2 * fill.AnchorOffset.X);
    }

    /// <summary>From 0 to 1; below 0 before it has been shown.</summary>
    public float Value { get; private set; } = -1;

    public void Show()
    {
        var value = Math.Min((Time.RealNow - begin) / Duration, 1) * Share;
        if (value == Value)
            return;

        Value = value;
        if (fill != null)
            fill.Size = fill.Size with { X = value * width };
        if (label != null)
            label.Get<Text>().Content = $"{(int)(value * 100)}%";
    }

    private static UiRect? FindPart(string path)
    {
        var found = Scene.Find(Place + path);
        return found != null ? found.Find<UiRect>() : null;
    }
}
