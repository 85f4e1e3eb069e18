using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace FendrJuJiJuRen.FendrJuJiJuRen;

/// <summary>A giant. He grows out of the ground, walks to somebody in the town, and then to the next one.</summary>
public sealed class TaiTanController : Component
{
    private const string Walk = "走";
    private const string Jump = "跳";
    private const string Crawl = "爬";
    private const string Hit = "受击";
    private const string Recoil = "后起";
    private const string Pound = "捶地";
    private const string Trample = "踩踏";
    private const string Fallen = "趴";
    private const string Joy = "笑";

    private const float Growing = 5;
    private const float Reach = 5;
    private const float Turning = 1; // seconds until he faces somebody else, more or less
    private const float Tremble = 0.2f;
    private const float Near = 120;
    private const float Shock = 130; // so far before him the last one's fall brings houses down
    private const float HalfLength = 26;
    private const float Girth = 20;
    private const float Evading = 15; // faster than anybody walks

    /// <summary>For each level.</summary>
    public float BloodVolume = 100;

    /// <summary>Above 0, he is in armour.</summary>
    public float kjBV = -1;

    /// <summary>How he moves: the name of a state.</summary>
    public string gait = Walk;

    public Animator animator = null!;
    public TaiTanXueTiao bar = null!;

    /// <summary>What he wears, which falls off when it breaks.</summary>
    public List<SceneObject> armour = [];

    /// <summary>Where a cork hits him.</summary>
    public SceneObject penjian = null!;

    /// <summary>Round his head when he has fallen.</summary>
    public SceneObject stars = null!;
    public SoundClip hitSound = null!;
    public SoundClip armourSound = null!;
    public SoundClip stepSound = null!;
    public SoundClip fallSound = null!;
    public SoundClip snore = null!;
    public SoundClip laugh = null!;

    private readonly List<Collider3D> taitanPenZhuang = [];
    private float defultBV;
    private float bloodVolume;
    private PeoPleController? target;
    private bool isDie;

    /// <summary>Whether no other giant stands.</summary>
    internal bool IsLast => Level.Giants.Children.Count == 1;

    private static LevelEnter Level => LevelEnter.Instance;

    private float Speed => isDie ? 0 : animator.GetState().Name switch { Walk => 12, Jump => 8, Crawl => 5, _ => 0 };

    private bool isWalk => !isDie && animator.IsIn(Walk);

    /// <summary>Whether a shot of that strength would be his last.</summary>
    internal bool FallsFrom(float harm) => !isDie && kjBV < 0 && bloodVolume < harm;

    internal void OnHit(TaiTanCollider zone, Vector3 point, float harm)
    {
        if (isDie)
            return;

        Scene.Create(penjian, point, Level.gameCamera.Transform.Rotation, Level.ObjectRoot).Destroy(1);
        if (kjBV > 0)
        {
            kjBV -= harm;
            if (kjBV <= 0)
                BreakArmour();
            return;
        }

        bloodVolume -= harm;
        Answer(zone.zone);
        bar.Show(bloodVolume, defultBV);
        if (bloodVolume < 0)
            Die();
    }

    /// <summary>He touches something that makes him smash it.</summary>
    internal void OnObstacle()
    {
        if (isWalk)
            animator.CrossFade(Chance.Range(0, 2) == 0 ? Pound : Trample, 0.1f);
    }

    internal void Freeze()
    {
        isDie = true;
        animator.Speed = 0;
        bar.Object.Active = false;
    }

    internal void Die()
    {
        isDie = true;
        animator.Speed = 1;
        foreach (var collider in taitanPenZhuang)
            collider.Enabled = false;
        bar.Object.Active = false;
        Object.SetParent(Level.gameLevel);
        animator.CrossFade(Fallen, 0.15f);
    }

    /// <summary>Nobody is left.</summary>
    internal void Laugh()
    {
        Level.Play(laugh);
        animator.CrossFade(Joy, 0.2f);
        Transform.TurnTo(Euler.FromRotation(Euler.Look((Level.gameCamera.Transform.Position - Transform.Position) with { Y = 0 }, Vector3.UnitY)), 0.8f).For(this);
    }

    internal void Step()
    {
        var nearness = Math.Clamp(Near / Vector3.Distance(Transform.Position, Level.gameCamera.Transform.Position), 0.1f, 1);
        Level.Play(stepSound, nearness);
        Level.gameCamera.Shake(Tremble * nearness, 0.25f);
    }

    /// <summary>He lies on his back.</summary>
    internal void Land()
    {
        Level.Play(fallSound);
        Level.gameCamera.Shake(0.6f, 0.6f);
        stars.Active = true;
        Tweens.CallLater(1, () => Level.Play(snore)).For(this);
        if (!Level.BeEnd)
            return;

        foreach (var building in Level.gameLevel.FindAll<JianZhuController>(In.AllChildren))
            if (Hides(building.Transform.Position))
                building.OnShot(Transform.Position);
    }

    /// <summary>Whether the player wouldn't see the last one lie behind what stands there.</summary>
    private bool Hides(Vector3 place)
    {
        var toPlayer = Vector3.Normalize((Level.gameCamera.Transform.Position - Transform.Position) with { Y = 0 });
        var way = (place - Transform.Position) with { Y = 0 };
        var before = Vector3.Dot(way, toPlayer);
        return before is > 0 and < Shock && Vector3.Distance(way, toPlayer * before) < HalfLength;
    }

