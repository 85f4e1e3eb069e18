using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace DrawProtect;

/// <summary>The hand that shows where to draw in the first levels. It leaves as soon as the monsters come.</summary>
public sealed class Guide : Component
{
    public int LastLevel = 3;

    protected override void OnStart()
    {
        if (ProtectLevel.Ins.levelId > LastLevel)
            Object.Active = false;
    }

    protected override void OnUpdate()
    {
        if (MonsterMove.canMove)
            Get<PointingHand>().Done();
    }
}

/// <summary>That of later levels, for those who have often lost: it shows walls that hold, each when its turn has come.</summary>
public sealed class LateGuide : Component
{
    private const int Often = 3;

    private IReadOnlyList<SceneObject> walls = [];
    private int next;

    protected override void OnStart()
    {
        walls = Scene.Find("Hint")!.Children;
        if (MiniGameEntry.Losses < Often || walls.Count == 0)
            Object.Active = false;
        else
            ShowNext();
    }

    protected override void OnUpdate()
    {
        if (DrawLines.nDrawtime >= next)
            ShowNext();
    }

    private void ShowNext()
    {
        if (next < walls.Count)
            Get<PointingHand>().Show([.. walls[next].Children.Select(static point => point.Transform)]);
        else
            Get<PointingHand>().Done();
        next++;
    }
}

/// <summary>Fireworks for those who are safe.</summary>
public sealed class firework : Component
{
    protected override void OnUpdate()
    {
        if (!CountDown.CountOver)
            return;

        foreach (var side in Object.Children)
            side.Active = true;
        Enabled = false;
    }
}

/// <summary>A word before the level. Nobody can draw until it is read.</summary>
public sealed class GuideCanvas : Component
{
    /// <summary>Tells how to go on, once that is possible.</summary>
    public SceneObject clickClose = null!;

    private DrawLines _drawLines = null!;

    public void ShowGuide() => clickClose.Active = true;

    protected override void OnStart()
    {
        foreach (var part in Object.Children)
            part.Active = part != clickClose;
        _drawLines = Scene.Get<DrawLines>();
        _drawLines.Enabled = false;
        Transform.LocalScale = Vector3.Zero;
        Transform.ScaleTo(1, 1).OnComplete(ShowGuide);
    }

    protected override void OnUpdate()
    {
        if (!clickClose.Active || !Input.WasPressed(Key.MouseLeft))
            return;

        _drawLines.Enabled = true;
        Object.Active = false;
    }
}

/// <summary>Points at something until the first line is drawn.</summary>
public sealed class location : Component
{
    protected override void OnUpdate()
    {
        if (DrawLines.nDrawtime > 0)
            Object.Active = false;
    }
}

/// <summary>Grows out of nothing, to one and a half times its size.</summary>
public sealed class ScaleAnim : Component
{
    private const float Duration = 1.5f;

    protected override void OnStart()
    {
        Transform.LocalScale = Vector3.Zero;
        Transform.ScaleTo(Duration, Duration).Ease(Ease.Linear);
    }
}

/// <summary>Shows how a level has ended, where a template has pictures for that.</summary>
public sealed class Panel : Component
{
    public SceneObject Vic = null!;
    public SceneObject Fal = null!;

    public void Victory() => (Vic.Active, Fal.Active) = (true, false);

    public void Failed() => (Vic.Active, Fal.Active) = (false, true);
}
