using Engine;

namespace War.Render;

/// <summary>Makes shaders ready before they are needed, when it would be seen as a stutter.</summary>
public sealed class ShaderCollectionWarmUp : Component
{
    /// <summary>Each stands for its shader with its keywords.</summary>
    public Material[] m_ShaderVariantSets = [];
    public List<Shader> m_Shaders = [];

    /// <summary>For scripts.</summary>
    public string[] m_ExtraShaderNames = [];

    /// <summary>The one that started last.</summary>
    public static ShaderCollectionWarmUp? instance { get => Now.Instance; private set => Now.Instance = value; }

    /// <summary>The shader of that name: one of the scene's own or, if there is none, any.</summary>
    public static Shader? Find(string shader)
    {
        var own = instance != null ? instance.m_Shaders.Find(known => known != null && known.Name == shader) : null;
        return own != null ? own : Shader.Find(shader);
    }

    public void Warmup(Action? callback)
    {
        foreach (var material in m_ShaderVariantSets)
            if (material != null)
                material.WarmUp();
        callback?.Invoke();
    }

    protected override void OnStart()
    {
        instance = this;
        Warmup(null);
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public ShaderCollectionWarmUp? Instance; }
}
