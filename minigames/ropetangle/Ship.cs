using System.Numerics;
using Engine;
using RopeBoard;

namespace RopeTangleMiniGame;

/// <summary>Each rope that comes free lets the sail down a bit further. When it is full, the ship leaves.</summary>
public sealed class Ship : Component
{
    private const float SailHeight = 3.5f;
    private const float SailTime = 0.9f;

    public Transform Sail = null!;

    /// <summary>All that stays behind when the ship leaves.</summary>
    public Transform Shore = null!;
    public List<Transform> Waves = [];
    public SoundClip CheerSound = null!;
    public SoundClip SighSound = null!;

    private RopeTangleGame game = null!;
    private Vector3[] calm = [];
    private float time;
    private float speed = 1;
    private int freed;

    protected override void OnStart()
    {
        game = RopeTangleGame.instance;
        game.Began += Moor;
        game.Freed += OpenSail;
        game.Ended += Leave;
        calm = [.. Waves.Select(static wave => wave.LocalPosition)];
    }

    protected override void OnUpdate()
    {
        time += Time.Step * speed;
        for (var i = 0; i < Waves.Count; i++)
        {
            var turn = time * (i % 2 == 0 ? 1.1f : -0.9f);
            Waves[i].LocalPosition = calm[i] + new Vector3(0.5f * MathF.Sin(turn), 0.06f * MathF.Cos(turn * 1.7f), 0);
        }
    }

    private void Moor()
    {
        Tweens.Kill(Object);
        Tweens.Kill(Sail);
        Tweens.Kill(Shore);
        (freed, speed) = (0, 1);
        Sail.LocalScale = new Vector3(1, 0.02f, 1);
        Shore.LocalPosition = Shore.LocalPosition with { X = 0 };
    }

    private void OpenSail(Rope rope)
    {
        freed++;
        Sail.ScaleTo(new Vector3(1, SailHeight * freed / game.NumberOfRope, 1), SailTime).Ease(Ease.OutBack);
    }

    private void Leave(bool won)
    {
        game.Play(won ? CheerSound : SighSound);
        if (!won)
            return;

        Tweens.Number(1, 6, 0.8f, value => speed = value).For(this);
        Shore.MoveLocalXTo(Shore.LocalPosition.X - 1.2f, 3).Ease(Ease.InQuad);
    }
}
