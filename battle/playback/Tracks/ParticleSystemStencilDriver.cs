using Engine;

namespace War.Battle;

/// <summary>An effect that can be confined to what a mask has marked.</summary>
public sealed class ParticleSystemStencilDriver(SceneObject? template) : ParticleSystemDriver(template)
{
    private readonly List<StencilRenderer> renderers = [];

    public static bool IsMaterialSupportStencil(Material? material) =>
        material != null
        && material.Values.Has(StencilParameter.StencilID_Name)
        && material.Values.Has(StencilParameter.CompareFunction_Name)
        && material.Values.Has(StencilParameter.StencilOp_Name);

    /// <summary>Notes how the effect's materials are, so that they can be put back.</summary>
    public void InitStencilData()
    {
        ClearStencilData();
        if (instance != null)
            renderers.AddRange(instance.FindAll<Renderer>(In.AllChildren).Select(static renderer => new StencilRenderer(renderer)));
    }

    public void SetStencil(int stencilID, Compare compareFunction, StencilAction stencilOp)
    {
        foreach (var renderer in renderers)
            renderer.SetStencil(stencilID, compareFunction, stencilOp);
    }

    public void ClearStencilData()
    {
        foreach (var renderer in renderers)
            renderer.Clear();
        renderers.Clear();
    }

    public override void Clear()
    {
        ClearStencilData();
        base.Clear();
    }

    public override void Destroy()
    {
        ClearStencilData();
        base.Destroy();
    }
}

/// <summary>Changes the stencil of one renderer, on copies of its materials, since others share them.</summary>
public sealed class StencilRenderer(Renderer renderer)
{
    private readonly List<Material> shared = [.. renderer.Materials];
    private readonly List<StencilParameter> stencilParameters = [.. renderer.Materials.Select(static material => new StencilParameter(material))];
    private bool hasCopies;

    public void SetStencil(int stencilID, Compare compareFunction, StencilAction stencilOp)
    {
        if (renderer == null)
            return;

        if (!hasCopies)
            renderer.Materials = [.. shared.Select(Assets.Copy)];
        hasCopies = true;
        for (var i = 0; i < stencilParameters.Count; i++)
            stencilParameters[i].SetMaterialStencil(renderer.Materials[i], stencilID, compareFunction, stencilOp);
    }

    /// <summary>Gives the renderer its old materials again.</summary>
    public void Clear()
    {
        if (!hasCopies || renderer == null)
            return;

        foreach (var copy in renderer.Materials)
            copy.Destroy();
        renderer.Materials = [.. shared];
        hasCopies = false;
    }
}

/// <summary>The stencil values of one material, which are written only when they change.</summary>
public sealed class StencilParameter(Material material)
{
    public const string StencilID_Name = "_Stencil";
    public const string CompareFunction_Name = "_StencilComp";
    public const string StencilOp_Name = "_StencilOp";

    private readonly bool isSupportStencil = ParticleSystemStencilDriver.IsMaterialSupportStencil(material);
    private (int Id, Compare Compare, StencilAction Op)? written;

    public void SetMaterialStencil(Material? material, int stencilID, Compare compareFunction, StencilAction stencilOp)
    {
        if (material == null || !isSupportStencil || written == (stencilID, compareFunction, stencilOp))
            return;

        written = (stencilID, compareFunction, stencilOp);
        material.Values.Set(StencilID_Name, stencilID);
        material.Values.Set(CompareFunction_Name, (int)compareFunction);
        material.Values.Set(StencilOp_Name, (int)stencilOp);
    }
}
