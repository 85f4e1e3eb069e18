using System.Numerics;
using Engine;

namespace LevelRunner;

public enum JiGuans
{
    tiaoBan,
    paoQiang,
    HuaXing,
}

/// <summary>Carries the runner over a gap: a cannon shoots him, on a rope he glides.</summary>
public class JiGuan : Thing
{
    public JiGuans thisJiGuan;

    // The places on the way. A cannon shoots to the side on which it stands, a rope is taken on the side from which he comes.
    public List<Transform> pathTraLeft = [];
    public List<Transform> pathTraRight = [];

    public SoundSource? Sound;

    /// <summary>It has carried him; it does so once.</summary>
    public bool isTriggerPlayer { get; private set; }

    public override void Meet(PlayerMove player)
    {
        if (isTriggerPlayer)
            return;

        isTriggerPlayer = true;
        if (Sound != null)
            Sound.Play();
        Carry(player);
    }

    protected virtual void Carry(PlayerMove player)
    {
        var glides = thisJiGuan == JiGuans.HuaXing;
        var isRight = glides ? player.Transform.Position.X >= Transform.Position.X : Transform.LocalPosition.X > 0;
        var way = isRight ? pathTraRight : pathTraLeft;
        if (glides)
            way = way.FindAll(place => place.Position.Z > player.Z); // never back
        player.OnColliderJiGuan(thisJiGuan, way.ConvertAll(static place => place.Position));
    }
}

/// <summary>A springboard.</summary>
public sealed class TiaoBan : JiGuan
{
    private const float UsualForce = 8.2f;
    private const float FastForce = 6;
    private const float FastSpeed = 18;
    private const float Slow = 15;

    /// <summary>Upwards.</summary>
    public float force;

    /// <summary>Ahead, as long as he is in the air. A slow board is a fast, flat one.</summary>
    public float jumpSpeed;

    protected override void OnStart()
    {
        if (force == 0)
            force = UsualForce;
        if (jumpSpeed < Slow)
            (force, jumpSpeed) = (FastForce, FastSpeed);
    }

    protected override void Carry(PlayerMove player)
    {
        player.Jump(force, jumpSpeed);
        Transform.PunchScale(new Vector3(0, 0.6f, 0), 0.5f, 3, 0.5f);
    }
}
