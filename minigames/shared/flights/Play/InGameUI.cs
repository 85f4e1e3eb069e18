using Engine;
using Vesk.MiniGameBase;

namespace Flights;

/// <summary>What the game shows beside the level.</summary>
public sealed class InGameUI : OneInLevel<InGameUI>
{
    /// <summary>Seen after a win.</summary>
    public SceneObject mVictoryFx = null!;

    public void PlayVictoryEffect()
    {
        mVictoryFx.Active = true;
        foreach (var particles in mVictoryFx.FindAll<ParticleSystem>(In.Children))
        {
            particles.Clear();
            particles.Play();
        }
    }
}