    protected override void OnStart()
    {
        var size = Chance.Range(1, 1.2f);
        defultBV = bloodVolume = (size * BloodVolume * Level.LevelId) + (Level.LevelId * 100);
        foreach (var piece in armour)
            piece.Active = kjBV > 0;
        if (kjBV > 0)
            kjBV = defultBV * 0.5f;
        bar.Show(bloodVolume, defultBV);
        taitanPenZhuang.AddRange(Object.FindAll<Collider3D>(In.AllChildren));
        Transform.LocalScale = new Vector3(0.01f);
        Transform.ScaleTo(size, Growing).Ease(Ease.OutSine).For(this);
        Transform.Rotation = Euler.Look(-Transform.Position with { Y = 0 }, Vector3.UnitY);
        animator.Play(gait);
    }

    protected override void OnUpdate()
    {
        if (isDie || Level.BeEnd || Level.People.Children.Count == 0)
            return;

        if (Level.IsWaiting)
        {
            OnObstacle();
            return;
        }

        if (target == null || target.isDie)
            target = Level.People.Children[Chance.Range(0, Level.People.Children.Count)].Get<PeoPleController>();
        var way = (target.Transform.Position - Transform.Position) with { Y = 0 };
        if (way.Length() < Reach)
        {
            target.Die();
            return;
        }

        Transform.Rotation = Quaternion.Slerp(Transform.Rotation, Euler.Look(way, Vector3.UnitY), 1 - MathF.Exp(-Time.Step / Turning));
        Transform.Position += Transform.Forward * (Speed * Time.Step);
        KeepApart();
    }

    /// <summary>He goes round the giants who came before him. These don't mind him, so that nobody is ever stuck.</summary>
    private void KeepApart()
    {
        foreach (var other in Level.Giants.Children)
        {
            if (other == Object)
                return;

            var apart = (Transform.Position - other.Transform.Position) with { Y = 0 };
            if (apart.Length() < Girth)
                Transform.Position += Vector3.Normalize(apart + Transform.Right) * (Evading * Time.Step);
        }
    }

    private void Answer(Zone zone)
    {
        var chance = Chance.Range(0, 10);
        if (zone == Zone.Other || chance < (zone == Zone.Head ? 7 : 8) || (zone == Zone.Head && !isWalk))
            return;

        Level.Play(hitSound);
        Level.UIManage.OnMingzhong(zone);
        if (isWalk)
            animator.CrossFade(zone == Zone.Head ? Recoil : Hit, 0.08f);
        if (zone == Zone.Head)
            MiniVibration.PlayPreset(MiniVibration.PresetType.MediumImpact);
    }

    private void BreakArmour()
    {
        kjBV = -0.1f;
        Level.Play(armourSound);
        foreach (var piece in armour)
        {
            piece.SetParent(Level.ObjectRoot);
            var body = piece.Add<Body3D>();
            body.GravityScale = 5;
            body.Velocity = new Vector3(Chance.Range(-15f, 15), 20, -15);
            body.AngularVelocity = new Vector3(-3, 0, Chance.Range(-2f, 2));
            piece.Destroy(8);
        }

        if (isWalk)
            animator.CrossFade(Hit, 0.08f);
    }
}

/// <summary>A part of a giant that can be hit, or touches things.</summary>
public sealed class TaiTanCollider : Component
{
    private const string Obstacle = "tag3";

    public TaiTanController taiTan = null!;
    public Zone zone = Zone.Other;

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Object.Tag == Obstacle)
            taiTan.OnObstacle();
        if (other.Object.Find<JianZhuController>() is var building && building != null)
            building.OnGiant(Transform.Position);
        if (other.Object.Find<PeoPleController>() is var person && person != null)
            person.Die();
    }
}

/// <summary>Tells a giant what his feet do.</summary>
public sealed class TaiTanSteps : Component
{
    public TaiTanController taiTan = null!;

    public void OnStep() => taiTan.Step();

    public void OnLand() => taiTan.Land();
}

/// <summary>How much of his strength a giant has left. It looks equally large, however far he is.</summary>
public sealed class TaiTanXueTiao : FloatingBar
{
    private const float Highest = 0.84f; // in the picture; above are the header's buttons
    private const float InFront = 20; // of the giant, whose head would hide it

    // Of the picture, with the number.
    private const float Width = 0.24f;
    private const float Height = 0.06f;

    public bool ChangeScale = true;
    public float ScaleRatio = 1;
    public TextMesh text = null!;

    private Vector3 home;
    private Vector2 place; // in the picture

    internal void Show(float blood, float full)
    {
        Fill(Math.Clamp(blood / full, 0, 1));
        text.Content = $"{Math.Max((int)blood, 0)}/{(int)full}";
    }

    protected override void OnStart() => home = Transform.LocalPosition;

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        Transform.LocalPosition = home;
        var camera = Camera.Main!;
        var seen = camera.WorldToViewport(Transform.Position);
        place = new Vector2(seen.X, MathF.Min(seen.Y, Highest));
        if (seen.Z > InFront)
        {
            KeepClear();
            Transform.Position = camera.ViewportToWorld(place, seen.Z - InFront);
        }

        if (ChangeScale)
            Transform.LocalScale = new Vector3(ScaleRatio * Vector3.Distance(Transform.Position, camera.Transform.Position) / 100);
    }

    /// <summary>Where giants crowd, their bars stand one above the other.</summary>
    private void KeepClear()
    {
        foreach (var giant in LevelEnter.Instance.Giants.Children)
        {
            var other = giant.Get<TaiTanController>().bar;
            if (other == this)
                return;

            if (MathF.Abs(other.place.X - place.X) < Width && MathF.Abs(other.place.Y - place.Y) < Height)
                place.Y = other.place.Y + (other.place.Y + Height > Highest ? -Height : Height);
        }
    }
}
