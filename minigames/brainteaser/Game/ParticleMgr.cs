using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02;

namespace VeskBrainTeaser.Scripts.Common;

/// <summary>Plays the effects of the folder "particle".</summary>
public sealed class ParticleMgr : BaseManager<ParticleMgr>
{
    private const string Folder = "Particle/";

    private static readonly string[] confetti = ["PS_PenCaidai1", "PS_PenCaidai2", "PS_CaiDai"];

    private readonly Dictionary<string, List<ParticleSystem>> particles = [];

    /// <param name="callback">Gets the effect as soon as it plays.</param>
    public void Play(string name, Vector3 position, Action<ParticleSystem>? callback = null) =>
        Pool.Instance.Get(Folder, name, loadable: true, null, made =>
        {
            if (made == null)
                return;

            var system = made.Get<ParticleSystem>();
            made.GetOrAdd<AutoRecover>();
            if (!particles.TryGetValue(name, out var playing))
                particles[name] = playing = [];
            playing.Add(system);
            made.Transform.Position = position;
            system.Play();
            callback?.Invoke(system);
        });

    public void PlayRandomCaiDai() => Play(confetti[Chance.Range(0, confetti.Length)], Vector3.Zero);

    public void Stop(string name)
    {
        foreach (var system in particles.GetValueOrDefault(name) ?? [])
            system.Stop();
    }

    public void Remove(ParticleSystem particle) => particles.GetValueOrDefault(particle.Object.Name)?.Remove(particle);

    public void OnDestroy()
    {
        foreach (var system in particles.Values.SelectMany(static playing => playing))
            if (system != null)
                system.Object.Destroy();
        Instance = null;
    }
}

/// <summary>Brings an effect back to the pool when it is over.</summary>
public sealed class AutoRecover : Component
{
    public Action<ParticleSystem>? Callback { get; set; }

    protected override void OnCreate() => Get<ParticleSystem>().Stopped.Add(Return);

    private void Return()
    {
        if (!IsRunning)
            return;

        var system = Get<ParticleSystem>();
        Callback?.Invoke(system);
        Callback = null;
        ParticleMgr.Instance.Remove(system);
        Pool.Instance.Push(Object);
    }
}
