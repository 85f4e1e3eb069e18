using Engine;

namespace RopeBoard;

/// <summary>Reels a rope up.</summary>
public sealed class RopeLengthController : Component
{
    /// <summary>Units a second.</summary>
    public float speed = 4;

    private ParticleRope rope = null!;
    private float originLength;
    private float goal = float.PositiveInfinity;

    public void ShortenRope(float length)
    {
        Log.Info("ShortenRope");
        var game = RopeTangleGame.instance;
        game.Play(game.sound_chainfinish);
        goal = length;
    }

    public void ResetLength()
    {
        goal = float.PositiveInfinity;
        rope.Length = originLength;
        rope.Lay();
    }

    protected override void OnStart()
    {
        rope = Get<ParticleRope>();
        originLength = rope.Length;
    }

    /// <summary>In steps of the physics, so that it reels alike at any frame rate.</summary>
    protected override void OnFixedUpdate()
    {
        if (rope.Length > goal)
            rope.Length = MathF.Max(goal, rope.Length - (speed * Time.Step));
    }
}
