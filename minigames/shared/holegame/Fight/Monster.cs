using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace HoleGame;

/// <summary>
/// The boss, who comes when the time is up, and whom everything hits that the hole has swallowed. His life decides the level.
/// The first child is what is seen of him.
/// </summary>
public sealed class Monster : HolePart
{
    private const float WalkTime = 10;
    private const float Speed = 0.1f;
    private const float Haste = 4; // when nobody can stop him, nobody has to wait for him either
    private const float HurtPause = 1;
    private const float StepTime = 0.8f; // as in his walk
    private const int StepsToHint = 3;
    private const float MostBend = 0.14f; // of his height
    private const float Recovery = 10;
    private const int Heavy = 50; // points of what makes the ground shake

    /// <summary>Where he comes from, seen from his place.</summary>
    public Vector3 ComesFrom = new(0, 1, 0);

    public float ArrivalTime = 1;

    /// <summary>Where things hit him, seen from his feet.</summary>
    public Vector3 Aim = new(0, 1.2f, 0);

    /// <summary>How long he looks at somebody who has nothing to throw.</summary>
    public float Patience = 3;

    public Image _MonsterLife = null!;

    /// <summary>The part of his life for which the hole has swallowed too little.</summary>
    public Image Rest = null!;

    /// <summary>His life in points, the same that things are worth.</summary>
    public Text Points = null!;

    /// <summary>What shows his life.</summary>
    public SceneObject Life = null!;

    /// <summary>Those who watch the fight.</summary>
    public Crowd Crowd = null!;

    /// <summary>His colours, one for each kind of map.</summary>
    public Color[] monsterSkinList = [];

    /// <summary>His own sounds, if he has any: when he falls, when the player does, when he strikes, and when he comes.</summary>
    public SoundClip[] musicList = [];

    private readonly Cooldown hurts = new();
    private Transform model = null!;
    private Animator? _Bossanim;
    private float fMaxlife;
    private float fCurrentlife;
    private float seenLife; // follows it
    private float ftime;
    private float size;
    private float bend; // under what hits him
    private bool bossdead;
    private bool bnoweapon;
    private bool bfinish;

    /// <summary>Whether he can be hit.</summary>
    public bool batk { get; private set; }

    /// <summary>Whether he comes nearer.</summary>
    public bool bossmove { get; set; }

    /// <summary>How many kinds of things are left to throw.</summary>
    public int nweaponcount { get; set; }

    /// <summary>Where to aim.</summary>
    internal Vector3 Target => model.PointToWorld(Aim);

    public void CanAttack() => batk = true;

    /// <summary>He arrives in front of the hole.</summary>
    public void StageChange()
    {
        var hole = Manager.playerMove.Transform.LocalPosition;
        var place = model.LocalPosition + new Vector3(hole.X, 0, hole.Z);
        model.LocalPosition = place + ComesFrom;
        model.Object.Active = true;
        _Bossanim = model.Get<Animator>();
        if (monsterSkinList.Length > 0)
            model.Get<Dyed>().Set("paint", monsterSkinList[LevelData.GetData().nMapType % monsterSkinList.Length]);
        if (ComesFrom.X != 0)
            model.MoveLocalXTo(place.X, 0.25f).Ease(Ease.InCubic).OnComplete(() => PlayOwn(3));
        model.MoveLocalYTo(place.Y, ArrivalTime).Ease(Ease.InCubic).OnComplete(Land);
    }

    /// <summary>The player sees from the start how the fight will end.</summary>
    /// <param name="points">All that can be thrown at him.</param>
    internal void Weigh(float points)
    {
        Rest.Fill(MathF.Max(0, fMaxlife - points) / fMaxlife);
        ShowLife(fMaxlife);
    }

    /// <summary>So many things hit him.</summary>
    /// <param name="value">The points of each.</param>
    public void MonsterLifeBar(int value, int nmult)
    {
        fCurrentlife = MathF.Max(0, fCurrentlife - (value * nmult));
        if (hurts.TryStart(HurtPause))
            Tweens.CallLater(1.25f, BossBtn).For(this);
        if (bossdead)
            return; // his bar is running out

        var left = fCurrentlife;
        Tweens.CallLater(0.5f, () => LowerLife(left)).For(this);
        if (fCurrentlife > 0)
            return;

        bossdead = true;
        Tweens.CallLater(1, OnGameDetermind).For(this);
    }

    /// <summary>A thing arrives, and presses him down: the heavier, the more.</summary>
    internal void Bend(int points)
    {
        bend = MathF.Min(MostBend, bend + 0.02f + (0.0005f * points));
        if (points >= Heavy)
            Camera.Main!.Shake(0.006f, 0.2f);
    }

