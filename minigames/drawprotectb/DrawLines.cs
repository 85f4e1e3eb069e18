using System.Numerics;
using DrawProtect;
using Engine;

namespace DrawProtectB;

/// <summary>The line ends at whatever is in the way, and goes on by itself once the way to the finger is clear.</summary>
public sealed class DrawLines : DrawProtect.DrawLines
{
    // Here, things that nobody bumps into are in the way too.
    private static readonly int[] levelsWithTriggers = [24, 36, 38, 46, 48];

    /// <summary>Lies between the end of the line and the finger while something is in the way.</summary>
    public LineRenderer? m_StopLine;

    /// <summary>The bag from which the icing comes.</summary>
    public Transform? Bag;

    private bool is_hix;

    protected override bool MindsTriggers => is_hix;

    /// <summary>The longer, the redder.</summary>
    public void SetStopLinePos(Vector3 origin, Vector3 end)
    {
        if (m_StopLine == null)
            return;

        var white = 1 - Math.Clamp(Vector3.Distance(origin, end), 0, 1);
        m_StopLine.SetColors(new Color(1, white, white, 0.6f), new Color(1, white, white, 0.6f));
        m_StopLine.Points.Clear();
        m_StopLine.Points.Add(origin with { Y = 0.03f });
        m_StopLine.Points.Add(end with { Y = 0.03f });
        m_StopLine.Object.Active = true;
    }

    protected override void OnStart()
    {
        base.OnStart();
        is_hix = levelsWithTriggers.Contains(ProtectLevel.Ins.levelId);
        OnStop();
    }

    protected override void Draw()
    {
        if (!isdown && !CantDraw)
            return;
        if (FindUnderFinger(mask) is not { } place)
            return;

        if (CantDraw && CanGoOn && IsFree(place))
            GoOn();
        if (isdown && !TryDrawTo(place))
            Block(lastPos + (Vector3.Normalize(place - lastPos) * (FindOnWay(place)?.Distance ?? 0)));
        if (CantDraw)
            SetStopLinePos(cross.Position, place);
        else
            HideStopLine();

        if (Bag == null)
            return;

        Bag.Object.Active = true;
        Bag.Position = (CanGoOn ? lastPos : cross.Position) with { Y = 0.14f };
    }

    protected override void OnStop()
    {
        HideStopLine();
        if (Bag != null)
            Bag.Object.Active = false;
    }

    private void HideStopLine()
    {
        if (m_StopLine != null)
            m_StopLine.Object.Active = false;
    }
}
