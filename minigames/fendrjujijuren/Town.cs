using System.Numerics;
using Engine;

namespace FendrJuJiJuRen.FendrJuJiJuRen;

/// <summary>Somebody who lives in the town, and runs about or cowers.</summary>
public sealed class PeoPleController : Component, IShot
{
    private const int Range = 15;
    private const int Tries = 8;

    /// <summary>A sign above the head.</summary>
    public SceneObject help = null!;
    public Animation animation = null!;
    public float speed = 1;
    public SoundClip hurt = null!;
    public SceneObject stars = null!;

    private Vector3 pos;

    public bool isDie { get; private set; }

    private static LevelEnter Level => LevelEnter.Instance;

    public void OnShot(Vector3 point) => Die();

    public void Die()
    {
        if (isDie)
            return;

        isDie = true;
        Tweens.Kill(Transform);
        animation.Play("out");
        help.Active = false;
        stars.Active = true;
        Get<Collider3D>().Enabled = false;
        Level.Play(hurt);
        Object.SetParent(Level.gameLevel);
        Object.Destroy(3);
    }

    internal void Cheer()
    {
        Tweens.Kill(Transform);
        help.Active = false;
        Transform.Rotation = Euler.Look(-Vector3.UnitZ, Vector3.UnitY);
        animation.Play("cheer");
    }

    protected override void OnStart()
    {
        pos = Transform.Position;
        if (Chance.Range(0, 2) == 0)
        {
            speed = 0;
            animation.Play("scared");
            animation.Time = Chance.Range(0f, 1);
            return;
        }

        speed *= 3;
        animation.Play("run");
        Move();
    }

    protected override void OnLateUpdate() => help.Transform.Rotation = Level.gameCamera.Transform.Rotation;

    /// <summary>Whatever falls on somebody knocks him over, unless its tag makes it a part of the town: then he runs elsewhere.</summary>
    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (isDie || Level.BeEnd)
            return;
        if (contact.Other.Object.Tag is "Untagged" or "tag1" or "tag2")
        {
            Die();
        }
        else if (speed > 0)
        {
            Tweens.Kill(Transform);
            Move();
        }
    }

    private void Move()
    {
        var goal = pos;
        for (var i = 0; i < Tries; i++)
        {
            goal = pos + new Vector3(Chance.Range(-Range, Range), 0, Chance.Range(-Range, Range));
            if (IsFree(goal))
                break;
        }

        var way = goal - Transform.Position;
        if (way.Length() > 0.1f)
            Transform.Rotation = Euler.Look(way, Vector3.UnitY);
        Transform.MoveTo(goal, MathF.Max(way.Length() / speed, 0.1f)).Ease(Ease.Linear).OnComplete(Move);
    }

    private bool IsFree(Vector3 goal)
    {
        var eye = Transform.Position + new Vector3(0, 2, 0);
        var way = goal - Transform.Position;
        return way.Length() > 2 && Physics3D.CastRay(eye + (Vector3.Normalize(way) * 3), way, way.Length(), triggers: false) == null;
    }
}

/// <summary>A house of building blocks. It falls to pieces when a giant or a cork hits it.</summary>
public sealed class JianZhuController : Component, IShot
{
    private const float Blow = 0.7f; // until a giant who smashes it strikes
    private const float Lying = 5;

    /// <summary>Its children fly apart in its place.</summary>
    public SceneObject rubble = null!;
    public SoundClip crash = null!;

    private bool bCanShatter = true;

    public void OnShot(Vector3 point) => Shatter(point);

    internal void OnGiant(Vector3 point)
    {
        if (Object.Tag == "tag3")
            Tweens.CallLater(Blow, () => Shatter(point)).For(this);
        else
            Shatter(point);
    }

    private void Shatter(Vector3 point)
    {
        if (!bCanShatter)
            return;

        bCanShatter = false;
        var level = LevelEnter.Instance;
        level.Play(crash);
        var pieces = Scene.Create(rubble, Transform.Position, Transform.Rotation, level.ObjectRoot);
        pieces.Transform.LocalScale = Transform.LocalScale;
        foreach (var (name, color) in GetOrAdd<Dyed>().Colors)
            pieces.GetOrAdd<Dyed>().Set(name, color);
        foreach (var piece in pieces.Children)
            Throw(piece, point);
        pieces.Destroy(Lying + 1);
        Object.Destroy();
    }

    private static void Throw(SceneObject piece, Vector3 from)
    {
        piece.Layer = FendrJuJiJuRenEnter.Debris;
        piece.Add<BoxCollider3D>();
        var body = piece.Add<Body3D>();
        body.Velocity = Vector3.Normalize(piece.Transform.Position - from + new Vector3(0, 6, 0)) * Chance.Range(12f, 26);
        body.AngularVelocity = new Vector3(Chance.Range(-4f, 4), Chance.Range(-4f, 4), Chance.Range(-4f, 4));
        piece.Transform.ScaleTo(0.01f, 1).Delay(Lying).For(piece);
    }
}

/// <summary>A tree of one kind stands in each of its children.</summary>
public sealed class Grove : Component
{
    public SceneObject tree = null!;

    protected override void OnCreate()
    {
        foreach (var place in Object.Children)
            Scene.Create(tree, place);
    }
}

/// <summary>A balloon that rises after a while. Who hits it shoots more strongly from then on.</summary>
public sealed class HarmAddQiQiu : Component, IShot
{
    private const int Soonest = 10;
    private const int Latest = 20;
    private const float Growing = 3;
    private const float Height = 100;
    private const float Speed = 2;

    public SceneObject texiao = null!;

    public void OnShot(Vector3 point)
    {
        var level = LevelEnter.Instance;
        Scene.Create(texiao, Transform.Position, Quaternion.Identity, level.ObjectRoot).Destroy(2);
        level.HarmAddNumber = Chance.Range(1.1f, 3);
        level.UIManage.ShowHarmAdd(level.HarmAddNumber);
        Object.Active = false;
    }

    protected override void OnEnable()
    {
        var size = Transform.LocalScale;
        Transform.LocalScale = new Vector3(0.01f);
        var wait = Chance.Range(Soonest, Latest);
        Transform.ScaleTo(size, Growing).Delay(wait);
        Transform.MoveLocalYTo(Height, Height / Speed).Ease(Ease.Linear).Delay(wait);
    }

    protected override void OnDisable() => Tweens.Kill(Transform);
}
