using Engine;
using Vesk.MiniGameBase;

namespace RocketAim;

/// <summary>Counts shells and foes, and judges.</summary>
public sealed class RocketAimLevel : OneInLevel<RocketAimLevel>
{
    private const double WinDelay = 2000;
    private const double Look = 200; // milliseconds from one look whether something still falls to the next
    private const double Longest = 4000; // a ball may roll for ever
    private const float Still = 0.05f; // what begins to tip over is hardly faster
    private const int LevelsInCoat = 10;
    private static readonly Color spent = new(0.1f, 0.13f, 0.28f, 0.4f);

    public TimerSvc tiemSvc = null!;
    public Player player = null!;
    public SceneObject enemyRoot = null!;

    /// <summary>The parent of all that falls down once it has been hit.</summary>
    public SceneObject ItemRoot = null!;

    /// <summary>The parent of shells, explosions and those who have fallen.</summary>
    public SceneObject explosionRoot = null!;

    /// <summary>By <see cref="LevelClip"/>.</summary>
    public List<SoundClip> audioClips = [];

    /// <summary>The foes' coats: the first for ten levels, then the next. The last one stays.</summary>
    public List<Material> enemyMats = [];

    /// <summary>A picture for each shell.</summary>
    public List<Image> bullets = [];

    private readonly Cooldown[] cooldowns = [.. Enum.GetValues<LevelClip>().Select(static _ => new Cooldown())];
    private SoundSource audioSource = null!;
    private bool isWin;
    private bool isFail;

    /// <summary>Whether the player may still shoot.</summary>
    public bool CanCon => BulletNum > 0 && EnemyNum > 0 && !isFail;

    /// <summary>The shells that are left.</summary>
    public int BulletNum
    {
        get;
        set
        {
            field = value;
            for (var i = 0; i < bullets.Count; i++)
                bullets[i].Color = i < bullets.Count - value ? spent : Color.White;
        }
    }

    public int EnemyNum
    {
        get;
        set
        {
            field = value;
            if (value <= 0)
                JudgeWin();
        }
    }

    /// <summary>A tower that falls down is heard, but not once for each of its stones.</summary>
    public void PlayAudio(LevelClip clip)
    {
        if (cooldowns[(int)clip].TryStart(0.08f))
            audioSource.PlayOneShot(audioClips[(int)clip]);
    }

    /// <summary>Whatever was only held in place until the first hit may fall now.</summary>
    public void ClearFreeze()
    {
        foreach (var item in ItemRoot.Children)
            item.Get<Body2D>().Type = BodyType.Dynamic;
    }

    /// <summary>Gives a foe, standing or fallen, the coat of this level.</summary>
    public void SetEnemyMaterials(SceneObject enemy)
    {
        var coat = enemyMats[Math.Min((RocketAimEnter.Instance.levelId - 1) / LevelsInCoat, enemyMats.Count - 1)];
        foreach (var part in enemy.FindChild("Figure")!.FindAll<SpriteRenderer>(In.Children))
            part.Material = coat;
    }

    public void SetObjDely(double ms, SceneObject go) => tiemSvc.AddTimerTask(_ => go.Active = false, ms);

    /// <summary>He dances, unless the tower still hits him.</summary>
    public void JudgeWin()
    {
        if (player.isDie || EnemyNum > 0 || isFail)
            return;

        player.WinAni();
        PlayAudio(LevelClip.Cheer);
        tiemSvc.AddTimerTask(_ => Win(), WinDelay);
    }

    /// <summary>After the last shell, what it has set off may still bring the last foe down: nobody has lost while something falls.</summary>
    public void JudgeFail(double ms) => tiemSvc.AddTimerTask(_ => FailAtRest(Longest), ms);

    public void Fail()
    {
        if (EnemyNum > 0)
            Lose();
    }

    /// <summary>The player is dead, whoever else is.</summary>
    internal void Lose()
    {
        if (isFail || isWin)
            return;

        isFail = true;
        PlayAudio(LevelClip.Sigh);
        player.LoseAni();
        foreach (var enemy in enemyRoot.Children)
            enemy.Get<Enemy>().Gloat();
        RocketAimEnter.Instance.Fail();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        audioSource = Get<SoundSource>();
        EnemyNum = enemyRoot.Children.Count;
        BulletNum = bullets.Count;
        foreach (var enemy in enemyRoot.Children)
            SetEnemyMaterials(enemy);
        foreach (var item in ItemRoot.Children)
            item.Get<Body2D>().Type = BodyType.Kinematic;
    }

    private void FailAtRest(double patience)
    {
        if (patience > 0 && FindAll<Body2D>(In.AllChildren).Exists(static body => body.Velocity.Length() > Still))
            tiemSvc.AddTimerTask(_ => FailAtRest(patience - Look), Look);
        else
            Fail();
    }

    private void Win()
    {
        if (player.isDie || isFail || isWin)
            return;

        isWin = true;
        RocketAimEnter.Instance.Success();
    }
}

public enum LevelClip
{
    Cheer,
    Death,
    Wood,
    Sigh,
    Thing,
    Stone,
    Pull,
}
