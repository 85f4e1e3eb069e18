using System.Numerics;
using Engine;

namespace ElasticRings;

public sealed class EffectManager : BaseManager<EffectManager>
{
    private const float Lifetime = 2;

    /// <summary>For a level that is won.</summary>
    public SceneObject confett = null!;

    public SceneObject PlayLevelCompleteFire(Vector3 pos, float localScale, SceneObject parent)
    {
        var confetti = Scene.Create(confett, parent);
        confetti.Transform.Position = pos;
        confetti.Transform.LocalScale = new Vector3(localScale);
        confetti.Destroy(Lifetime);
        return confetti;
    }
}
