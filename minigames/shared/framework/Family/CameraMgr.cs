using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>Stands on the rig of a game's cameras, and makes them known.</summary>
public abstract class CameraMgr<TGame> : BraskSceneSingleton<TGame, CameraMgr<TGame>> where TGame : BraskGame<TGame>
{
    private const float UsualAspect = 0.5625f;

    public Camera? mainCam;
    public Camera? uiCam;

    /// <summary>How much wider the screen is than the usual 9:16.</summary>
    public static float Wideness => (float)Screen.Width / Screen.Height / UsualAspect;

    protected override void OnCreate()
    {
        BraskGame<TGame>.Instance!.mainCam = mainCam;
        BraskGame<TGame>.Instance.uiCam = uiCam;
    }
}

/// <summary>One that can shake, and does without costly effects while frames are slow.</summary>
public abstract class EffectCameraMgr<TGame> : CameraMgr<TGame> where TGame : BraskGame<TGame>
{
    // The frame rates below which an effect goes, and above which it comes back.
    public int fpsSsao1 = 45;
    public int fpsSsao2 = 55;
    public int fpsBloom1 = 40;
    public int fpsBloom2 = 50;

    private Component? bloom;
    private Component? occlusion;
    private Routine? shaking;
    private Vector3 calmPlace;

    public float initFieldOfView { get; private set; }

    /// <summary>Shakes the rig for a while, and puts it back.</summary>
    /// <param name="decreaseFactor">How fast the time passes.</param>
    public void Shake(float shakeDuration, float shakeAmount, float decreaseFactor)
    {
        var root = mainCam!.Object.Parent!.Transform;
        if (shaking is { IsDone: false })
            shaking.Stop();
        else
            calmPlace = root.LocalPosition;
        shaking = StartRoutine(ShakeFor(root, shakeDuration, shakeAmount, decreaseFactor));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        bloom = FindBloom();
        occlusion = FindEffect("Occlusion");
        initFieldOfView = mainCam!.FieldOfView;
        BraskGame<TGame>.RegisterOnAsyncInited(() => BraskGame<TGame>.GetMgr<DelegateMgr<TGame>>()!.Sub<int>(this, FollowFrameRate));
    }

    /// <summary>What lets the picture glow, if anything does.</summary>
    protected virtual Component? FindBloom() => FindEffect("Bloom");

    private void FollowFrameRate(int rate)
    {
        Switch(occlusion, "occlusion", rate, fpsSsao1, fpsSsao2);
        Switch(bloom, "bloom", rate, fpsBloom1, fpsBloom2);
    }

    private static void Switch(Component? effect, string name, int rate, int low, int high)
    {
        if (effect == null || (effect.Enabled ? rate >= low : rate <= high))
            return;

        effect.Enabled = !effect.Enabled;
        Log.Info($"{name} {(effect.Enabled ? "on" : "off")}");
    }

    private IEnumerator<Wait> ShakeFor(Transform root, float duration, float amount, float decreaseFactor)
    {
        for (var left = duration; left > 0; left -= Time.Step * decreaseFactor)
        {
            root.LocalPosition = calmPlace + (PointInBall() * amount);
            yield return Wait.Frame;
        }

        root.LocalPosition = calmPlace;
    }

    private static Vector3 PointInBall()
    {
        while (true)
        {
            var point = new Vector3(Chance.Range(-1f, 1f), Chance.Range(-1f, 1f), Chance.Range(-1f, 1f));
            if (point.LengthSquared() <= 1)
                return point;
        }
    }

    /// <summary>The library of scripted games has them, as Bloom_Opaque.</summary>
    private Component? FindEffect(string name)
    {
        foreach (var component in mainCam!.Object.Components)
            if (component is IImageEffect && component.GetType().Name.StartsWith(name, StringComparison.Ordinal))
                return component;
        return null;
    }
}
