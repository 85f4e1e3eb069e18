using System.Numerics;
using Engine;

/// <summary>Makes the particles below its object smaller on screens that are narrower than 9:16.</summary>
public class UIParticleScale : Component
{
    private const float UsualAspect = 9 / 16f;

    [NotStored]
    public List<ScaleData> scaleDatas = [];

    protected override void OnCreate() =>
        scaleDatas = [.. FindAll<ParticleSystem>(In.AllChildren).Select(static particles => new ScaleData { transform = particles.Transform, beginScale = particles.Transform.LocalScale })];

    protected override void OnStart()
    {
        var factor = Math.Min((float)Screen.Width / Screen.Height / UsualAspect, 1);
        foreach (var data in scaleDatas)
            if (data.transform != null)
                data.transform.LocalScale = data.beginScale * factor;
    }

    public sealed class ScaleData
    {
        public Transform? transform;
        public Vector3 beginScale = Vector3.One;
    }
}
