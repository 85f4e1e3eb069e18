using System.Numerics;
using Engine;

namespace YvexSaveSheep;

public enum LevelType
{
    Grass,
    Sad,
}

/// <summary>The layers of the game's things.</summary>
public static class LayerName
{
    public const int Line = 12;
    public const int Animals = 13;
}

/// <summary>A level: the herdsman, his animals, and the rope, once it is drawn.</summary>
public sealed class SaveSheepLevel : Component
{
    private const int MoreTime = 5;
    private const int FewestLines = 6; // of a rope that can still be pulled
    private const float Reeled = 1; // so near to the herdsman, a piece of rope is in his hands
    private const float LinkLength = 1;
    private const float SlowSpeed = 15;
    private const float StillSpeed = 5;
    private const float SlowTime = 0.2f;
    private const float StillTime = 0.5f;

    /// <summary>Chooses the look: the children "grass" or "sad" of the ground and of the herdsman's place.</summary>
    public LevelType currentLevelType;

    /// <summary>A piece of rope.</summary>
    public SceneObject Line = null!;

    public SoundClip SuccessClip = null!;
    public SoundClip FaildClip = null!;
    public SoundClip pullClip = null!;

    /// <summary>Seconds for the pull; there are always some more.</summary>
    public int totalTime = 10;

    /// <summary>The force on each end of the rope.</summary>
    public float Speed = 2000;

    /// <summary>The herdsman.</summary>
    public Animation laoTou = null!;

    /// <summary>Where the rope comes together.</summary>
    public Transform shengziRoot = null!;

    /// <summary>Shown while he pulls.</summary>
    public SceneObject jiansu = null!;

    public SceneObject Home = null!;
    public SceneObject Bg = null!;

    /// <summary>What to do, until the first touch.</summary>
    public SceneObject? canvas;

    /// <summary>Shows the whole rope.</summary>
    public LineRenderer Rope = null!;

    private readonly List<Vector2> loop = [];
    private readonly EdgeCollider2D[] endCollisions = new EdgeCollider2D[2];
    private SoundSource audioSource = null!;
    private (Line First, Line Last) lastEnds;
    private float slowSince;

    /// <summary>The stroke has become a rope.</summary>
    public event Action? LevelStart;

    /// <summary>A second less is left.</summary>
    public event Action? UpdateTime;

    /// <summary>Whether the level was won.</summary>
    public event Action<bool>? Ended;

    public List<Animals> Animals { get; } = [];

    /// <summary>The pieces of the rope, from one end to the other.</summary>
    public List<Line> Lines { get; } = [];

    /// <summary>The rope lies still, and what it holds has been counted.</summary>
    public bool bEndGame { get; private set; }

    public bool GameEnd { get; private set; }

    internal Vector2 Root => Flat(shengziRoot.Position);

    /// <summary>Lays the rope along a stroke, from the herdsman and back to him, and pulls.</summary>
    public void Lay(IReadOnlyList<Vector2> stroke)
    {
        LevelStart?.Invoke();
        laoTou.Play("la");
        jiansu.Active = true;
        audioSource.Clip = pullClip;
        audioSource.Loop = true;
        audioSource.Play();

        var from = Root;
        foreach (var point in stroke)
        {
            AddPhysicLine(from, point);
            from = point;
        }

        AddPhysicLine(from, Root);
        for (var i = 0; i < endCollisions.Length; i++)
        {
            endCollisions[i] = Scene.Create("EndCollision", Object).Add<EdgeCollider2D>();
            endCollisions[i].Object.Layer = LayerName.Line;
            endCollisions[i].Radius = 0.5f;
        }

        MoveEnds();
        StartRoutine(DeleteTime());

        loop.Clear();
        loop.AddRange(stroke);
        loop.Add(Root);
        var caught = 0;
        foreach (var animal in Animals)
        {
            if (animal.IsIn(loop))
            {
                animal.Run();
                caught++;
            }

            animal.ChangeRadius();
        }

        if (caught == 0)
            YvexSaveSheepEnter.Instance.Fail();
    }

    public void Succeed() => End(won: true, "shengli", SuccessClip);

    public void Fail() => End(won: false, "shibai", FaildClip);

    protected override void OnCreate()
    {
        totalTime += MoreTime;
        foreach (var place in (ReadOnlySpan<SceneObject>)[Home, Bg])
        {
            place.FindChild("grass")!.Active = currentLevelType == LevelType.Grass;
            place.FindChild("sad")!.Active = currentLevelType == LevelType.Sad;
        }

        Layers.Collisions2D[LayerName.Line, LayerName.Line] = false;
        Physics2D.LargestMove = 100; // the rope is quick
        audioSource = Get<SoundSource>();
        laoTou.Play("daiji");
    }

