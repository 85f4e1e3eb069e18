using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Plays one effect, or several alike, for the length of its clip.</summary>
public abstract class EffectBehaviour : ClipBehaviour
{
    public SceneObject? effectTemplate;

    private protected List<ParticleSystemDriver> Drivers { get; private set; } = [];

    public sealed override void OnGraphStart()
    {
        Drivers = []; // the template's list came along with the copy
        Prepare();
    }

    public override void OnPause(in ClipFrame frame)
    {
        foreach (var driver in Drivers)
            driver.Clear();
    }

    public override void OnGraphStop()
    {
        foreach (var driver in Drivers)
            driver.Destroy();
        Drivers.Clear();
    }

    /// <summary>Takes the effects that the play will need.</summary>
    private protected abstract void Prepare();

    private protected void AddEffect() => Add(new ParticleSystemDriver(effectTemplate));

    private protected void AddEffect(Transform place, Vector3 offset)
    {
        AddEffect();
        Drivers[^1].Attach(place, offset);
    }

    private protected void Add(ParticleSystemDriver driver)
    {
        driver.PrepareParticleSystem(Duration);
        Drivers.Add(driver);
    }
}
