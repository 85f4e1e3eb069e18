using BraskG;
using Engine;

namespace Bridges;

/// <summary>Repeats what is seen of a bar or a point behind the road, so that the flat bridge has two sides.</summary>
public sealed class Copy2D : BraskNode<BraskGame>
{
    [NotStored]
    public MeshRenderer? targetRender;

    /// <summary>Its own.</summary>
    [NotStored]
    public MeshRenderer renderer = null!;

    protected override void OnCreate() => renderer = Get<MeshRenderer>();

    protected override void OnLateUpdate()
    {
        if (targetRender == null)
        {
            BraskGame.Copies.RemoveCopy(this);
            return;
        }

        renderer.Enabled = targetRender.Enabled && targetRender.Object.ActiveInScene;
        if (!renderer.Enabled)
            return;

        var target = targetRender.Transform;
        renderer.Mesh = targetRender.Mesh;
        (Transform.Position, Transform.Rotation, Transform.LocalScale) = (target.Position + BraskGame.Config.gameConfig.copyOffset, target.Rotation, target.Scale);
    }
}

public sealed class CopyMgr : BraskSceneSingleton<BraskGame, CopyMgr>
{
    private const int FirstSize = 2;

    private readonly HashSet<string> pools = [];

    /// <summary>Makes a copy that follows a renderer and leaves with it, unless there is one, or the bridge has one side only.</summary>
    /// <param name="poolName">That of renderers that look alike.</param>
    public void CreateCopy(string poolName, MeshRenderer render, ref Copy2D? copy)
    {
        if ((copy != null && copy.targetRender == render) || BraskGame.Config.gameConfig.copyOffset == default)
            return;

        if (pools.Add(poolName))
            BraskGame.WarmPool(poolName, MakeTemplate(render), FirstSize);
        copy = BraskGame.PoolObject<Copy2D>(poolName, Object)!;
        copy.targetRender = render;
    }

    public void RemoveCopy(Copy2D copy)
    {
        copy.targetRender = null;
        BraskGame.ReturnObject(copy);
    }

    private SceneObject MakeTemplate(MeshRenderer render)
    {
        var template = Scene.Create(render.Object, Object);
        template.Active = false;
        template.Add<Copy2D>();
        return template;
    }
}
