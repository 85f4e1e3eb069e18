using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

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
public sealed class SaveSheepLevel : OneInLevel<SaveSheepLevel>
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

    /// <summary>What to do, until the stroke is drawn.</summary>
    public SceneObject? canvas;

    /// <summary>Shows the whole rope.</summary>
    public LineRenderer Rope = null!;

    /// <summary>The game's screens.</summary>
    public UIData uiData = null!;

    private EdgeCollider2D endCollision = null!;
    private EdgeCollider2D endCollision2 = null!;
    private SoundSource audioSource = null!;
    private (Line First, Line Last) lastEnds;
    private float slowSince;

    public List<Animals> Animals { get; } = [];

    /// <summary>How many of them are sheep.</summary>
    public int TotalNum { get; internal set; }

    /// <summary>The pieces of the rope, from one end to the other.</summary>
    public List<Line> Lines { get; } = [];

    /// <summary>What is in this closed line is caught.</summary>
    public List<Vector2> TriggerRange { get; private set; } = [];

    /// <summary>The rope lies still, and what it holds has been counted.</summary>
    public bool bEndGame { get; private set; }

    public bool GameEnd { get; private set; }

    internal Vector2 Root => Flat(shengziRoot.Position);

    /// <summary>Lays the rope from the herdsman to where the stroke starts, or back to him from where it ends. Then he pulls.</summary>
    public void InitLine(bool bStart, Vector2 pos)
    {
        if (bStart)
        {
            AddPhysicLine(Root, pos);
            return;
        }

        AddPhysicLine(pos, Root);
        endCollision = AddEnd("EndCollision");
        endCollision2 = AddEnd("EndCollision2");
        MoveEnds();
        jiansu.Active = true;
        audioSource.Clip = pullClip;
        audioSource.Loop = true;
        audioSource.Play();
        UIManager.Instance.OpenUI(UIType.UIGame);
        StartRoutine(DeleteTime());
    }

    /// <summary>Lays a piece of rope for each unit of the way; the end belongs to the next one.</summary>
    public void AddPhysicLine(Vector2 StartPos, Vector2 EndPos)
    {
        var length = Vector2.Distance(StartPos, EndPos);
        for (var way = 0f; way < length; way += LinkLength)
        {
            var line = Scene.Create(Line, Object).Get<Line>();
            line.Transform.Position = new Vector3(Vector2.Lerp(StartPos, EndPos, way / length), 0);
            if (Lines.Count > 0)
                line.Follow(Lines[^1]);
            Lines.Add(line);
        }
    }

    /// <summary>The animals in the stroke begin to run. Without any, the level is lost.</summary>
    public void GetRangeObj(List<Vector2> temp)
    {
        TriggerRange = temp;
        laoTou.Play("la");
        EventManager.DispatchEvent("LevelStart");
        var caught = 0;
        foreach (var animal in Animals)
        {
            if (animal.IsIn(TriggerRange))
            {
                animal.Run();
                caught++;
            }

            animal.ChangeRadius();
        }

        Log.Info($"sheep total{caught}");
        if (caught == 0)
            YvexSaveSheepEnter.Instance.Fail();
    }

    internal void ShowHint()
    {
        if (canvas != null)
            canvas.Active = true;
    }

    public void Succeed() => End("shengli", SuccessClip, "Succeed");

    public void Fail() => End("shibai", FaildClip, "Failed");

    protected override void OnCreate()
    {
        base.OnCreate();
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

    protected override void OnStart()
    {
        UIManager.Instance.OpenUI(UIType.UIMain);
        UIManager.Instance.OpenUI(UIType.UILevel);
        UIManager.Instance.GetUI(UIType.UILevel).Get<Text>(In.AllChildren).Content = $"Level {YvexSaveSheepEnter.Instance.levelId}";
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EventManager.DispatchEvent("LevelEnd");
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
            EndGetRangeObj(); // there is nothing in it to wait for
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
        endCollision.Points = [Flat(Lines[0].Transform.Position), Root];
        endCollision2.Points = [Flat(Lines[^1].Transform.Position), Root];
    }

    /// <summary>What closes the rope between one of its ends and the herdsman.</summary>
    private EdgeCollider2D AddEnd(string name)
    {
        var end = Scene.Create(name, Object).Add<EdgeCollider2D>();
        end.Object.Layer = LayerName.Line;
        end.Radius = 0.5f;
        return end;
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

        CanNotMove();
        if (Time.Now - slowSince >= StillTime && speed < StillSpeed)
            EndGetRangeObj();
    }

    /// <summary>Animals that the rope has come round on its way run too.</summary>
    private void CanNotMove()
    {
        FindRange();
        foreach (var animal in Animals)
            if (!animal.isInCircle && animal.IsIn(TriggerRange))
                animal.Run();
    }

    private void FindRange()
    {
        TriggerRange.Clear();
        foreach (var line in Lines)
            TriggerRange.Add(Flat(line.Transform.Position));
    }

    /// <summary>Counts what the rope holds: all sheep, and no wolf.</summary>
    private void EndGetRangeObj()
    {
        bEndGame = true;
        FindRange();
        var score = 0;
        foreach (var animal in Animals)
        {
            animal.IsHeld = animal.IsIn(TriggerRange) || animal.IsPressed;
            if (animal.IsHeld)
                score += animal.AnimalsType == AnimalsType.Yang ? 1 : -1;
        }

        foreach (var line in Lines)
            line.Body.Type = BodyType.Static;
        if (score >= TotalNum)
        {
            YvexSaveSheepEnter.Instance.Success();
            return;
        }

        Log.Info($"temp{score} total{TotalNum}");
        YvexSaveSheepEnter.Instance.Fail();
    }

    private IEnumerator<Wait> DeleteTime()
    {
        for (; totalTime > 0 && !GameEnd; totalTime--, EventManager.DispatchEvent("UpdateTime"))
            yield return Wait.Seconds(1);
        if (!GameEnd)
            YvexSaveSheepEnter.Instance.Fail();
    }

    private void End(string clip, SoundClip sound, string eventName)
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
        EventManager.DispatchEvent(eventName);
    }
}
