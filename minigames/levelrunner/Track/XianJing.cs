using System.Numerics;
using Engine;

namespace LevelRunner;

public enum XianJings
{
    jianCi,
    pengHuoQi,
    baiChui,
}

/// <summary>A trap: spikes, a flame that comes and goes, or a hammer that swings.</summary>
public sealed class XianJing : Thing
{
    private const float FlameTime = 1.5f; // it burns and rests as long
    private const float SwingTime = 5;

    public XianJings thisXianJing;

    // The two flames.
    public ParticleSystem? huo1;
    public ParticleSystem? huo2;

    /// <summary>Hangs from above and carries the head.</summary>
    public Transform? Hammer;

    public Transform? Head;

    private float timer;
    private float startAngle;

    public bool isFireDoing { get; private set; } = true;

    public override void Meet(PlayerMove player)
    {
        if (thisXianJing == XianJings.pengHuoQi && !isFireDoing)
            return;
        if (thisXianJing == XianJings.baiChui && MathF.Abs(Head!.Position.X - player.Transform.Position.X) > 1.2f)
            return;

        Log.Info("碰到陷阱");
        player.OnTriggerXianJing(thisXianJing, Transform);
    }

    protected override void OnStart()
    {
        if (Hammer != null)
            startAngle = Hammer.LocalAngles.Z is > 180 and var angle ? angle - 360 : Hammer.LocalAngles.Z;
    }

    protected override void OnUpdate()
    {
        timer += Time.Step;
        if (Hammer != null)
            Hammer.LocalRotation = Euler.ToRotation(new Vector3(0, 0, startAngle * MathF.Cos(timer * MathF.PI / SwingTime)));
        else if (thisXianJing == XianJings.pengHuoQi)
            Burn(timer % (2 * FlameTime) < FlameTime);
    }

    private void Burn(bool burns)
    {
        if (burns == isFireDoing && timer > Time.Step)
            return;

        isFireDoing = burns;
        huo1!.Emits = huo2!.Emits = burns;
    }
}
