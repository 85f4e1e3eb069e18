using System.Numerics;
using Engine;

namespace LevelRunner;

public sealed partial class PlayerMove
{
    private const int LostLevels = 10;
    private const float GuardTime = 2; // after a lost fight, who is stronger lets him pass
    private const float SwordReach = 13;
    private const float SwordTime = 0.3f; // from the pick-up to the blow
    private const float ThrownBack = 1.8f; // by who has killed him
    private const float Aside = 5.7f; // between the rim of the road and what stands there
    private const float AxeTime = 0.4f;
    private const float Afloat = -0.75f; // up to his neck in a river
    private const float SameSwing = 0.03f; // who is met so soon after another falls by the same swing
    private const float FinalAngle = 62;
    private const float LastPace = 14; // into the castle

    /// <summary>In both hands for a moment.</summary>
    public SceneObject BigSword = null!;

    /// <summary>Carries an axe until he throws it.</summary>
    public Transform bodyHandRight = null!;

    // His blades, which fall when he does.
    public SceneObject dao_left = null!;
    public SceneObject dao_right = null!;

    /// <summary>Where he hits somebody big.</summary>
    public SceneObject AttackBossDian = null!;

    /// <summary>His colour when he has burnt.</summary>
    public Color deathMat = Enemy.Pale;

    /// <summary>For a moment, when he loses levels.</summary>
    public Color LevelDownMat = Enemy.Pale;

    public SceneObject Splash = null!;

    private readonly List<Enemy> struck = [];
    private float guard;
    private float pace = 1;
    private bool isHeld; // thrown back by somebody stronger
    private bool isOver; // the show has begun
    private bool isBaiChuiDeath;
    private int n; // swings
    private float lastAttackTime = float.NegativeInfinity;
    private Item? feiFu;

    public enum DeathKind
    {
        FailDown,
        FireDeath,
        EndEnemyDeath,
    }

    /// <summary>His swings go to the left and to the right in turn.</summary>
    private bool IsLeft => n % 2 == 1;

    /// <summary>He has beaten somebody.</summary>
    public void Gain(int levels)
    {
        Level += levels;
        Game.Screen.ShowGain(levels);
    }

    /// <summary>A fight. Who isn't weaker wins.</summary>
    public void AttackPuanDuan(Enemy enemy)
    {
        if (state == PlayerState.SpecialAttack)
            return;

        var isBoss = enemy.enemies == Enemies.enemyBoss;
        if (Level < enemy.Level)
            Lose(enemy, isBoss);
        else if (isBoss)
            AttackBoss(enemy);
        else if (enemy.enemies == Enemies.enemy2)
            Whirl(enemy);
        else
            Swing(enemy);
    }

    public void OnTriggerItems(Items item, Item weapon)
    {
        state = PlayerState.SpecialAttack;
        AudioManager.Instance.Play(AudioManager.Instance.skillStart);
        if (item == Items.daJian)
            SwingBigSword();
        else
            TakeAxe(weapon);
    }

    public void OnTriggerXianJing(XianJings xianJing, Transform trap)
    {
        if (xianJing == XianJings.jianCi)
        {
            AudioManager.Instance.Play(AudioManager.Instance.jianCiXianJing);
            if (Level == 1)
                Death(DeathKind.FireDeath);
            else
                LoseLevels();
        }
        else if (xianJing == XianJings.pengHuoQi)
        {
            Death(DeathKind.FireDeath);
        }
        else if (!isBaiChuiDeath)
        {
            isBaiChuiDeath = true;
            Death(DeathKind.FireDeath);
            FlyFrom(trap);
        }
    }

    /// <summary>Through the gate and into the crowd.</summary>
    public void SuccessShow()
    {
        state = PlayerState.FinalAttackShow;
        Log.Info("执行jieshu");
        Transform.MoveLocalXTo(0, 0.3f).Ease(Ease.Linear);
        Views.cameraViewFinalAttackShow.Show();
        Game.Castle.CloseDoor();
    }

    /// <summary>The crowd has fallen: now the boss behind it is seen too.</summary>
    public void CameraFinalAttackLen()
    {
        var view = Views.cameraViewFinalAttackShow;
        Tweens.Number(view.FieldOfView, FinalAngle, 0.5f, angle => view.FieldOfView = angle).For(this);
    }

