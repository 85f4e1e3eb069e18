using System.Numerics;
using Engine;

/// <summary>Makes things larger on screens of another shape than the usual one.</summary>
public sealed class ThreeDObjScale : Component
{
    public List<Transform> needScaleAdaptObj = [];

    [NotStored]
    public List<ScaleData> scaleDatas = [];

    /// <summary>For scripts.</summary>
    public Transform? needScaleObj;

    private const float UsualWidth = 720;
    private const float UsualHeight = 1280;

    /// <summary>Notes how large the things are.</summary>
    public void Awake()
    {
        scaleDatas.Clear();
        foreach (var thing in needScaleAdaptObj)
            if (thing != null)
                scaleDatas.Add(new ScaleData { transform = thing, beginScale = thing.LocalScale });
    }

    public void Start()
    {
        var (across, up) = (Screen.Width / UsualWidth, Screen.Height / UsualHeight);
        var factor = Math.Max(across, up) / Math.Min(across, up);
        foreach (var data in scaleDatas)
            if (data.transform != null)
                data.transform.LocalScale = factor * data.beginScale;
    }

    protected override void OnCreate() => Awake();

    protected override void OnStart() => Start();
}

public sealed class ScaleData
{
    public Transform? transform;
    public Vector3 beginScale = Vector3.One;
}
