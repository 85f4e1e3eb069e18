using Engine;

namespace War.Base;

/// <summary>What the whole bundle manager goes by.</summary>
internal sealed class BundleSettings
{
    public static BundleSettings Now => Statics<BundleSettings>.Now;

    public BundleManifest? Manifest { get; set; }

    public bool IsManifestDone { get; set; }

    public SceneObject? Question { get; set; }

    public float LoadTimeThreshold { get; set; } = 222;

    public bool IsLocal { get; set; }

    public bool IsDevelopment { get; set; }

    public bool IsWithoutServers { get; set; }

    public int ChecksInFrame { get; set; } = 1;

    public int LostSearchInterval { get; set; } = 3;

    public bool KeepsNoRequested { get; set; }

    public bool MarksMiniApps { get; set; }

    public string UpdateFile { get; set; } = BundleStart.UsualConfig;

    public string RequestFile { get; set; } = "reqUrl.json";

    public string? ServerUpdate { get; set; }

    public Action<string, object?>? Heard { get; set; }

    public Action<string>? DownloadBegins { get; set; }

    public Action<string, object?>? Called { get; set; }
}
