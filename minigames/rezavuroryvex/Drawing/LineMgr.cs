using System.Numerics;
using BraskG;
using Engine;
using Vesk.MiniGameBase;

namespace RezaVuRorYVEX;

/// <summary>Draws the line. When the finger is lifted, it falls, and the show begins.</summary>
public sealed class LineMgr : BraskSceneSingleton<BraskGame, LineMgr>
{
    public DrawnLine Template = null!;

    /// <summary>Heard while the finger draws.</summary>
    public SoundSource Pen = null!;

    /// <summary>Heard where something is in the way.</summary>
    public SoundClip Blocked = null!;

    /// <summary>Heard when the line is let go.</summary>
    public SoundClip Dropped = null!;

    private SaveAllMgr mgr = null!;
    private ViveDiduDirInputMgr input = null!;
    private DrawnLine? line;
    private Vector2? last;
    private bool isCanTouch;
    private bool isBlocked;

    private bool IsOpen => mgr != null && mgr.IsGaming && !mgr.IsShowing;

    /// <summary>Takes the line away.</summary>
    public void ResetGame()
    {
        (isCanTouch, last) = (false, null);
        Pen.Stop();
        if (line != null)
            line.Object.DestroyNow();
        line = null;
    }

    /// <summary>Where the finger is, in the plane of the stage.</summary>
    public Vector2 InputToWorldPos()
    {
        var camera = BraskGame.Instance!.mainCam!;
        var ray = camera.RayThrough(input.ped!.Position);
        var place = ray.Origin + (ray.Direction * ((Transform.Position.Z - ray.Origin.Z) / ray.Direction.Z));
        return new Vector2(place.X, place.Y);
    }

    protected override void OnStart() => BraskGame.RegisterOnAsyncInited(() =>
    {
        mgr = BraskGame.GetMgr<SaveAllMgr>()!;
        input = BraskGame.GetMgr<ViveDiduDirInputMgr>()!;
        input.onPointerDown += Press;
        input.onPointerUp += Release;
        input.onDrag += Drag;
    });

    private void Press()
    {
        if (!IsOpen)
            return;

        var thing = Physics2D.FindAt(InputToWorldPos());
        if (thing != null)
        {
            Refusal.Show(thing.Object);
            return;
        }

        (isCanTouch, isBlocked) = (true, false);
        mgr.EndGuide();
        Pen.Play();
        VibrationMgr.Vibrate(HapticType.SoftImpact);
    }

    private void Drag(Vector2 step)
    {
        if (!IsOpen || !isCanTouch)
            return;

        var point = InputToWorldPos();
        var isFree = Physics2D.FindAt(point) == null && (last == null || Physics2D.CastLine(last.Value, point) == null);
        if (!isFree && !isBlocked)
            Pen.PlayOneShot(Blocked);
        isBlocked = !isFree;
        if (isBlocked)
            return;

        if (line == null)
            line = Scene.Create(Template, Object);
        if (!line.DrawTo(point))
            return;

        last = point;
        VibrationMgr.Vibrate(HapticType.LightImpact);
    }

    private void Release()
    {
        if (!IsOpen || !isCanTouch)
            return;

        isCanTouch = false;
        Pen.Stop();
        if (Input.IsCanceled || line == null || line.Length == 0)
        {
            ResetGame();
            return;
        }

        line.Release().Mass = line.Length;
        Pen.PlayOneShot(Dropped);
        VibrationMgr.Vibrate(HapticType.SoftImpact);
        mgr.StartShowing();
    }
}

/// <summary>Hurts the man if it falls on him.</summary>
public sealed class Line : Component
{
    private bool hasLanded;

    protected override void OnContactBegin2D(Contact2D contact)
    {
        Player.Sadden(contact);
        if (!hasLanded)
            Get<SoundSource>().Play();
        hasLanded = true;
    }
}
