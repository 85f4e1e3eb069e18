using Engine;

namespace Vesk.HeroDuel;

/// <summary>A road between two camps, along which its texture flows.</summary>
public sealed class Route : Component
{
    public string shader = "Unlit";
    public Texture? tex;
    public float flowSpeed = 12;
    public float alpha = 1;
    public Color color = Color.White;

    [NotStored]
    public Material mat = null!;

    public float lengthScale => Transform.LocalScale.Z;

    public void SetCamp(Color color) => mat.Values.Set("_CampColor", color);

    protected override void OnCreate()
    {
        var renderer = Object.Find<MeshRenderer>();
        mat = renderer != null ? renderer.OwnMaterial : new Material();
        mat.Shader = shader;
        mat.Values.Set("_MainTex", tex);
        mat.Values.Set("_FlowSpeed", flowSpeed);
    }

    protected override void OnUpdate() => mat.Values.Set("_LengthScale", lengthScale);
}

/// <summary>Marks a soldier.</summary>
public sealed class Soldier : Component;
