namespace Engine;

public enum AmbientMode
{
    /// <summary>The same colour from all sides.</summary>
    Flat,

    /// <summary>One colour from above, one from the sides, one from below.</summary>
    ThreeColors,

    /// <summary>As the sky is.</summary>
    Sky,
}

public enum FogMode
{
    /// <summary>Thickens evenly between two distances.</summary>
    Linear,
    Exponential,
    ExponentialSquared,
}

public enum ShadowQuality
{
    Off,
    Hard,
    Soft,
}

/// <summary>
/// The light, the air and the finish of the scene. Games read and change <see cref="Current"/>; to restore it later, keep
/// a copy: <c>var before = SceneSettings.Current with { };</c>
/// </summary>
public sealed record SceneSettings
{
    public AmbientMode AmbientMode;

    /// <summary>What falls into the shade. White leaves things as they were painted.</summary>
    public Color AmbientColor = Color.White;

    /// <summary>From the sides and from below, if there are three colours.</summary>
    public Color AmbientSideColor = Color.White;
    public Color AmbientGroundColor = Color.White;
    public float AmbientStrength = 1;

    public bool Fog;
    public FogMode FogMode;
    public Color FogColor = new(0.8f, 0.9f, 0.95f);
    public float FogStart;
    public float FogEnd = 300;

    /// <summary>For the modes without start and end.</summary>
    public float FogDensity = 0.01f;

    /// <summary>What cameras see behind everything, if they clear with the sky.</summary>
    public Material? Sky;

    /// <summary>The light that is the sun; without one, the first that there is.</summary>
    public Light? Sun;

    public ShadowQuality Shadows = ShadowQuality.Soft;

    /// <summary>The pixels along one side of the map in which shadows are worked out.</summary>
    public int ShadowResolution = 1024;

    /// <summary>How far from the camera there are shadows.</summary>
    public float ShadowDistance = 150;

    /// <summary>How often each pixel is drawn, for smooth edges; 0 is once. Without a graphics card it is always once.</summary>
    public int AntiAliasing = 4;

    // These keep their values, but nothing is drawn differently.
    public float ReflectionStrength = 1;
    public int PixelLights = 1;

    public static SceneSettings Current { get; set; } = new();
}

/// <summary>Gives the scene its settings, from a template, for as long as it runs.</summary>
public sealed class Scenery : Component
{
    public SceneSettings Settings = new();

    private SceneSettings? before;
    private SceneSettings? given;

    private static List<Scenery> Running => Statics<List<Scenery>>.Now;

    protected internal override void OnEnable()
    {
        (before, SceneSettings.Current) = (SceneSettings.Current, given = Settings with { });
        Running.Add(this);
    }

    protected internal override void OnDisable()
    {
        Running.Remove(this);
        var next = Running.Find(other => ReferenceEquals(other.before, given));
        if (next != null)
            next.before = before; // it came while these settings held, and stays
        else if (ReferenceEquals(SceneSettings.Current, given)) // if not, somebody else has the say now
            SceneSettings.Current = before!;
    }
}