    protected override void OnUpdate()
    {
        if (canvas != null && Input.Touches.Count > 0)
            canvas.Active = false;
    }

    protected override void OnFixedUpdate()
    {
        if (Lines.Count == 0)
            return;

        if (!bEndGame && Lines.Count < FewestLines)
        {
            FindLoop(); // there is nothing in it to wait for
            EndGetRangeObj();
        }
        else if (!bEndGame)
        {
            Pull(0);
            Pull(Lines.Count - 1);
            CheckStop();
        }

        MoveEnds();
    }

    protected override void OnLateUpdate()
    {
        if (Lines.Count == 0)
            return;

        Rope.Points.Clear();
        Rope.Points.Add(shengziRoot.Position);
        foreach (var line in Lines)
            Rope.Points.Add(line.Transform.Position);
        Rope.Points.Add(shengziRoot.Position);
    }

    private static Vector2 Flat(Vector3 point) => new(point.X, point.Y);

    /// <summary>A piece for each unit of the way; the end belongs to the next one.</summary>
    private void AddPhysicLine(Vector2 from, Vector2 to)
    {
        var length = Vector2.Distance(from, to);
        for (var way = 0f; way < length; way += LinkLength)
        {
            var line = Scene.Create(Line, Object).Get<Line>();
            line.Transform.Position = new Vector3(Vector2.Lerp(from, to, way / length), 0);
            if (Lines.Count > 0)
                line.Follow(Lines[^1]);
            Lines.Add(line);
        }
    }

    /// <summary>Draws an end of the rope to the herdsman, who takes what he gets hold of.</summary>
    private void Pull(int index)
    {
        var line = Lines[index];
        var way = Root - Flat(line.Transform.Position);
        if (way.Length() >= Reeled)
        {
            line.Body.AddForce(Vector2.Normalize(way) * Speed);
            return;
        }

        line.Object.Destroy();
        Lines.RemoveAt(index);
        if (index == 0)
            Lines[0].LetGo();
    }

    private void MoveEnds()
    {
        endCollisions[0].Points = [Flat(Lines[0].Transform.Position), Root];
        endCollisions[1].Points = [Flat(Lines[^1].Transform.Position), Root];
    }

    /// <summary>When both ends have come to rest, it is decided.</summary>
    private void CheckStop()
    {
        var ends = (Lines[0], Lines[^1]);
        var speed = MathF.Max(Lines[0].Body.Velocity.Length(), Lines[^1].Body.Velocity.Length());
        if (ends != lastEnds || speed >= SlowSpeed)
        {
            (lastEnds, slowSince) = (ends, Time.Now);
            return;
        }

        if (Time.Now - slowSince < SlowTime)
            return;

        FindLoop();
        foreach (var animal in Animals)
            if (!animal.IsCaught && animal.IsIn(loop))
                animal.Run();
        if (Time.Now - slowSince >= StillTime && speed < StillSpeed)
            EndGetRangeObj();
    }

    private void FindLoop()
    {
        loop.Clear();
        foreach (var line in Lines)
            loop.Add(Flat(line.Transform.Position));
    }

    /// <summary>Counts what the rope holds: all sheep, and no wolf.</summary>
    private void EndGetRangeObj()
    {
        bEndGame = true;
        var (score, sheep) = (0, 0);
        foreach (var animal in Animals)
        {
            var worth = animal.AnimalsType == AnimalsType.Yang ? 1 : -1;
            sheep += Math.Max(worth, 0);
            animal.IsHeld = animal.IsIn(loop) || animal.IsPressed;
            if (animal.IsHeld)
                score += worth;
        }

        foreach (var line in Lines)
            line.Body.Type = BodyType.Static;
        if (score >= sheep)
            YvexSaveSheepEnter.Instance.Success();
        else
            YvexSaveSheepEnter.Instance.Fail();
    }

    private IEnumerator<Wait> DeleteTime()
    {
        for (; totalTime > 0 && !GameEnd; totalTime--, UpdateTime?.Invoke())
            yield return Wait.Seconds(1);
        if (!GameEnd)
            YvexSaveSheepEnter.Instance.Fail();
    }

    private void End(bool won, string clip, SoundClip sound)
    {
        if (GameEnd)
            return;

        GameEnd = true;
        if (canvas != null)
            canvas.Active = false;
        jiansu.Active = false;
        laoTou.Play(clip);
        audioSource.Loop = false;
        audioSource.Clip = sound;
        audioSource.Play();
        Ended?.Invoke(won);
    }
}
