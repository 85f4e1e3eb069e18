using System.Globalization;
using Engine;

namespace CaptureImage;

/// <summary>Saves what the player sees.</summary>
public class CaptureScreenshotMgr : Component
{
    private static CaptureScreenshotMgr? mInstance;

    public static CaptureScreenshotMgr Instance =>
        mInstance != null ? mInstance : mInstance = Scene.Create("CaptureScreenshotObj").Add<CaptureScreenshotMgr>();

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
}
