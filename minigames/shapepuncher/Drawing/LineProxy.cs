using System.Numerics;
using Engine;

namespace ShapePuncher;

public enum ItemState
{
    None,
    Use,
}

/// <summary>A drawn line. It hangs before the camera, fades, and is used again.</summary>
public sealed class LineProxy : Component
{
    private const float HIDE_TIME = 1;
    private const float Distance = 8; // before the camera
    private const float Fall = 1.2f; // how far a shape sinks that means nothing
    private const int Longest = 100; // points: whoever steers on and on would cover the picture

    public LineRenderer lineRender = null!;
    public LineRenderer Rim = null!;
    public Color Grey = new(0.62f, 0.67f, 0.78f);

    private Color lineColor;
    private Color rimColor;
    private bool isHide;
    private bool isUnknown;
    private float curTime;

    public ItemState State { get; private set; }

    /// <summary>Begins a line.</summary>
    public void SetData(Vector2 seen)
    {
        (State, isHide, isUnknown, curTime) = (ItemState.Use, false, false, 0);
        Object.Active = true;
        Transform.LocalPosition = default;
        lineRender.Points.Clear();
        Rim.Points.Clear();
        SetAlpha(1);
        Add(seen);
    }

    public void Add(Vector2 seen)
    {
        var place = Transform.PointToLocal(Camera.Main!.ScreenToWorld(seen, Distance));
        foreach (var points in (ReadOnlySpan<List<Vector3>>)[lineRender.Points, Rim.Points])
        {
            if (points.Count == Longest)
                points.RemoveAt(0);
            points.Add(place);
        }
    }

    /// <param name="isUnknown">It looked like a shape, but is none: it turns grey and falls.</param>
    public void HideLine(bool isUnknown)
    {
        (isHide, this.isUnknown) = (true, isUnknown);
        if (isUnknown)
            SoundMgr.Instance.Play("error");
    }

    protected override void OnCreate() => (lineColor, rimColor) = (lineRender.Colors.Keys[0].Color, Rim.Colors.Keys[0].Color);

    protected override void OnUpdate()
    {
        if (!isHide)
            return;

        curTime += Time.Step;
        if (isUnknown)
            Transform.LocalPosition = new Vector3(0, -Fall * curTime * curTime, 0);
        SetAlpha(MathF.Max(1 - (curTime / HIDE_TIME), 0));
        if (curTime < HIDE_TIME)
            return;

        State = ItemState.None;
        Object.Active = false;
    }

    private void SetAlpha(float alpha)
    {
        var (line, rim) = ((isUnknown ? Grey : lineColor) with { A = alpha }, (isUnknown ? Grey : rimColor) with { A = alpha });
        lineRender.SetColors(line, line);
        Rim.SetColors(rim, rim);
    }
}
