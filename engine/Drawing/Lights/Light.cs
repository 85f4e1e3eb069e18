namespace Engine;

/// <summary>The sun: parallel light along its z axis. Of several, the first that runs shines, unless the scene's settings name another.</summary>
public sealed class Light : Component
{
    public Color Color = Color.White;
    public float Strength = 1;

    /// <summary>How dark its shadows are, from 0 to 1.</summary>
    public float ShadowStrength = 1;

    private protected override void Register() => Sunlight.Lights.Add(this);
}