    /// <summary>All have fallen: he shows himself, and walks into the castle.</summary>
    public void SucceessNormalGround()
    {
        if (!Triumph())
            return;

        Tweens.CallLater(1.5f, () =>
        {
            ani.Play("charge");
            Figure.TurnLocalTo(Vector3.Zero, 0.3f);
            Transform.MoveZTo(Game.Castle.Transform.Position.Z + 3, LastPace).BySpeed().Ease(Ease.Linear).Delay(0.3f);
        }).For(this);
    }

    public void Death(DeathKind deathKind)
    {
        if (state == PlayerState.Death)
            return;

        Tweens.Kill(Transform);
        Straighten();
        state = PlayerState.Death;
        playerParentMove.speed = 0;
        playerParentMove.Enabled = false;
        var sounds = AudioManager.Instance;
        sounds.Play(deathKind == DeathKind.FailDown ? sounds.DeathFailDown : sounds.DeathNormal);
        if (deathKind == DeathKind.FailDown)
        {
            Scene.Create(Splash, Transform.Position with { Y = 0 }, Quaternion.Identity, Game.Object);
            Tweens.Kill(Figure);
            Figure.LocalAngles = new Vector3(0, 180, 0);
            ani.Play("sad");
            Transform.MoveYTo(Afloat, 0.5f).Ease(Ease.OutBack);
        }
        else
        {
            Views.ShowDeath();
            DropBlades();
            ani.Play("sad");
            if (deathKind == DeathKind.EndEnemyDeath)
                Transform.MoveZTo(Z - ThrownBack, 0.3f);
            Figure.TurnLocalTo(new Vector3(0, 180, 0), 0.4f);
            if (deathKind == DeathKind.FireDeath)
                ani.Object.Add<Dyed>().Set("paint", deathMat);
        }

        Game.Screen.HideLevel();
        Game.GameOverFail();
        Enabled = false;
    }

    private void Swing(Enemy enemy)
    {
        var isNew = Time.Now - lastAttackTime >= SameSwing;
        lastAttackTime = Time.Now;
        if (isNew)
        {
            n++;
            Straighten();
            Figure.PunchRotation(new Vector3(0, IsLeft ? 50 : -50, 0), 0.3f, 2, 0.4f);
        }

        enemy.Death(false, true, isNew && IsLeft);
    }

    /// <summary>Somebody big gets both blades.</summary>
    private void Whirl(Enemy enemy)
    {
        if (IsGround)
        {
            Straighten();
            Figure.SpinLocalTo(new Vector3(0, 360, 0), 0.35f).Relative().Ease(Ease.OutQuad);
        }

        Scene.Create(AttackBossDian, enemy.Transform.Position + new Vector3(0, 1.8f, 0), Quaternion.Identity, Game.Object).Destroy(1);
        enemy.Death(false, false, false);
    }

    private void Lose(Enemy enemy, bool isBoss)
    {
        if (isBoss)
        {
            Death(DeathKind.EndEnemyDeath);
            return;
        }

        if (guard > 0 && !enemy.isEndEnemies)
            return;

        guard = GuardTime;
        enemy.ani.Play("punch-right");
        if (enemy.isEndEnemies || Level == 1)
        {
            Death(DeathKind.EndEnemyDeath);
            return;
        }

        LoseLevels();
        isHeld = true;
        ani.Play("stagger");
        playerParentMove.Transform.MoveZTo(playerParentMove.Transform.Position.Z - 1, 0.3f).OnComplete(() =>
        {
            isHeld = false;
            if (state == PlayerState.Run)
                Run();
        });
    }

    /// <summary>A hammer throws him off the road. The one that swings towards him throws him back.</summary>
    private void FlyFrom(Transform hammer)
    {
        if (hammer.Object.Name.StartsWith("BaiChuiZhong"))
            Transform.MoveZTo(Z - 2, 0.5f);
        else
            Transform.MoveXTo(hammer.Get<XianJing>().Head!.Position.X < Transform.Position.X ? Aside : -Aside, 0.5f);
    }

