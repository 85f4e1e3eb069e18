using System.Numerics;
using Engine;
using RopeBoard;

namespace RopeTangleMiniGame;

/// <summary>Looks out of a porthole, at one rope after another or at the plug that is lifted.</summary>
public sealed class Sailor : Component
{
    private const float LookTime = 1.6f;
    private const float BlinkEvery = 3.1f;
    private const float BlinkTime = 0.12f;
    private const float MoodTime = 1.6f;

    public Transform Head = null!;
    public MeshRenderer Face = null!;

    /// <summary>Shows the face that he makes, in place of his own.</summary>
    public MeshRenderer Look = null!;
    public Mesh Blink = null!;
    public Mesh Joy = null!;
    public Mesh Sad = null!;
    public Mesh Scared = null!;

    /// <summary>How far he is behind the others, so that they aren't in step.</summary>
    public float Late;

    private Mesh? mood;
    private Vector3 rest;
    private Vector3 angles;
    private Vector3 place;
    private Rope? watched;
    private Dyed? dye;
    private float moodUntil;

    protected override void OnStart()
    {
        var game = RopeTangleGame.instance;
        game.Began += Forget;
        game.Lifted += Watch;
        game.Freed += Cheer;
        game.Exploded += Blacken;
        game.Ended += End;
        (rest, place) = (Head.LocalAngles, Head.LocalPosition);
        angles = rest;
    }

    protected override void OnUpdate()
    {
        var now = Time.Now + Late;
        var isMoved = Time.Now < moodUntil;
        Look.Mesh = isMoved ? mood : now % BlinkEvery < BlinkTime ? Blink : null;
        Face.Enabled = Look.Mesh == null;

        var way = FindPoint(now) - Head.Position;
        var goal = rest + new Vector3(Math.Clamp((way.Y - 1) * 4, -4, 14), Math.Clamp(-way.X * 9, -32, 32), Math.Clamp(-way.X * 2.5f, -7, 7));
        angles = Vector3.Lerp(angles, goal, 1 - MathF.Exp(-6 * Time.Step));
        Head.LocalAngles = angles;
        var hop = isMoved && mood == Joy ? MathF.Abs(MathF.Sin(now * 9)) * 0.09f : 0;
        Head.LocalPosition = place + new Vector3(0, hop + (0.012f * MathF.Sin(now * 2.2f)), 0);
    }

    private Vector3 FindPoint(float now)
    {
        if (watched != null && watched.curRodState == RopeState.unplugged)
            return watched.ropePlugger.Transform.Position;

        var count = RopeManager.instance.ropes.Count;
        var turn = count > 0 ? (int)(now / LookTime) % count : 0;
        foreach (var rope in RopeManager.instance.ropes.Values)
            if (turn-- == 0)
                return rope.ropePlugger.Transform.Position;
        return Head.Position + Vector3.UnitY;
    }

    private void Forget()
    {
        (watched, mood, moodUntil) = (null, null, 0);
        if (dye != null)
            dye.Destroy();
    }

    private void Watch(Rope rope) => watched = rope;

    private void Cheer(Rope rope) => Feel(Joy, MoodTime);

    private void Blacken()
    {
        Feel(Scared, float.PositiveInfinity);
        dye = Soot.Blacken(Head.Object);
    }

    private void End(bool won) => Feel(won ? Joy : mood == Scared ? Scared : Sad, float.PositiveInfinity);

    private void Feel(Mesh feeling, float seconds) => (mood, moodUntil) = (feeling, Time.Now + seconds);
}
