using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace FendrJuJiJuRen.FendrJuJiJuRen;

/// <summary>Hands out the gun, shows who is in danger, and decides: no giant stands any more, or nobody is left in the town.</summary>
public sealed class LevelEnter : OneInLevel<LevelEnter>
{
    private const int LevelsInTurn = 8; // then chance chooses the gun
    private const int SlowGun = 2;
    private const float End = 3;
    private const float Glance = 1.2f; // at the people, before the view goes up to the giant
    private const float Sweep = 1.6f;
    private const float CloseView = 40;
    private const float LostView = 55; // on a giant in the town
    private const float WonView = 36; // on one who has fallen up the street
    private static readonly Vector3 middle = new(0, 20, 0); // of a giant

    public Camera gameCamera = null!;
    public PlayingUIManage UIManage = null!;

    /// <summary>The giants' roar.</summary>
    public SoundSource paoxiao = null!;

    /// <summary>The giants, the town, and the people.</summary>
    public SceneObject gameLevel = null!;

    /// <summary>Its children are the guns.</summary>
    public SceneObject WuQi = null!;

    /// <summary>Its children are balloons, of which one rises.</summary>
    public SceneObject HarmAddQiQiu = null!;

    /// <summary>Where corks and effects go.</summary>
    public SceneObject ObjectRoot = null!;

    /// <summary>What a balloon has added to the strength of each shot.</summary>
    public float HarmAddNumber = 1;

    /// <summary>So many degrees beside a giant a cork still finds him.</summary>
    public float Forgives;

    private SoundSource sounds = null!;

    public int LevelId { get; private set; }

    public GunController gun { get; private set; } = null!;

    /// <summary>Whether it is decided.</summary>
    public bool BeEnd { get; private set; }

    /// <summary>Whoever is new may first watch the hand: in the first level, the giant stays where he is until the first touch.</summary>
    internal bool IsWaiting => LevelId == 1 && !gun.HasBeenUsed;

    internal SceneObject Giants => gameLevel.Children[0];

    internal SceneObject People => gameLevel.Children[2];

    public void Init(int levelId)
    {
        LevelId = levelId;
        gun = WuQi.Children[ChooseGun()].Get<GunController>();
        gun.Object.Active = true;
        HarmAddQiQiu.Children[Chance.Range(0, HarmAddQiQiu.Children.Count)].Active = true;
        StartRoutine(LookAtGiant());
    }

    internal void Play(SoundClip sound, float volume = 1) => sounds.PlayOneShot(sound, volume);

    /// <summary>The player looks for himself.</summary>
    internal void EndSweep() => Tweens.Kill(gameCamera.Transform);

    /// <summary>Whom a shot misses by so little that it counts all the same.</summary>
    internal TaiTanCollider? FindNear(Vector3 way)
    {
        foreach (var giant in Giants.Children)
        {
            var toHim = Vector3.Normalize(giant.Transform.Position + middle - gameCamera.Transform.Position);
            if (Vector3.Dot(toHim, way) > MathF.Cos(Forgives * MathF.PI / 180))
                return giant.Find<TaiTanCollider>(In.Children);
        }

        return null;
    }

    /// <returns>The camera's angles with this giant in the middle.</returns>
    internal Vector3 FindTurnTo(SceneObject giant) =>
        Euler.FromRotation(Euler.Look(giant.Transform.Position + middle - gameCamera.Transform.Position, Vector3.UnitY));

    protected override void OnCreate()
    {
        base.OnCreate();
        sounds = Get<SoundSource>();
    }

    protected override void OnUpdate()
    {
        if (BeEnd)
            return;

        if (Giants.Children.Count == 0)
            StartRoutine(Decide(won: true));
        else if (People.Children.Count == 0 && !gun.killAll)
            StartRoutine(Decide(won: false));
    }

    private int ChooseGun() =>
        LevelId <= LevelsInTurn ? (LevelId % 4 == 0 ? SlowGun : 1)
        : Chance.Range(0, 10) == 9 ? 0
        : Chance.Range(1, WuQi.Children.Count);

    /// <summary>Those who are in danger, and then the danger.</summary>
    private IEnumerator<Wait> LookAtGiant()
    {
        gameCamera.FieldOfView = CloseView;
        yield return Wait.Seconds(Glance);
        paoxiao.Play();
        if (!gun.HasBeenUsed)
            LookAt(Giants.Children[0], GunController.UsualView);
        yield return Wait.Seconds(Sweep);
        UIManage.finger.Object.Active = true;
        UIManage.finger.ShowHold(UIManage.touch.dragFrom, UIManage.touch.dragTo); // its way begins where the view rests
    }

    private void LookAt(SceneObject giant, float view)
    {
        gameCamera.Transform.TurnLocalTo(FindTurnTo(giant), Sweep).Ease(Ease.InOutSine);
        gun.TurnLens(view, Sweep);
    }

    private IEnumerator<Wait> Decide(bool won)
    {
        BeEnd = true;
        gun.OnCloseAim();
        WuQi.Active = false;
        UIManage.ShowEnd(won);
        foreach (var person in People.Children)
            person.Get<PeoPleController>().Cheer();
        foreach (var giant in Giants.Children)
            giant.Get<TaiTanController>().Laugh();
        LookAt(gameLevel.FindAll<TaiTanController>(In.AllChildren)[^1].Object, won ? WonView : LostView);

        yield return Wait.Seconds(End);
        if (won)
            FendrJuJiJuRenEnter.Instance.Success();
        else
            FendrJuJiJuRenEnter.Instance.Fail();
    }
}
