using System.Numerics;
using Engine;
using RopeBoard;

namespace RopeTangleDollMiniGame;

/// <summary>One or two artists who hold the ropes.</summary>
public sealed class DollHanger : Hanger
{
    private const float Apart = 1.5f; // from the middle to either of two
    private const float Hand = 0.38f;

    private static readonly float[][] places = [[0], [-Hand, Hand], [-Apart, -Hand, Hand], [-Apart - Hand, Hand - Apart, Apart - Hand, Apart + Hand]];

    public Doll man = null!;
    public Doll woman = null!;

    /// <summary>Carries the nut of a rope that nobody holds.</summary>
    public SceneObject bar = null!;

    private RopeTangleGame game = null!;

    public override Vector3 PlaceOf(int rope, int count) => new(places[count - 1][rope], 0, 2.11f);

    /// <summary>The man takes two ropes, the woman the next two. A third one, and a single one, hangs from its nut.</summary>
    public override void HoldRopes(List<Rope> ropes)
    {
        Show(man, ropes.Count > 1, ropes.Count > 3 ? -Apart : 0);
        Show(woman, ropes.Count > 3, Apart);
        bar.Active = ropes.Count % 2 == 1;
        bar.Transform.LocalPosition = bar.Transform.LocalPosition with { X = ropes.Count == 3 ? -Apart : 0 };
        if (ropes.Count < 2)
            return;

        var first = ropes.Count % 2;
        for (var i = first; i < ropes.Count; i++)
            (i - first < 2 ? man : woman).Hold(ropes[i], isLeft: (i - first) % 2 == 1);
    }

    protected override void OnStart()
    {
        game = RopeTangleGame.instance;
        game.Lifted += Watch;
        game.Moved += Fear;
        game.Exploded += Blacken;
        game.Ended += End;
    }

    protected override void OnDestroy()
    {
        if (game == null)
            return;

        game.Lifted -= Watch;
        game.Moved -= Fear;
        game.Exploded -= Blacken;
        game.Ended -= End;
    }

    private void Watch(Rope rope)
    {
        man.Watch(rope);
        woman.Watch(rope);
    }

    private void Fear(Rope rope)
    {
        if (rope.ExplosionCountdownCurrent is not (0 or 1))
            return;

        man.ShutEyes();
        woman.ShutEyes();
    }

    private void Blacken()
    {
        man.Blacken();
        woman.Blacken();
    }

    private void End(bool won)
    {
        if (won)
            return;

        man.Lose();
        woman.Lose();
    }

    private static void Show(Doll doll, bool isThere, float x)
    {
        doll.LetGo();
        doll.Object.Active = isThere;
        doll.Transform.LocalPosition = doll.Transform.LocalPosition with { X = x };
    }
}
