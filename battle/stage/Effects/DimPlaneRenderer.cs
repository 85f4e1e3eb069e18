using Engine;
using War.Base;

namespace War.Battle;

/// <summary>How dark the stage gets, and how fast.</summary>
public sealed class DimPlaneConfig : Component
{
    public Color initColor = new(0, 0, 0, 0);
    public float maxAlpha = 0.75f;
    public float minAlpha;
    public float fadeDuration = 0.2f;

    /// <summary>How far a fade goes on in each frame, however long that takes; so it doesn't jump when a skill's effects load.</summary>
    public float deltaTime = 1 / 60f;
}

/// <summary>
/// Darkens the stage during big skills. Actors who are lit stand above it; effects that are registered here follow their actor.
/// Does nothing unless <see cref="Config.EnableDimEffect"/> is on.
/// </summary>
public sealed class DimPlaneRenderer : Component
{
    private readonly Dictionary<SceneObject, DimRendererInfo> dimRendererSet = [];
    private readonly List<Action> animationCompleteAction = [];
    private Routine? fade;
    private SpriteRenderer? plane;
    private StagePlayer? player;
    private bool isDim;
    private float from;
    private float passed;

    private DimPlaneConfig settings = null!;

    private float Target => isDim ? settings.maxAlpha : settings.minAlpha;

    public void SetBattlePlayer(StagePlayer player) => this.player = player;

    public bool IsDim() => isDim;

    public bool IsFading() => fade is { IsDone: false };

    /// <param name="fadeCallback">Called once, when the fade has ended.</param>
    /// <returns>False if nothing can be done.</returns>
    public bool SetDimPlaneActive(bool bEnabled, bool bImmediately, Action? fadeCallback)
    {
        if (!Config.EnableDimEffect || player == null || !FindPlane())
            return false;

        if (fadeCallback != null)
            AddAnimationCompleteAction(fadeCallback);
        (isDim, passed, from) = (bEnabled, 0, plane!.Color.A);
        if (bImmediately)
        {
            fade?.Stop();
            plane.Color.A = Target;
            Finish();
        }
        else if (!IsFading() && from != Target)
        {
            fade = player.StartRoutine(Fade(plane));
        }

        return true;
    }

    public void AddAnimationCompleteAction(Action callback)
    {
        if (!animationCompleteAction.Contains(callback))
            animationCompleteAction.Add(callback);
    }

    public void RemoveAnimationCompleteAction(Action callback) => animationCompleteAction.Remove(callback);

    public void AddDimObject(DimRendererInfo info)
    {
        if (!Config.EnableDimEffect)
            return;

        if (info.rootObj == null)
        {
            Log.Error("AddDimObject rootObj不能为空");
            return;
        }

        dimRendererSet[info.rootObj] = info;
        info.ResetSortingLayer(forceDim: false, player);
    }

    public void RemoveDimObject(SceneObject? obj)
    {
        if (!ReferenceEquals(obj, null) && dimRendererSet.Remove(obj, out var info))
            info.ResetSortingLayer(forceDim: true, player);
    }

    /// <summary>Moves what is registered to the layer where it belongs now.</summary>
    public void ResetSortingLayer(bool foceDim)
    {
        foreach (var info in dimRendererSet.Values)
            info.ResetSortingLayer(foceDim, player);
    }

    public void Clear()
    {
        fade?.Stop();
        animationCompleteAction.Clear();
        ResetSortingLayer(foceDim: true);
        dimRendererSet.Clear();
        (fade, player, isDim) = (null, null, false);
        if (plane != null)
            plane.Color.A = 0;
        Object.Active = false;
    }

    public SpriteRenderer? GetDimPlaneRenderer() => FindPlane() ? plane : null;

    private bool FindPlane()
    {
        if (plane != null)
            return true;

        plane = Find<SpriteRenderer>();
        if (plane == null)
        {
            Log.Error("DimPlane 节点没有 SpriteRenderer 组件");
            return false;
        }

        settings = GetOrAdd<DimPlaneConfig>();
        plane.Color = settings.initColor;
        return true;
    }

    private IEnumerator<Wait> Fade(SpriteRenderer sprite)
    {
        Object.Active = true;
        if (isDim) // who is lit rises before it gets dark
            ResetSortingLayer(foceDim: false);
        while (sprite.Color.A != Target)
        {
            yield return Wait.Frame;
            passed += settings.deltaTime * Time.Scale;
            sprite.Color.A = float.Lerp(from, Target, Math.Min(passed / Math.Max(settings.fadeDuration, 0.001f), 1));
        }

        fade = null;
        Finish();
    }

    private void Finish()
    {
        Object.Active = isDim;
        var callbacks = animationCompleteAction.ToArray();
        animationCompleteAction.Clear();
        foreach (var callback in callbacks)
            callback();
        ResetSortingLayer(foceDim: false);
    }

    /// <summary>An effect that is lit together with its actor.</summary>
    public sealed class DimRendererInfo
    {
        public uint roleId;
        public SceneObject? rootObj;

        /// <summary>The layer while it is lit; else its renderers have their own.</summary>
        public string dimSortingLayerName = SortingLayers.Default;
        public DimPlaneRenderer? dimPlaneRenderer;

        private List<(Renderer Renderer, string Layer)>? renderers;
        private bool isLight;

        internal void ResetSortingLayer(bool forceDim, StagePlayer? player)
        {
            if (rootObj == null)
                return;

            var lit = !forceDim && player != null && (player.lightTargetsSet.Contains(roleId) || (isLight && dimPlaneRenderer != null && dimPlaneRenderer.IsFading()));
            if (lit == isLight)
                return;

            isLight = lit;
            renderers ??= rootObj.FindAll<Renderer>(In.AllChildren).ConvertAll(static renderer => (renderer, renderer.SortingLayer));
            foreach (var (renderer, layer) in renderers)
                if (renderer != null)
                    renderer.SortingLayer = lit ? dimSortingLayerName : layer;
        }
    }
}
