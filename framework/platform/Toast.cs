/*
 * Show logs the text, removes older toasts and creates a new one from a template, which sizes
 * itself, waits, fades out and destroys itself. Without the template, the text is only logged.
 */
using System.Numerics;
using Engine;

namespace Android;

/// <summary>A short message at the lower edge of the picture, as phones show it. A new one takes the place of the last.</summary>
public sealed class Toast : Component
{
    public UiRect panel = null!;
    public Text message = null!;

    private const float ReadingTime = 2;
    private const float FadingTime = 0.3f;
    private const float MostWidth = 560;

    internal static void Show(string text)
    {
        Log.Info(text);
        foreach (var last in Scene.FindAll<Toast>())
            last.Object.Destroy();

        var template = Assets.Find<SceneObject>("startup/toast.template");
        if (template != null)
            Scene.Create(template).Get<Toast>().Begin(text);
    }

    private void Begin(string text)
    {
        Scene.Keep(Object);
        message.Content = text;
        // The text is smaller than its panel by a negative SizeDelta: -40 means a margin of 40,
        // and a text 300.2 wide gets a panel of 341.
        var margin = -message.UiRect.SizeDelta;
        panel.SizeDelta = new Vector2(MathF.Ceiling(Math.Min(message.PreferredWidth, MostWidth)) + margin.X, 0);
        // Asked for after the width is set, as wrapping changes the height.
        panel.SizeDelta += new Vector2(0, message.PreferredHeight + margin.Y);
        StartRoutine(Fade());
    }

    private IEnumerator<Wait> Fade()
    {
        yield return Wait.RealSeconds(ReadingTime);
        var group = Get<CanvasGroup>();
        // A frame of 0.03 seconds takes off 0.1.
        for (; group.Alpha > 0; group.Alpha -= Time.RealStep / FadingTime)
            yield return Wait.Frame;
        Object.Destroy();
    }
}
