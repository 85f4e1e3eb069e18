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
    private const float LookTime = 0.25f;
    private const float DroopTime = 0.5f;
    private const float Droop = 26;

    public Animation figure = null!;
    public Transform leftHand = null!;
    public Transform rightHand = null!;

    public Transform head = null!;

    /// <summary>Shows the face that the figure makes.</summary>
    public MeshRenderer look = null!;

    /// <summary>Shut eyes.</summary>
    public Mesh blink = null!;

    /// <summary>The face after a bang.</summary>
    public Mesh scared = null!;

    /// <summary>How far this one swings behind the other.</summary>
    public float Late;

    private int held;
    private float height = Sway;
    private float goal = Sway;
    private float time;
    private Routine? waving;
    private Rope? watched;
    private float attention;
    private float eyesShutUntil;
    private bool isSooty;
    private bool hasLost;
    private float droop;

    /// <summary>Looks after a plug as long as that is lifted.</summary>
    public void Watch(Rope rope) => watched = rope;

    /// <summary>A bomb has but one move left.</summary>
    public void ShutEyes() => eyesShutUntil = Time.Now + WaveTime;

    /// <summary>A bomb has gone off.</summary>
    public void Blacken()
    {
        isSooty = true;
        Soot.Blacken(head.Object);
    }

    /// <summary>Hangs the head, if there is still a rope in a hand.</summary>
    public void Lose() => hasLost = held > 0;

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

    /// <summary>On top of what the clip does.</summary>
    protected override void OnLateUpdate()
    {
        if (isSooty)
            look.Mesh = scared;
        else if (Time.Now < eyesShutUntil)
            look.Mesh = blink;

        if (hasLost)
        {
            droop = MathF.Min(droop + (Time.Step / DroopTime), 1);
            head.LocalRotation *= Euler.ToRotation(new Vector3(Droop * droop, 0, 0));
        }

        var isWatching = watched != null && watched.curRodState == RopeState.unplugged;
        attention = Math.Clamp(attention + (isWatching ? Time.Step : -Time.Step) / LookTime, 0, 1);
        if (watched == null || attention == 0)
            return;

        var way = watched.ropePlugger.Transform.Position - head.Position;
        head.LocalRotation *= Euler.ToRotation(new Vector3(14, Math.Clamp(-way.X * 14, -40, 40), 0) * attention);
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
