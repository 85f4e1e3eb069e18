using Engine;
using War.Common;

namespace War.Battle;

/// <summary>The battle stands still while something is shown over one actor.</summary>
public abstract class EpisodeSuspendBase : TemplateEpisode
{
    private const int MaskBit = 0x80;

    /// <summary>A fighter below 13, else a weapon.</summary>
    public uint caster;

    /// <summary>Whether it lasts.</summary>
    public bool suspend;

    /// <summary>What is shown. Its first child goes to the actor's place.</summary>
    public string? res;

    public SceneObject? maskGo;
    public BattleActorNode? node;

    /// <summary>What the mask on the actor's place usually looks like, and the copy that leaves one more mark.</summary>
    public Material? oriMat;
    public Material? mat;

    public override void Play(bool main)
    {
        EndSuspend();
        node = player.hub != null ? player.GetActor(caster)?.node : null;
        if (node != null)
            Show(node, player.hub!);
        suspend = Begin();
    }

    public override void Stop() => EndSuspend();

    public override void Clear()
    {
        EndSuspend();
        Unload();
        (caster, res, suspend) = (0, null, false);
        base.Clear();
    }

    public override string? GetResourceName() => res;

    public void InstallMask(BattleActorNode node)
    {
        var mask = MaskOf(node);
        if (mask == null || mask.Material == null)
            return;

        oriMat = mask.Material;
        mat = Assets.Copy(oriMat);
        var mark = (int)mat.Values.GetNumber("_Stencil") | MaskBit;
        mat.Values.Set("_Stencil", mark);
        mat.Values.Set("_StencilWriteMask", mark);
        mask.Material = mat;
    }

    public void UninstallMask(BattleActorNode node)
    {
        if (mat == null)
            return;

        var mask = MaskOf(node);
        if (mask != null)
            mask.Material = oriMat;
        mat.Destroy();
        (mat, oriMat) = (null, null);
    }

    /// <returns>Whether anything can end it.</returns>
    private protected abstract bool Begin();

    /// <summary>He stands elsewhere when the window has another shape.</summary>
    private protected void StayWithActor()
    {
        if (maskGo != null && maskGo.Children.Count > 0 && node != null)
            maskGo.Children[0].Transform.Position = node.Transform.Position;
    }

    private protected virtual void EndSuspend()
    {
        if (maskGo != null)
            maskGo.Destroy();
        if (node != null)
            UninstallMask(node);
        (maskGo, node) = (null, null);
    }

    private static MeshRenderer? MaskOf(BattleActorNode node) => node.Mask != null ? node.Mask.Find<MeshRenderer>() : null;

    private void Show(BattleActorNode node, BattleComponentHub hub)
    {
        if (template != null)
            ShowMask(template, node, hub);
        InstallMask(node);
        if (hub.bubbleManager != null)
            hub.bubbleManager.DestroyBattleIntroductionBubble();
        BattleEvent.Raise(BattleEvent.OnBattleSuspend, tell => tell((int)caster));
    }

    private void ShowMask(SceneObject template, BattleActorNode node, BattleComponentHub hub)
    {
        maskGo = Scene.Create(template, hub.Object);
        maskGo.Transform.LocalPosition = default;
        ParticleUtility.ReplaceMeshForNode(maskGo, node);
        StayWithActor();
        GameSchemeProxy.LangUtil.TranslateSceneObject(maskGo);
        GameSchemeProxy.LangUtil.SetFontSize(maskGo);
    }
}

/// <summary>Lasts until the player taps anywhere.</summary>
public sealed class EpisodeSuspend : EpisodeSuspendBase
{
    private BattleInput? input;

    public override bool IsPlaying()
    {
        if (suspend)
            StayWithActor();
        else
            EndSuspend();
        return suspend;
    }

    public bool OnClick(System.Numerics.Vector2 position)
    {
        suspend = false;
        BattleEvent.Raise(BattleEvent.OnClickBattleSuspend, tell => tell((int)caster));
        return true;
    }

    private protected override bool Begin()
    {
        input = node != null ? player.hub!.input : null;
        if (input == null)
            return false;

        input.RegisterOnClickHandler(OnClick);
        return true;
    }

    private protected override void EndSuspend()
    {
        if (input != null)
            input.DeregisterOnClickHandler(OnClick);
        input = null;
        base.EndSuspend();
    }
}

/// <summary>Lasts as long as scripts say so.</summary>
public sealed class EpisodeSuspendNew : EpisodeSuspendBase
{
    /// <summary>Tells whether it goes on; of several, the last one counts.</summary>
    public Func<bool>? SuspendHandler;

    public void RegisterSuspendEndHandler(Func<bool> handler) => SuspendHandler += handler;

    public override bool IsPlaying()
    {
        suspend = suspend && Ask();
        if (suspend)
            StayWithActor();
        else
            EndSuspend();
        return suspend;
    }

    public override void Clear()
    {
        base.Clear();
        SuspendHandler = null;
    }

    private protected override bool Begin() => SuspendHandler != null;

    /// <summary>A script that fails doesn't hold up the battle for ever.</summary>
    private bool Ask()
    {
        try
        {
            return SuspendHandler?.Invoke() == true;
        }
        catch (Exception error)
        {
            Log.Error(error, "the end of a suspension");
            return false;
        }
    }
}
