using Engine;

namespace DrawProtect;

/// <summary>Stands by whoever is guarded, and judges: who is touched while the monsters run has lost.</summary>
public sealed class GameDetermine : Component
{
    /// <summary>Who may be guarded, by the number of the level's kind; the last one stands for all above. Only one is there.</summary>
    public List<SceneObject> Guarded = [];

    /// <summary>Points at whoever is guarded until the player draws.</summary>
    public SceneObject? Hint;

    /// <summary>What is seen of the loss.</summary>
    public SceneObject? LostEffect;

    /// <summary>What the monsters have eaten then.</summary>
    public SceneObject? Eaten;

    /// <summary>Of the one who is guarded: knows "Win" and "Lose".</summary>
    public static Animator? playerAnim { get => Round.Now.Judged; private set => Round.Now.Judged = value; }

    private List<Animator> all = [];
    private bool isScared;

    public void Playerlct() => Transform.Position = GetPath.wayPoint[^1].Position;

    internal void Lose(Animator touched)
    {
        touched.SetBool("Lose", true);
        if (LostEffect != null)
            LostEffect.Active = true;
        if (Eaten != null)
            Eaten.Active = false;
        ProtectLevel.Ins.GameFail();
    }

    protected override void OnStart()
    {
        var kind = Math.Min(ProtectLevel.Ins.Row.newlevel, Guarded.Count - 1);
        for (var i = 0; i < Guarded.Count; i++)
            Guarded[i].Active = i == kind;
        all = FindAll<Animator>(In.Children);
        playerAnim = all[0];
    }

    protected override void OnUpdate()
    {
        if (MonsterMove.canMove && !isScared)
        {
            isScared = true;
            foreach (var somebody in all)
                somebody.SetBool("Scared", true);
        }

        if (CountDown.CountOver && !ProtectLevel.back)
        {
            foreach (var somebody in all)
                somebody.SetBool("Win", true);
            ProtectLevel.Ins.GameSuccess();
        }

        if (Hint != null && DrawLines.isdown)
            Hint.Active = false;
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (MonsterMove.canMove && !ProtectLevel.back)
            Lose(playerAnim!);
    }
}

/// <summary>One of a couple.</summary>
public sealed class Couplayer : Component
{
    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (MonsterMove.canMove && !ProtectLevel.back)
            Get<GameDetermine>(In.Parents).Lose(Get<Animator>(In.Children));
    }
}
