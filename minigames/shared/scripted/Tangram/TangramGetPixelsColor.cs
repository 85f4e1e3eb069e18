using Engine;

namespace Tangram;

/// <summary>Reads the picture of its camera, to tell a script how many pixels there are.</summary>
[Needs(typeof(Camera))]
public sealed class TangramGetPixelsColor : Component
{
    private const int Sample = 311168; // a pixel that is always logged
    private const float LeastSought = 0.40392f;
    private const float MostSought = 0.403922f;

    public Rect rect;

    [NotStored]
    public Action<int, int>? luaFunc;

    [NotStored]
    public RenderTexture? rtCache;

    [NotStored]
    public Camera gameCamera = null!;

    /// <summary>The left, right, upper and lower edge of what the script looks at, in fractions of the screen.</summary>
    [NotStored]
    public float[] luaArgs = [];

    [NotStored]
    public bool isGetPixels;

    /// <param name="tb">Gets 0 and the number of pixels, at the end of the frame.</param>
    public void CheckPixels(bool isGet, float[] args, Action<int, int> tb)
    {
        (isGetPixels, luaArgs, luaFunc) = (isGet, args, tb);
        StartRoutine(Check());
    }

    protected override void OnStart()
    {
        rect = new Rect(0, Screen.Height / 2, Screen.Width, Screen.Height / 2);
        gameCamera = Get<Camera>();
    }

    protected override void OnDestroy() => luaFunc = null;

    private static bool IsSought(Color color) => color is { R: > LeastSought and < MostSought, G: > LeastSought and < MostSought, B: > LeastSought and < MostSought };

    private static string Describe(Color color) => $"啊啊啊啊啊Colors[i].r:{color.R}  Colors[i].g:{color.G}  Colors[i].b:{color.B}";

    private IEnumerator<Wait> Check()
    {
        yield return Wait.EndOfFrame;
        if (!isGetPixels)
            yield break;

        rtCache = RenderTexture.Borrow(Screen.Width, Screen.Height);
        gameCamera.Render(rtCache);
        rtCache.Read();
        rect = new Rect(0, 0, Screen.Width, Screen.Height);
        if (luaArgs is [var left, var right, var upper, var lower])
        {
            var (lx, rx, uy, dy) = (left * Screen.Width, right * Screen.Width, upper * Screen.Height, lower * Screen.Height);
            Log.Info($"lx:{lx}  rx:{rx}  uy:{uy}  dy:{dy}  aw:{rx - lx}  ah:{uy - dy}");
        }

        var count = rtCache.Width * rtCache.Height;
        if (count > Sample)
            Log.Info(Describe(ColorOf(Sample)));
        var sought = Enumerable.Range(0, count).FirstOrDefault(i => IsSought(ColorOf(i)), -1);
        if (sought >= 0)
            Log.Info($"{Describe(ColorOf(sought))}  i{sought}");

        luaFunc?.Invoke(0, count);
        rtCache.Return();
        rtCache = null;
    }

    private Color ColorOf(int pixel) => rtCache![pixel % rtCache.Width, pixel / rtCache.Width];
}
