using System.Numerics;
using Engine;

namespace RopeRescue;

/// <summary>What ropes can be tied to: a post, or a thing that gives way.</summary>
public sealed class InteractableObject : Component
{
    private const float Swollen = 1.15f;

    /// <summary>Its number in the level.</summary>
    public int stakeID = 1;

    /// <summary>Its ropes pull it along.</summary>
    public bool isDynamic;

    public Transform connectPoint = null!;
    public ParticleSystem connectParticle = null!;

    /// <summary>What is seen of it.</summary>
    public Transform Look = null!;

    private Vector3 usualScale;

    /// <summary>The numbers of those to which a rope leads.</summary>
    public List<int> connectRopeList { get; } = [];

    public bool isConnect => connectRopeList.Count > 0;

    public void PlayConnectEffect() => connectParticle.Play();

    public void GameStart()
    {
        if (isDynamic)
            Get<Body3D>().Type = BodyType.Dynamic;
    }

    internal bool IsTiedTo(InteractableObject other) => connectRopeList.Contains(other.stakeID);

    /// <summary>It answers the finger.</summary>
    internal void Swell(bool on)
    {
        Tweens.Kill(Look);
        Look.ScaleTo(usualScale * (on ? Swollen : 1), 0.15f).Ease(Ease.OutBack);
    }

    protected override void OnCreate() => usualScale = Look.LocalScale;

    protected override void OnStart()
    {
        LevelGameController.Instance.Add(this);
        LevelGameController.Instance.startGameEvent += GameStart;
    }
}