    private void LoseLevels()
    {
        Level -= LostLevels;
        Game.Screen.ShowGain(-LostLevels);
        AudioManager.Instance.Play(AudioManager.Instance.Hurt);
        var look = ani.Object.Add<Dyed>();
        look.Set("paint", LevelDownMat);
        Tweens.CallLater(0.2f, () =>
        {
            look.Colors.Clear();
            look.Apply();
            look.Destroy();
        }).For(look);
    }

    private void SwingBigSword()
    {
        BigSword.Active = true;
        Straighten();
        Figure.SpinLocalTo(new Vector3(0, 360, 0), SwordTime * 1.5f).Relative().Ease(Ease.InOutSine);
        Tweens.CallLater(SwordTime, OnAttackDoingDaJian).For(this);
        Tweens.CallLater(SwordTime * 1.5f, OnAttackEndDaoJian).For(this);
    }

    private void OnAttackDoingDaJian()
    {
        AudioManager.Instance.Play(AudioManager.Instance.daJian);
        Game.Track.FindFoes(Z, Z + SwordReach, null, struck);
        foreach (var enemy in struck)
            enemy.Death(true, false, false);
    }

    private void OnAttackEndDaoJian()
    {
        BigSword.Active = false;
        EndSpecial();
    }

    /// <summary>He slows down to aim. Who still has one throws that first.</summary>
    private void TakeAxe(Item axe)
    {
        FeiFuThrow();
        feiFu = axe;
        pace = 0.5f;
        axe.Object.SetParent(bodyHandRight.Object);
        axe.Transform.LocalPosition = Vector3.Zero;
        ani.Play("throw");
        Views.cameraViewPaoQiang.Show();
        Tweens.CallLater(AxeTime, () =>
        {
            FeiFuThrow();
            EndSpecial();
        }).For(this);
    }

    private void FeiFuThrow()
    {
        if (feiFu != null)
            feiFu.Attack();
        (feiFu, pace) = (null, 1);
    }

    /// <summary>Whoever is in the air, or has jumped off meanwhile, goes on with his jump.</summary>
    private void EndSpecial()
    {
        if (state is not (PlayerState.SpecialAttack or PlayerState.Jump))
            return;

        Views.cameraViewStart.Show();
        if (IsGround)
            Run();
        else
            state = PlayerState.Jump;
    }

    private void AttackBoss(Enemy boss)
    {
        isOver = true;
        playerParentMove.speed = 0;
        ani.Play("jump");
        Game.Screen.HideLevel();
        Figure.SpinLocalTo(new Vector3(0, 720, 0), 0.6f).Relative();
        Tweens.CallLater(0.6f, () => AttackBossEnd(boss)).For(this);
    }

    private void AttackBossEnd(Enemy boss)
    {
        Transform.MoveZTo(boss.Transform.Position.Z, 0.4f);
        boss.Death(false, false, false);
        isOver = false;
        Triumph();
    }

    /// <returns>False if he has shown it before.</returns>
    private bool Triumph()
    {
        if (isOver)
            return false;

        isOver = true;
        playerParentMove.speed = 0;
        AudioManager.Instance.Play(AudioManager.Instance.sucess);
        Game.Screen.HideLevel();
        Game.Castle.cameraViewSuccess.Show();
        Tweens.Kill(Figure);
        Figure.TurnLocalTo(new Vector3(0, 180, 0), 0.5f);
        ani.Play("cheer");
        Game.Castle.Celebrate();
        Game.GameOverSuccess();
        return true;
    }

    /// <summary>Whatever he was doing, he looks ahead.</summary>
    private void Straighten()
    {
        Tweens.Kill(Figure);
        Figure.LocalRotation = Quaternion.Identity;
    }

    private void DropBlades()
    {
        foreach (var blade in (ReadOnlySpan<SceneObject>)[dao_left, dao_right])
        {
            blade.SetParent(Game.Object);
            blade.Transform.MoveYTo(0.1f, 0.4f).Ease(Ease.OutBounce);
            blade.Transform.TurnTo(new Vector3(90, Chance.Range(0f, 360f), 0), 0.4f);
        }
    }
}
