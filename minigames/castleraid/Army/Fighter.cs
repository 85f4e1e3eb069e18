using System.Numerics;
using Engine;

namespace CastleRaid;

public enum EnumCharacterState
{
    eIdle,
    eWalk,
    eAttack,
    eDie,
}

/// <summary>What soldiers and enemies share: they run, fall in a fight, and leave a mark on the ground.</summary>
public abstract class Fighter(float speed) : Component
{
    /// <summary>How strongly soldiers are pulled up, and enemies down to them.</summary>
    protected const float Pull = 100;

    private const float FightBeforeFade = 0.3f;
    private const float FightBeforeMark = 0.25f;
    private const float FadeTime = 0.3f;

    /// <summary>The mark that stays where he falls.</summary>
    public SceneObject? bloodTemplate;

    /// <summary>In units a second.</summary>
    public float chaseSpeed = speed;

    private LayerSet grass;
    private SortingGroup group = null!;

    public GrassGameController Controller { get; set; } = null!;

    private Vector2 Place => new(Transform.Position.X, Transform.Position.Y);

    public float Speed => MathF.Max(MathF.Abs(rigid.Velocity.X), MathF.Abs(rigid.Velocity.Y));

    protected Body2D rigid { get; private set; } = null!;

    protected Animator animator { get; private set; } = null!;

    /// <summary>Who stands nearer to the player hides the others.</summary>
    internal static int OrderAt(float height) => 1000 - (int)MathF.Round(height);

    /// <summary>The level is over, and he is still there.</summary>
    internal void Celebrate() => animator.SetBool("IsWin", true);

    protected override void OnCreate()
    {
        rigid = Get<Body2D>();
        animator = Get<Animator>(In.Children);
        group = Get<SortingGroup>(In.Children);
        animator.Speed = Chance.Range(0.9f, 1.15f); // not all in step
        grass = LayerSet.Of(GrassGloabelSetting.OBSTACLE_LAYER);
        GrassObjectPool.Me.InitTemplatePool(bloodTemplate, 0);
    }

    protected override void OnUpdate() => group.SortingOrder = OrderAt(Transform.Position.Y);

    protected void ShowRun() => animator.SetBool("IsRun", Speed >= GrassGloabelSetting.CHARACTER_RUN_JUDGE);

    protected void Stop() => (rigid.Type, rigid.Velocity, rigid.GravityScale) = (BodyType.Kinematic, Vector2.Zero, 0);

    /// <summary>Whether no grass is between them.</summary>
    protected bool Sees(Vector3 place) => Physics2D.CastLine(Place, new Vector2(place.X, place.Y), grass, triggers: false) == null;

    protected void RunAt(Vector3 place)
    {
        var way = place - Transform.Position;
        var speed = MathF.Min(chaseSpeed, Physics2D.LargestMove / Time.FixedStep);
        rigid.Velocity = way == Vector3.Zero ? Vector2.Zero : new Vector2(way.X, way.Y) / way.Length() * speed;
    }

    /// <summary>He no longer takes part, fades away and leaves his mark.</summary>
    protected void Fall(bool inFight)
    {
        Stop();
        Get<CircleCollider2D>().Enabled = false;
        if (inFight)
            animator.SetBool("IsAttack", true);
        StartRoutine(FadeOut(inFight ? FightBeforeFade : 0));
        StartRoutine(LeaveMark(inFight ? FightBeforeMark : 0));
    }

    protected void Vanish()
    {
        foreach (var part in FindAll<SpriteRenderer>(In.Children))
            part.FadeTo(0, FadeTime);
        Object.Destroy(FadeTime);
    }

    private IEnumerator<Wait> FadeOut(float pause)
    {
        if (pause > 0)
            yield return Wait.Seconds(pause);
        animator.Speed = 0;
        Vanish();
    }

    private IEnumerator<Wait> LeaveMark(float pause)
    {
        if (pause > 0)
            yield return Wait.Seconds(pause);
        var mark = bloodTemplate != null ? GrassObjectPool.Me.GetObj(bloodTemplate.Name) : null;
        if (mark == null)
            yield break;

        mark.SetParent(Object.Parent);
        mark.Transform.Position = Transform.Position;
        mark.Get<SpriteRenderer>(In.Children).SortingOrder = group.SortingOrder;
        mark.Active = true;
    }
}
