using System.Numerics;
using Engine;

namespace YvexSaveSheep;

public enum AnimalsType
{
    /// <summary>A sheep.</summary>
    Yang,

    /// <summary>A wolf.</summary>
    Lang,
}

/// <summary>A sheep or a wolf. Caught sheep trot home with the rope; a wolf warns, by his colour, that the rope touches him.</summary>
[Needs(typeof(Body2D))]
[Needs(typeof(CircleCollider2D))]
public sealed class Animals : Component
{
    private const float SheepRadius = 2;
    private const float WolfRadius = 2.5f;
    private const float Pace = 0.5f; // slower than that, it stands
    private const float Depth = 4; // sorting orders for each unit further down
    private const int InFront = 40; // of those that are pressed against it
    private const float TintSpeed = 10;

    private const float Around = 13.5f; // the herdsman, when all is well

    private static readonly Color touched = new(1, 0.7f, 0);
    private static readonly Color caught = new(1, 0, 0);

    public AnimalsType AnimalsType;

    /// <summary>Its figure.</summary>
    public Animation Look = null!;

    private readonly List<Collider2D> near = [];
    private SaveSheepLevel level = null!;
    private Body2D body = null!;
    private CircleCollider2D circle = null!;
    private List<SpriteRenderer> pictures = [];
    private SortingGroup group = null!;
    private string clip = "";
    private Color tint = Color.White;
    private bool isOver;
    private bool isToBlame; // a wolf for whom the level was lost

    /// <summary>The rope has been round it.</summary>
    public bool isInCircle { get; private set; }

    /// <summary>It was in the rope when that came to rest.</summary>
    internal bool IsHeld { get; set; }

    /// <summary>It leans on the rope from outside.</summary>
    internal bool IsPressed => body.Type == BodyType.Dynamic && TouchesRope();

    private Vector2 Place => new(Transform.Position.X, Transform.Position.Y);

    public void Run()
    {
        isInCircle = true;
        if (AnimalsType != AnimalsType.Yang)
            return;

        body.Type = BodyType.Dynamic;
        body.Velocity = Vector2.Normalize(level.Root - Place);
    }

    /// <summary>While a stroke is drawn, there is more room between the animals.</summary>
    public void ChangeRadius() => circle.Radius = AnimalsType == AnimalsType.Yang ? SheepRadius : WolfRadius;

    /// <summary>Whether it is inside a closed line, or on it.</summary>
    internal bool IsIn(List<Vector2> loop) => FunctionLibrary.ContainsPoint(loop, Place, circle.Radius);

    /// <summary>It looks up, or goes on as before.</summary>
    internal void Notice(bool isCaught) => Play(isCaught ? "joy" : "idle");

    protected override void OnStart()
    {
        level = SaveSheepLevel.Instance;
        level.Animals.Add(this);
        if (AnimalsType == AnimalsType.Yang)
            level.TotalNum++;
        EventManager.AddEvent("Succeed", Succeed);
        EventManager.AddEvent("Failed", Fail);
        body = Get<Body2D>();
        circle = Get<CircleCollider2D>();
        pictures = Look.FindAll<SpriteRenderer>(In.AllChildren);
        group = Look.Get<SortingGroup>();
        Object.Layer = LayerName.Animals;
        StartRoutine(Graze());
    }

    protected override void OnDestroy()
    {
        EventManager.RemoveEvent("Succeed", Succeed);
        EventManager.RemoveEvent("Failed", Fail);
    }

    protected override void OnFixedUpdate()
    {
        if (AnimalsType != AnimalsType.Lang || level.Lines.Count == 0)
            return;

        var touches = TouchesRope();
        var goal = isToBlame || (touches && isInCircle) ? caught : touches ? touched : Color.White;
        tint = Color.Lerp(tint, goal, Time.Step * TintSpeed);
        foreach (var picture in pictures)
            picture.Color = tint;
    }

    protected override void OnLateUpdate()
    {
        group.SortingOrder = 188 - (int)(Transform.Position.Y * Depth) + (isToBlame ? InFront : 0);
        if (isInCircle && !isOver && AnimalsType == AnimalsType.Yang)
            Play(body.Velocity.Length() > Pace ? "run" : "idle");
    }

    private bool TouchesRope()
    {
        Physics2D.FindIn(Area2D.Circle(Place, circle.Radius + 0.1f), near, LayerSet.Of(LayerName.Line));
        return near.Count > 0;
    }

    private IEnumerator<Wait> Graze()
    {
        while (true)
        {
            yield return Wait.Seconds(Chance.Range(1f, 5f));
            if (level.Lines.Count == 0 && clip != "joy")
                Play(AnimalsType == AnimalsType.Yang && Chance.Value < 0.6f ? "eat" : "idle");
        }
    }

    private void Succeed() => End(won: true);

    private void Fail() => End(won: false);

    /// <summary>Who has got what he wanted is happy.</summary>
    private void End(bool won)
    {
        isOver = true;
        isToBlame = !won && IsHeld && AnimalsType == AnimalsType.Lang;
        Play(won == (AnimalsType == AnimalsType.Yang) ? "joy" : "hurt");
        if (won && AnimalsType == AnimalsType.Yang)
            Gather();
    }

    /// <summary>The flock stands round the herdsman, where everybody is seen.</summary>
    private void Gather()
    {
        body.Type = BodyType.Static;
        var flock = level.Animals.FindAll(static animal => animal.AnimalsType == AnimalsType.Yang);
        var angle = MathF.PI * (flock.IndexOf(this) + 1) / (flock.Count + 1);
        var place = level.Root + (Around * new Vector2(MathF.Cos(angle), MathF.Sin(angle)));
        Transform.MoveTo(new Vector3(place, 0), 0.4f);
    }

    private void Play(string next)
    {
        if (clip == next)
            return;

        clip = next;
        Look.Play(next);
    }
}
