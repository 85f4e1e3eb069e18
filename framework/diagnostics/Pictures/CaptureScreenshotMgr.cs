using System.Globalization;
using Engine;

namespace CaptureImage;

/// <summary>Saves what the player sees.</summary>
public class CaptureScreenshotMgr : Component
{
    public static CaptureScreenshotMgr Instance =>
        Now.Instance != null ? Now.Instance : Now.Instance = Scene.Create("CaptureScreenshotObj").Add<CaptureScreenshotMgr>();

    public void CaptureScreenshot()
    {
        try
        {
            StartRoutine(ScreenShoot());
        }
        catch (InvalidOperationException error)
        {
            Log.Error(error, "a screenshot");
        }
    }

    /// <summary>The folder of the screenshots, with a slash at its end.</summary>
    public string ScreenshotPath() => Directory.CreateDirectory(Folders.Persistent + "/Screenshots/").FullName;

    /// <summary>A copy whose pixels can be read, also of what a camera drew.</summary>
    public Texture DeCompress(Texture source)
    {
        if (source is RenderTexture drawn)
            drawn.Read();
        return new Texture(source.Width, source.Height, [.. source.Pixels]);
    }

    /// <summary>Tells where new pictures are. No gallery here wants to know, but the player may.</summary>
    public void ScanFile(string[] paths) => Log.Info("Saved " + string.Join(", ", paths));

    private IEnumerator<Wait> ScreenShoot()
    {
        yield return Wait.EndOfFrame;
        var picture = Screen.Capture();
        yield return Wait.Frame;

        // Players' tools know the files by this ending, though they hold PNG.
        var path = ScreenshotPath() + DateTime.Now.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture) + ".jpg";
        File.WriteAllBytes(path, picture.ToPng());
        ScanFile([path]);
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public CaptureScreenshotMgr? Instance; }
}
