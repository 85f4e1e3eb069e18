using Engine;

namespace War.Battle;

/// <summary>Lights some actors, so that the stage gets dark around them, or puts them back into the dark.</summary>
public sealed class EpisodeDim : Episode
{
    private const string LitCards = "HeroLayer1";
    private const string LitHuds = "HudLayer1";

    public uint caster;
    public uint[] targetIdList { get; set => field = value ?? []; } = [];
    public Operation operation;
    public DimPlaneRenderer? dimRenderer;

    private readonly Action putBack;

    public EpisodeDim() => putBack = ResetCardSortingLayer;

    public enum Operation
    {
        Unknown = 0,
        Dim = 1,
        Light = 2,
    }

    public override void Play(bool main)
    {
        switch (operation)
        {
            case Operation.Light:
                SetTargetsLight(false);
                break;
            case Operation.Dim:
                SetTargetsDim(false);
                break;
            default:
                UnknonwHandler(false);
                break;
        }
    }

    public static void UnknonwHandler(bool bImmediately) => Log.Warning("未正确设置 operation");

    /// <summary>Lit actors go back into the dark.</summary>
    public override void Stop()
    {
        if (operation != Operation.Dim)
            SetTargetsDim(false);
    }

    public override void Clear()
    {
        if (operation != Operation.Dim || (dimRenderer != null && dimRenderer.IsFading()))
            SetTargetsDim(true);
        (caster, operation, targetIdList) = (0, Operation.Unknown, []);
        base.Clear();
    }

    public void SetTargetsLight(bool bImmediately)
    {
        if (dimRenderer == null || !dimRenderer.SetDimPlaneActive(true, false, putBack))
            return;

        foreach (var id in targetIdList)
        {
            player.lightTargetsSet.Add(id);
            Lift(id, isLit: true);
        }
    }

    public void SetTargetsDim(bool bImmediately)
    {
        foreach (var id in targetIdList)
            player.lightTargetsSet.Remove(id);
        if (player.hub == null)
            return;

        if (bImmediately || !player.hub.Object.ActiveInScene)
            PutBack();
        else
            player.hub.StartRoutine(DelaySetTargetsDim());
    }

    /// <summary>Waits for others who light or dim actors in the same frame.</summary>
    public IEnumerator<Wait> DelaySetTargetsDim()
    {
        yield return Wait.EndOfFrame;
        if (dimRenderer == null || player == null)
            yield break;

        if (player.lightTargetsSet.Count == 0)
            dimRenderer.SetDimPlaneActive(false, false, putBack);
        if (dimRenderer.IsFading())
            yield break; // they go back when it is light again

        PutBack();
        dimRenderer.ResetSortingLayer(false);
    }

    public void ResetCardSortingLayer()
    {
        if (player != null)
            PutBack();
    }

    /// <summary>Bars get a canvas of their own, which stays with them.</summary>
    public Canvas? GetOrCreateHudCanvas(uint roleId, BattleHud hud, bool bCreate)
    {
        var canvas = hud.Find<Canvas>();
        if (canvas != null || !bCreate)
            return canvas;

        canvas = hud.Add<Canvas>();
        (canvas.OverrideSorting, canvas.SortingLayer, canvas.Enabled) = (true, LitHuds, false);
        return canvas;
    }

    /// <returns>False for bars without a canvas.</returns>
    public bool SetHudCanvasActive(uint roleId, bool bEnabled, BattleHud hud)
    {
        var canvas = GetOrCreateHudCanvas(roleId, hud, bEnabled);
        if (canvas == null)
            return false;

        canvas.Enabled = true;
        if (bEnabled)
            (canvas.OverrideSorting, canvas.SortingLayer) = (true, LitHuds);
        else if (canvas.SortingLayer != SortingLayers.Default)
            canvas.SortingLayer = "Hud";
        return true;
    }

    private void PutBack()
    {
        foreach (var id in targetIdList)
            if (!player.lightTargetsSet.Contains(id))
                Lift(id, isLit: false);
    }

    private void Lift(uint id, bool isLit)
    {
        var node = player.GetRole(id, true)?.node;
        if (node == null)
            return;

        if (node.card != null && isLit)
            node.card.SetupSortingLayerName(LitCards);
        if (node.card != null && !isLit)
        {
            node.card.MarkResetting(CardResetting.SortingLayer);
            node.card.ResetSortingLayer();
        }

        if (node.Hud != null)
            SetHudCanvasActive(id, isLit, node.Hud);
    }
}