    public void NoWeaponGo() => bossmove |= !bfinish;

    /// <summary>He flinches.</summary>
    public void BossBtn()
    {
        _Bossanim!.SetBool("Hurt", true);
        Tweens.CallLater(0.3f, BossCtn).For(this);
    }

    public void BossCtn() => _Bossanim!.SetBool("Hurt", false);

    /// <summary>He falls, or strikes; then the level is over.</summary>
    public void OnGameDetermind()
    {
        if (bfinish)
            return;

        (bfinish, bossmove) = (true, false);
        Manager.canvasmanager.HideWeapon();
        _Bossanim!.SetBool(bossdead ? "Dead" : "Attack", true);
        if (bossdead)
        {
            model.MoveLocalYTo(0.01f, 0.15f);
        }
        else
        {
            PlayOwn(2);
            Tweens.CallLater(0.5f, CameraDown).For(this);
        }

        SoundManager.Ins.PlaySoundByType((int)(bossdead ? SoundType.Win : SoundType.Lose));
        Crowd.React(bossdead);
        Tweens.CallLater(1, TellResult).For(this);
    }

    public void CameraDown() => Manager.cameraChange.ChangeCameraFailed();

    protected override void OnCreate()
    {
        Manager.monster = this;
        model = Object.Children[0].Transform;
        size = model.LocalScale.X;
        var row = LevelData.GetData();
        fMaxlife = fCurrentlife = row.nBossLife;
        nweaponcount = row.nWeaponCount;
        Log.Info($"关卡武器数量： {nweaponcount}");
    }

    protected override void OnUpdate()
    {
        bend *= MathF.Exp(-Recovery * Time.Step);
        model.LocalScale = new Vector3(1 + (bend / 2), 1 - bend, 1 + (bend / 2)) * size;
        if (bfinish || bossdead)
            return;

        if (!bnoweapon && nweaponcount < 1)
        {
            bnoweapon = true;
            if (!bossmove)
                Tweens.CallLater(Patience, NoWeaponGo).For(this);
            StartRoutine(Threaten());
        }

        if (bossmove && ftime < WalkTime)
            Walk();
    }

    /// <summary>The bar follows each throw, however fast they come.</summary>
    private void LowerLife(float left)
    {
        Tweens.Kill(_MonsterLife);
        Tweens.Number(seenLife, left, 0.5f, ShowLife).Ease(Ease.Linear).Id(_MonsterLife);
    }

    private void ShowLife(float life)
    {
        seenLife = life;
        _MonsterLife.Fill(life / fMaxlife);
        Points.Content = MathF.Ceiling(life).ToString(CultureInfo.InvariantCulture);
    }

    private void Walk()
    {
        _Bossanim!.SetBool("Move", true);
        var step = Time.Step * (bnoweapon ? Haste : 1);
        ftime += step;
        model.LocalPosition += model.Forward * Speed * step;
        if (ftime < WalkTime)
            return;

        foreach (var button in Manager.canvasmanager.Buttons)
            button.AllOut();
        if (!bossdead)
            Tweens.CallLater(1, OnGameDetermind).For(this);
    }

    /// <summary>Nobody has anything left to throw: all run, the ground shakes under his steps, and the player may begin again.</summary>
    private IEnumerator<Wait> Threaten()
    {
        yield return Wait.Until(() => batk);
        yield return Wait.Seconds(Throweapon.FlightTime);

        Manager.canvasmanager.TellOfLoss();
        Crowd.Panic();
        SoundManager.Ins.PlaySoundByType((int)SoundType.Lose);
        for (var step = 0; !bfinish; step++)
        {
            if (step % StepsToHint == 0)
                GameHeader.SwellAgain();
            if (bossmove)
            {
                Camera.Main!.Shake(0.002f + (0.006f * ftime / WalkTime));
                SoundManager.Ins.PlaySoundByLevelUp((int)SoundType.colbomb);
            }

            yield return Wait.Seconds(StepTime);
        }
    }

    private void TellResult()
    {
        PlayOwn(bossdead ? 0 : 1);
        if (bossdead)
            Manager.levelEnter.GameSuccess();
        else
            Manager.levelEnter.GameFail();
    }

    private void PlayOwn(int sound)
    {
        if (sound < musicList.Length)
            Get<SoundSource>().PlayOneShot(musicList[sound]);
    }

    private void Land()
    {
        Life.Active = true;
        Camera.Main!.Shake(0.01f);
        SoundManager.Ins.PlaySoundByType((int)SoundType.colbomb);
        Tweens.CallLater(0.5f, CanAttack).For(this);
    }
}
