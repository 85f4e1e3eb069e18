using System.Numerics;
using Engine;

namespace LevelRunner;

public enum Enemies
{
    enemy1,
    enemy2,
    enemyBoss,
}

/// <summary>A foe with his number. Who beats him gets it, and he flies off.</summary>
public sealed class Enemy : Thing
{
    private const float FlightTime = 0.5f;
    private const float FlightHeight = 10;
    private const float Near = 9; // from here on he shows that he has seen the runner

    private const float Far = 55; // too far to see him move

    private const float Lane = 2.8f; // from the middle of the road to those at its sides

    public static readonly Color Pale = new(1, 0.588f, 0.64f, 1);

    public Enemies enemies;

    /// <summary>Of the crowd before the castle: no matter how strong he is, he is worth 1.</summary>
    public bool isEndEnemies;

    public Animation ani = null!;
    public SceneObject particleDeath = null!;

    /// <summary>His colour when he is beaten.</summary>
    public Color deathMat = Pale;

    /// <summary>What he does while he waits, any of it.</summary>
    public List<string> Waits = ["idle", "wave", "dance"];

    public string Alarmed = "guard";

    private bool hasSeen;

    public int Level { get; set; } = 1;

    public bool isDeath { get; private set; }

    public override void SetValue(int value) => Level = value;

    /// <summary>The swords reach whom they can beat, also from the edge of the road; into a stronger one he must run.</summary>
    public override bool IsNear(PlayerMove player) => base.IsNear(player)
        || (Level <= player.Level && MathF.Abs(Transform.Position.X - Math.Clamp(player.Transform.Position.X, -Lane, Lane)) < Lane / 2);

    public override void Meet(PlayerMove player) => player.AttackPuanDuan(this);

    /// <param name="isDaJian">By the big sword.</param>
    /// <param name="isOnGround">He flies to a side, else anywhere.</param>
    public void Death(bool isDaJian, bool isOnGround, bool isLeft)
    {
        if (isDeath)
            return;

        isDeath = true;
        var player = Game.player;
        player.ChangeCameraStart(1);
        player.Gain(isEndEnemies ? 1 : Level);
        Object.Add<Dyed>().Set("paint", deathMat);
        Fly(isDaJian, enemies switch
        {
            Enemies.enemy1 when isOnGround && !isDaJian => isLeft ? Chance.Range(2f, 4f) : Chance.Range(-4f, -2f),
            Enemies.enemy1 => Chance.Range(-2f, 2f),
            _ => player.Transform.Position.X > Transform.Position.X ? Chance.Range(-5f, -2f) : Chance.Range(2f, 5f),
        });
        Enabled = false;
    }

    protected override void OnStart()
    {
        if (Waits.Count > 0)
            ani.Play(Waits[Chance.Range(0, Waits.Count)]);
        ani.Speed = Chance.Range(0.8f, 1.2f);
        ani.Time = Chance.Value;
    }

    protected override void OnUpdate()
    {
        var distance = Transform.Position.Z - Game.player.Z;
        ani.Enabled = distance < Far;
        if (hasSeen || distance > Near || Alarmed == "")
            return;

        hasSeen = true;
        ani.Play(Alarmed);
    }

    private void Fly(bool isDaJian, float side)
    {
        if (enemies == Enemies.enemy1)
            AudioManager.Instance.PlayHit();
        else
            AudioManager.Instance.Play(enemies == Enemies.enemy2 ? AudioManager.Instance.hitBoss : AudioManager.Instance.DeathNormal);
        Scene.Create(particleDeath, Transform.Position + new Vector3(0, 1.5f, 0), Quaternion.Identity, Game.Object).Destroy(1);

        var isBoss = enemies == Enemies.enemyBoss;
        var time = isBoss ? 2 * FlightTime : FlightTime;
        var way = isEndEnemies && !isBoss
            ? new Vector3(2.5f * side, FlightHeight / 2, 0) // beside the camera, which looks from above there
            : new Vector3(isBoss ? 0 : side, FlightHeight, isDaJian || isBoss ? FlightHeight : 0);
        Transform.MoveTo(Transform.Position + way, time).OnComplete(() => Object.Destroy());
        Transform.SpinLocalTo(new Vector3(-360, 0, 40 * side), time).Relative();
    }
}
