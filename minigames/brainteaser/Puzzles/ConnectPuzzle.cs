using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>One of those who are connected by lines. Its first child marks a right link, the second a wrong one.</summary>
public sealed class ConnectBehavior : Component, IHandled
{
    /// <summary>On which side it stands.</summary>
    public bool aOrb;

    /// <summary>Its number on that side, from 1.</summary>
    public int index;

    private bool isDragged;

    /// <summary>Whom it is linked to.</summary>
    public ConnectBehavior? Partner { get; set; }

    public LineRenderer? Line { get; set; }

    public Vector3 Place => Object.GetChild("connetPos").Transform.Position with { Z = 0 };

    /// <summary>Shows what its link is worth; null, that it has none.</summary>
    public void Mark(bool? isRight)
    {
        Object.Children[0].Active = isRight == true;
        Object.Children[1].Active = isRight == false;
    }

    protected override void OnMouseDown()
    {
        isDragged = true;
        EventManager.Instance.TriggerEvent(EventDefine.STARTCONNECT, this);
    }

    protected override void OnMouseDrag() => EventManager.Instance.TriggerEvent(EventDefine.ONCONNECT, new Vector3(Touch.Pointer, 0));

    protected override void OnMouseOver()
    {
        if (!isDragged)
            EventManager.Instance.TriggerEvent(EventDefine.OVERCONNECT, this);
    }

    protected override void OnMouseUp()
    {
        isDragged = false;
        EventManager.Instance.TriggerEvent(EventDefine.ENDCONNECT);
    }
}

/// <summary>Those on the left are connected with those on the right.</summary>
public sealed class ConnectLevelBehavior0 : LevelBehavior
{
    private static readonly Color right = new(0.3f, 0.75f, 0.36f);
    private static readonly Color wrong = new(0.92f, 0.26f, 0.38f);

    /// <summary>Who belongs together: the numbers of the first side and of the other.</summary>
    public List<Vector2> winTable = [];

    /// <summary>What is copied for each link.</summary>
    public LineRenderer Line = null!;

    private readonly List<ConnectBehavior> linked = []; // of the first side
    private ConnectBehavior? start;
    private LineRenderer? curLineRenderer;

    protected override void OnCreate()
    {
        base.OnCreate();
        EventManager.Instance.AddListener<ConnectBehavior>(EventDefine.STARTCONNECT, Begin);
        EventManager.Instance.AddListener<Vector3>(EventDefine.ONCONNECT, Follow);
        EventManager.Instance.AddListener<ConnectBehavior>(EventDefine.OVERCONNECT, Meet);
        EventManager.Instance.AddListener(EventDefine.ENDCONNECT, End);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EventManager.Instance.RemoveListener<ConnectBehavior>(EventDefine.STARTCONNECT, Begin);
        EventManager.Instance.RemoveListener<Vector3>(EventDefine.ONCONNECT, Follow);
        EventManager.Instance.RemoveListener<ConnectBehavior>(EventDefine.OVERCONNECT, Meet);
        EventManager.Instance.RemoveListener(EventDefine.ENDCONNECT, End);
    }

    private static void Draw(LineRenderer line, Vector3 from, Vector3 to)
    {
        line.Points.Clear();
        line.Points.Add(from);
        line.Points.Add(to);
    }

    private void Begin(ConnectBehavior from)
    {
        if (from.Partner != null)
            Cut(from);
        start = from;
        curLineRenderer = Scene.Create(Line, Object);
        curLineRenderer.Object.Active = true;
        Draw(curLineRenderer, from.Place, from.Place);
    }

    private void Follow(Vector3 finger)
    {
        if (start != null && curLineRenderer != null)
            Draw(curLineRenderer, start.Place, finger);
    }

    private void Meet(ConnectBehavior other)
    {
        if (start == null || curLineRenderer == null || other.aOrb == start.aOrb || other.Partner != null)
            return;

        var first = start.aOrb ? start : other;
        Draw(curLineRenderer, start.Place, other.Place);
        (start.Partner, other.Partner, start.Line, other.Line) = (other, start, curLineRenderer, curLineRenderer);
        (start, curLineRenderer) = (null, null);
        linked.Add(first);
        Check(first);
    }

    private void Check(ConnectBehavior first)
    {
        var isRight = winTable.Contains(new Vector2(first.index, first.Partner!.index));
        var color = isRight ? right : wrong;
        first.Line!.SetColors(color, color);
        first.Mark(isRight);
        first.Partner.Mark(isRight);
        if (!isRight)
            Refuse((first.Place + first.Partner.Place) / 2);
        else if (linked.Count == winTable.Count && linked.TrueForAll(link => winTable.Contains(new Vector2(link.index, link.Partner!.index))))
            Pass();
    }

    private void End()
    {
        if (curLineRenderer != null)
            curLineRenderer.Object.Destroy();
        (start, curLineRenderer) = (null, null);
    }

    private void Cut(ConnectBehavior one)
    {
        var other = one.Partner!;
        linked.Remove(one.aOrb ? one : other);
        one.Line!.Object.Destroy();
        one.Mark(null);
        other.Mark(null);
        (one.Partner, other.Partner, one.Line, other.Line) = (null, null, null, null);
    }
}
