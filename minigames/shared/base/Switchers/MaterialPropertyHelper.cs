using Engine;
using Vesk.MiniGameBase;

/// <summary>Gives the renderer on its object some numbers for the shader, while it is enabled.</summary>
public class MaterialPropertyHelper : Component
{
    public List<CustomMaterialProperty.FloatValue> propertySet = [];

    /// <summary>It takes effect when this is enabled the next time.</summary>
    public void SetFloatValue(string name, float value)
    {
        var known = propertySet.Find(property => property.propertyName == name);
        if (known != null)
            known.value = value;
        else
            propertySet.Add(new CustomMaterialProperty.FloatValue(name, value));
    }

    protected override void OnEnable()
    {
        var renderer = Get<Renderer>();
        foreach (var property in propertySet)
        {
            property.SetValue(renderer.OwnMaterial);
            property.SetValue(renderer.Values);
        }
    }

    protected override void OnDisable()
    {
        var values = Get<Renderer>().Values;
        foreach (var property in propertySet)
            values.Remove(property.propertyName);
    }
}
