using System.Numerics;
using Engine;

namespace LevelRunner;

/// <summary>The crowd before the castle, whose numbers rise from row to row. On some levels a boss stands behind it.</summary>
public sealed class EnemiesEndCon : Component
{
    private const int Count = 55;
    private const int CountWithBoss = 40;
    private const int Row = 5;
    private const float Beside = 1.35f;
    private const float Behind = 1.45f;
    private const float AfterGate = 10;
    private const float BeforeBoss = 3;
    private const float BossRadius = 1.55f; // with room for the hero before him

    public SceneObject Foe = null!;

    // Those who may be the boss.
    public Enemy YellowEnemy1 = null!;
    public Enemy RedEnemy2 = null!;
    public Enemy RedBigEnemy3 = null!;
    public Enemy Long = null!;

    // What stands along the last stretch: flags, or fires before a boss.
    public Transform paodaoNormal = null!;
    public Transform paodaoBoss = null!;

    /// <summary>Rises out of the road when all have fallen, up to the castle.</summary>
    public Transform normalGround = null!;

    /// <summary>The boss stands on it.</summary>
    public Transform bossGround = null!;

    private readonly List<Enemy> crowd = [];
    private Enemy last = null!;
    private bool isFirst = true;

    /// <summary>The place of the last one.</summary>
    public float End { get; private set; }

    /// <summary>The strongest, whose number is worth knowing before the gate.</summary>
    public Enemy Strongest { get; private set; } = null!;

    private static GameManagerLevelRunner Game => GameManagerLevelRunner.Instance;

    public void SetEndEnemies(float gate)
    {
        var (highest, lowest) = (Game.MaxLevelEnemy, Game.MinLevelEnemy);
        var disNumber = (highest - lowest) / 110;
        var count = Game.HasBoss ? CountWithBoss : Count;
        for (var k = 0; k < count; k++)
        {
            last = Scene.Create(Foe, Object).Get<Enemy>();
            var spread = Game.HasBoss && k >= 30 ? 2 * (k - 29) : 0; // the last ones come one by one
            var side = (k % Row - 2) * Beside + (k / Row % 2 * 0.3f);
            End = gate + AfterGate + (k / Row * Behind) + spread;
            last.Transform.LocalPosition = new Vector3(side, 0, End);
            last.Level = lowest + (StepsOf(k, Game.HasBoss) * disNumber);
            Game.Track.Add(last);
            crowd.Add(last);
        }

        Strongest = last;
        if (Game.HasBoss)
            ChooseBoss(highest);
        else
            last.Level = highest;
        var stretch = Game.HasBoss ? paodaoBoss : paodaoNormal;
        stretch.LocalPosition = new Vector3(0, 0, gate);
        stretch.Object.Active = true;
        normalGround.LocalPosition = normalGround.LocalPosition with { Z = End };
        Game.Screen.AddLabel(Strongest, 1.6f);
    }

    /// <summary>Whether the runner, as strong as he is now, would fail before the castle. Each man whom he beats there makes him stronger by 1.</summary>
    public bool IsTooStrong()
    {
        var level = Game.player.Level;
        foreach (var enemy in crowd)
            if (!enemy.isDeath && enemy.Level > level++)
                return true;
        return Strongest != last && Strongest.Level > level;
    }

    /// <summary>How many steps the k-th one is above the weakest.</summary>
    private static int StepsOf(int k, bool hasBoss) => (hasBoss, k) switch
    {
        (false, < 30) => k,
        (false, < 45) => (2 * k) - 29,
        (false, _) => (5 * k) - 161,
        (true, < 15) => k,
        (true, < 30) => (2 * k) - 14,
        (true, _) => (5 * k) - 101,
    };

    protected override void OnUpdate()
    {
        if (!isFirst || last == null || !last.isDeath)
            return;

        isFirst = false;
        if (Strongest != last) // a boss stands behind them
        {
            Game.player.CameraFinalAttackLen();
            return;
        }

        normalGround.Object.Active = true;
        normalGround.MoveYTo(0, 1);
        Game.player.SucceessNormalGround();
    }

    private void ChooseBoss(int level)
    {
        var (boss, size, color) = level switch
        {
            < 100 or > 9999 => (null, 1, null),
            <= 180 => (YellowEnemy1, 1, null),
            <= 299 => (YellowEnemy1, 1.5f, null),
            <= 499 => (RedEnemy2, 1.5f, null),
            500 => (RedBigEnemy3, 1.7f, null),
            <= 799 => (RedBigEnemy3, 2, null),
            <= 999 => (Long, 2, "#4dbf5b"),
            <= 1199 => (Long, 2, "#3b7cef"),
            <= 1499 => (Long, 2, "#8b64ee"),
            <= 1999 => (Long, 2, "#ff8a3c"),
            <= 2999 => (Long, 2, "#ea4260"),
            _ => ((Enemy?)Long, 1f, (string?)null),
        };
        if (boss == null)
            return;

        boss.Transform.LocalScale *= size;
        boss.Front = BossRadius * boss.Transform.LocalScale.X;
        End += BeforeBoss + boss.Front;
        boss.Object.Active = true;
        boss.Level = level;
        boss.Transform.LocalPosition = bossGround.LocalPosition = new Vector3(0, 0, End);
        bossGround.LocalScale = new Vector3(boss.Transform.LocalScale.X, 1, boss.Transform.LocalScale.Z);
        bossGround.Object.Active = true;
        if (color != null && Color.TryParse(color, out var paint))
            boss.Object.Add<Dyed>().Set("paint", paint);
        Strongest = boss;
        Game.Track.Add(boss);
    }
}
