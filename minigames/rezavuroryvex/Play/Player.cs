using System.Numerics;
using BraskG;
using Engine;

namespace RezaVuRorYVEX;

/// <summary>How the man was hurt.</summary>
public enum DeathType
{
    /// <summary>By rain, or by the line itself.</summary>
    Cry,

    /// <summary>Thrown over, and down through the stage.</summary>
    Fall,
    Bomb,
}

/// <summary>The little actor. His animator knows "deathType", "idle" and "success".</summary>
public sealed class Player : BraskNode<BraskGame>
{
    private const float Blink = 0.3f;
    private const float Depth = 1.3f; // at which he is gone
    private const float Waist = 0.35f;
    private const float Rise = 0.3f;
    private const float HoleBefore = 1.2f; // before all that lies on the stage

    /// <summary>In which he smoulders after a bang.</summary>
    public List<Color> boomMats = [];

    /// <summary>Through which he looks after a fall.</summary>
    public SceneObject Hole = null!;

    private Animator animator = null!;
    private Collider2D body = null!;
    private DeathType deathType;

    public bool IsDead { get; private set; }

    /// <summary>Whether something can still happen to him.</summary>
    public bool IsInDanger => !IsDead && BraskGame.GetMgr<SaveAllMgr>()!.IsShowing;

    /// <summary>If that is him, something from above has hit him.</summary>
    public static void Sadden(Contact2D contact)
    {
        var player = contact.Other.Object.Find<Player>();
        if (player == null || !player.IsInDanger)
            return;

        BraskGame.GetMgr<AudioMgr>()!.PlaySound(AudioType.Pound);
        BraskGame.GetMgr<EffectMgr>()!.ShowHitEffect(new Vector3(contact.Points[0].Position, 0));
        player.Death(DeathType.Cry);
    }

    public void Death(DeathType type)
    {
        deathType = type;
        body.IsTrigger = type == DeathType.Fall;
        StartRoutine(BraskGame.GetMgr<SaveAllMgr>()!.FailGame());
    }

    public void FailGame()
    {
        IsDead = true;
        if (deathType == DeathType.Bomb && boomMats.Count > 0)
            StartRoutine(Smoulder());
        if (deathType == DeathType.Fall)
            StartRoutine(LookOut());
        animator.SetInt("deathType", (int)deathType);
    }

    public void SuccessGame() => animator.SetTrigger("success");

    protected override void OnCreate()
    {
        Object.Layer = LayerUtily.PlayerLayer;
        (animator, body) = (Get<Animator>(In.Children), Get<Collider2D>());
    }

    /// <summary>Comes up through the boards again, as far as his chest, and is sorry.</summary>
    private IEnumerator<Wait> LookOut()
    {
        yield return Wait.Until(() => Transform.Position.Y < -Depth);
        Get<Body2D>().Simulated = false;
        Transform.Position = new Vector3(Transform.Position.X, 0, -HoleBefore);
        Hole.Active = true;
        animator.SetInt("deathType", (int)DeathType.Cry);
        var figure = animator.Transform;
        figure.LocalPosition = new Vector3(0, -Depth, 0);
        figure.MoveLocalTo(new Vector3(0, -Waist, 0), Rise).Ease(Ease.OutBack);
    }

    private IEnumerator<Wait> Smoulder()
    {
        var dye = animator.Object.Add<Dyed>();
        for (var i = 1; ; i++)
        {
            foreach (var part in (string[])["paint", "skin", "shoe"])
                dye.Colors[part] = boomMats[i % boomMats.Count];
            dye.Apply();
            yield return Wait.Seconds(Blink);
        }
    }
}
