using Engine;

namespace BraskG;

/// <summary>The screens of a game: gives its canvases their cameras, and is told how far the level is.</summary>
public abstract class UIMgr<TGame> : BraskSceneSingleton<TGame, UIMgr<TGame>> where TGame : BraskGame<TGame>
{
    public Canvas? worldCanvas;
    public Canvas? worldCanvasOverlay;
    public Canvas? screenCanvas;
    public Canvas? overlayCanvas;
    public SceneObject? worldCanvasUI3DParent;
    public SceneObject? screenCanvasParent;

    /// <summary>Who sees all canvases but the screen's.</summary>
    protected virtual Camera? WorldView => BraskGame<TGame>.Instance!.mainCam;

    /// <summary>Who sees the screen's canvas; null if that keeps its own camera.</summary>
    protected virtual Camera? ScreenView => BraskGame<TGame>.Instance!.uiCam;

    /// <summary>The level is ready.</summary>
    public virtual IEnumerator<Wait> OnGameLoaded()
    {
        yield return Wait.Frame;
    }

    /// <summary>A run is over, and the level begins again.</summary>
    public virtual IEnumerator<Wait> OnGameRun()
    {
        yield return Wait.Frame;
    }

    /// <summary>The level is won or lost.</summary>
    public virtual void OnGameEndRun(bool isWin)
    {
    }

    protected override void OnStart() => BraskGame<TGame>.RegisterOnAsyncInited(() =>
    {
        BraskGame<TGame>.GetMgr<CameraMgr<TGame>>();
        foreach (var canvas in new[] { worldCanvas, worldCanvasOverlay, overlayCanvas })
            Show(canvas, WorldView);
        Show(screenCanvas, ScreenView);
    });

    private static void Show(Canvas? canvas, Camera? camera)
    {
        if (canvas != null && camera != null)
            canvas.Camera = camera;
    }
}
