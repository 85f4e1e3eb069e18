using System.Numerics;
using Engine;
using RopeBoard;

namespace RopeTangleDollMiniGame;

/// <summary>An artist on a trapeze, with a rope in each hand. Once both are free, the trapeze swings high.</summary>
public sealed class Doll : Component
{
    private const float Period = 2.4f;
    private const float Sway = 3;
    private const float HighSwing = 25;
    private const float WaveTime = 1.6f;

    public Animation figure = null!;
    public Transform leftHand = null!;
    public Transform rightHand = null!;

    /// <summary>How far this one swings behind the other.</summary>
    public float Late;

    private int held;
    private float height = Sway;
    private float goal = Sway;
    private float time;
    private Routine? waving;

    /// <summary>Puts a rope into a hand.</summary>
    public void Hold(Rope rope, bool isLeft)
    {
        held++;
        rope.s_endLength = 1.21f;
        rope.nut.Follow(isLeft ? leftHand : rightHand);
        rope.isEnd += () => Free(isLeft);
    }

    public void LetGo() => held = 0;

    public void Smile()
    {
        if (waving != null)
            waving.Stop();
        figure.Play("free");
        goal = HighSwing;
    }

    public void Bad()
    {
        figure.Play("tangled");
        goal = Sway;
    }

    protected override void OnUpdate()
    {
        time += Time.Step;
        height += (goal - height) * (1 - MathF.Exp(-1.5f * Time.Step));
        Transform.LocalAngles = new Vector3(height * MathF.Sin((time + Late) / Period * MathF.Tau), 0, 0);
    }

    private void Free(bool isLeft)
    {
        if (--held <= 0)
            Smile();
        else
            waving = StartRoutine(Wave(isLeft ? "free-left" : "free-right"));
    }

    private IEnumerator<Wait> Wave(string clip)
    {
        figure.Play(clip);
        yield return Wait.Seconds(WaveTime);
        Bad();
    }
}
