using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Changes the material of several renderers.</summary>
public sealed class MaterialSwitcher : Component
{
    public List<Renderer> renderers = [];
    public List<Material> materials = [];

    public void SwitchByIndex(int index) => SwitchIfFound(Choice.ByIndex(materials, index));

    public void SwitchByName(string matName) => SwitchIfFound(Choice.ByName(materials, matName));

    public void SwitchAllRender(Material material)
    {
        foreach (var renderer in renderers)
            if (renderer != null)
                renderer.Material = material;
    }

    private void SwitchIfFound(Material? material)
    {
        if (material != null)
            SwitchAllRender(material);
    }
}

public static class CustomMaterialProperty
{
    /// <summary>A number for a shader, by name.</summary>
    public sealed class FloatValue
    {
        public string propertyName = "";
        public float value;

        public FloatValue()
        {
        }

        public FloatValue(string propertyName, float value) => (this.propertyName, this.value) = (propertyName, value);

        /// <summary>For one renderer, whose material stays as it is.</summary>
        public void SetValue(ShaderValues propertyBlock) => propertyBlock.Set(propertyName, value);

        public void SetValue(Material material) => material.Values.Set(propertyName, value);
    }
}
