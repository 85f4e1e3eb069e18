using System.Numerics;
using Engine;

/// <summary>
/// Gives the renderers of a template the light that was baked for them. Each has its lightmap to itself, so that templates
/// can come and go without touching others.
/// </summary>
public class TemplateLightmapInfo : Component
{
    private const string Lightmap = "_Lightmap";

    public List<RendererInfo> rendererSet = [];
    public List<LightmapDataBaked> lightmapBakingSet = [];

    // What the bake has noted besides. Only the colours of its maps are drawn here.
    public List<LightBakingOutputBaked> lightBakingSet = [];
    public EngineObject? lightingSettingsObj;
    public string lightingDataPath = "";

    [NotStored]
    public bool hasApplyLightmapData;

    protected override void OnEnable()
    {
        if (hasApplyLightmapData)
            return;

        if (rendererSet.Count == 0)
        {
            Log.Warning("未生成烘焙数据，请点击 [烘焙 Template] 进行烘焙");
            return;
        }

        foreach (var info in rendererSet)
            Apply(info);
        hasApplyLightmapData = true;
    }

    protected override void OnDisable()
    {
        foreach (var info in rendererSet)
            if (info.renderer != null)
                info.renderer.Values.Remove(Lightmap);
        hasApplyLightmapData = false;
    }

    private void Apply(RendererInfo info)
    {
        if (info.renderer == null)
            return;

        if (info.lightmapIndex < 0 || info.lightmapIndex >= lightmapBakingSet.Count)
        {
            Log.Error($"{info.renderer.Object} lightmapIndex:{info.lightmapIndex} 越界, max count;{lightmapBakingSet.Count}");
            return;
        }

        var baked = lightmapBakingSet[info.lightmapIndex].lightmapColor;
        if (baked == null)
        {
            Log.Error("TemplateLightmapInfo lightmapColor is null");
            return;
        }

        var place = info.lightmapOffsetScale;
        info.renderer.Values.Set(Lightmap, new ShaderTexture(baked) { Tiling = new Vector2(place.X, place.Y), Offset = new Vector2(place.Z, place.W) });
    }

    public class RendererInfo
    {
        public Renderer? renderer;
        public int lightmapIndex;

        /// <summary>The size of its part of the lightmap, then where that begins.</summary>
        public Vector4 lightmapOffsetScale = new(1, 1, 0, 0);
    }

    public class LightmapDataBaked
    {
        public Texture? lightmapColor;
        public Texture? lightmapDir;
        public Texture? shadowMask;
        public int runtimeLightmapIdx = -1;
    }

    public class LightBakingOutputBaked
    {
        public Light? light;
        public int lightmapBaketype;
        public int mixedLightingMode;
    }
}
