using System.Numerics;
using Engine;
using RopeBoard;

namespace RopeTangleDollMiniGame;

/// <summary>The first row of the circus. It hops for every rope that comes free.</summary>
public sealed class Guests : Component
{
    private const float HopTime = 0.45f;

    public List<Animation> Row = [];
    public SoundClip CheerSound = null!;
    public SoundClip SighSound = null!;

    private RopeTangleGame game = null!;

    protected override void OnStart()
    {
        game = RopeTangleGame.instance;
        game.Began += Calm;
        game.Freed += Hop;
        game.Ended += End;
    }

    private void Calm()
    {
        foreach (var guest in Row)
            guest.Play("idle");
    }

    private void Hop(Rope rope)
    {
        for (var i = 0; i < Row.Count; i++)
            if (!Tweens.IsRunning(Row[i].Transform))
                Row[i].Transform.MoveLocalYTo(Row[i].Transform.LocalPosition.Y + 0.22f, HopTime / 2).Ease(Ease.OutQuad).Loops(4, Loop.BackAndForth).Delay(i % 3 * 0.08f);
    }

    private void End(bool won)
    {
        game.Play(won ? CheerSound : SighSound);
        foreach (var guest in Row)
            guest.Play(won ? "cheer" : "sad");
        if (won)
            foreach (var x in new[] { -1.4f, 0, 1.4f })
                GameController.instance.AddConfetti(new Vector3(x, 5.4f, 1));
    }
}
