using System.Numerics;
using Engine;
using Races;
using Vesk.MiniGameBase;

namespace WheelScribble;

/// <summary>The slate: what the finger draws on it becomes the player's wheels when it is lifted.</summary>
public sealed class Drawline : Component, IPointerDown, IDrag, IPointerUp
{
    private const int MostPoints = 250;
    private const float Spacing = 30; // of the points that make a wheel
    private const float FinestMove = 6;

    private readonly List<Vector2> linesPoint = [];
    private int whole; // points of the line, when it became wheels
    private bool ondraw;
    private float silence;

    public DrawnStroke Line = null!;

    /// <summary>Of the line while it is drawn, and when it has become wheels.</summary>
    public Color Fresh;
    public Color Used;

    /// <summary>Plays while chalk moves.</summary>
    public SoundSource Chalk = null!;

    public UIGuide Guide = null!;

    public CountDown CountDown = null!;

    private static TireCreate Player => MyGameManager.Instance.changjcaozuo;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (ondraw || Player.reachend)
            return;

        ondraw = true;
        Line.Clear();
        Line.Color = Fresh;
        Add(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (ondraw)
            Add(pointer);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (!ondraw)
            return;

        Add(pointer);
        ondraw = false;
        Chalk.Stop();
        if (Player.reachend)
        {
            Line.Clear();
            return;
        }

        Thin();
        if (linesPoint.Count < 3)
        {
            Line.Clear();
            Refusal.Show(Object);
            return;
        }

        Player.CreateTire(new ListView<Vector2>(linesPoint));
        whole = Line.Points.Count;
        Line.Color = Used;
        Guide.Stop();
        CountDown.Begin();
    }

    protected override void OnTouchCancel()
    {
        if (!ondraw)
            return;

        ondraw = false;
        Chalk.Stop();
        Line.Clear();
    }

    protected override void OnUpdate()
    {
        if (Player.reachend && Line.Points.Count > 0)
            Line.Clear();
        if (!ondraw) // what burns on the wheels goes from the slate, too
            Line.Shorten((int)MathF.Ceiling(whole * MathF.Min(Player.lun1.Spared, Player.lun2.Spared)));
        silence += Time.Step;
        if (Chalk.IsPlaying && silence > 0.17f)
            Chalk.Stop();
    }

    private void Add(PointerEvent pointer)
    {
        var area = ((UiRect)Transform).Rect;
        if (((UiRect)Transform).LocalPoint(pointer.Position) is not { } point)
            return;

        point = Vector2.Clamp(point, area.Min, area.Max);
        if (Line.Points.Count > MostPoints || (Line.Points.Count > 0 && Vector2.Distance(point, Line.Points[^1]) < FinestMove))
            return;

        Line.Add(point);
        silence = 0;
        if (!Chalk.IsPlaying && Line.Points.Count > 1)
            Chalk.Play();
    }

    /// <summary>Takes points at like distances, however fast the finger was.</summary>
    private void Thin()
    {
        linesPoint.Clear();
        linesPoint.Add(Line.Points[0]);
        foreach (var point in Line.Points)
        {
            var last = linesPoint[^1];
            var pieces = (int)(Vector2.Distance(point, last) / Spacing);
            for (var i = 1; i <= pieces; i++)
                linesPoint.Add(Vector2.Lerp(last, point, (float)i / pieces));
        }

        if (Line.Points[^1] != linesPoint[^1])
            linesPoint.Add(Line.Points[^1]);
    }
}
