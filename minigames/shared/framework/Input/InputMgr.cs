using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>The flow of a game's level, registered as "ProgressMgr".</summary>
public interface IProgressMgr
{
    string? state { get; }

    /// <summary>Begins the run, if the level is ready for it.</summary>
    void FireBeginRun();
}

/// <summary>Lets a tap anywhere begin the run.</summary>
public abstract class InputMgr<TGame> : BraskSceneSingleton<TGame, InputMgr<TGame>> where TGame : BraskGame<TGame>
{
    public void ClickScreen(Vector2 screenPosition)
    {
        if (BraskGame<TGame>.GetMgrByName("ProgressMgr") is IProgressMgr { state: "gamePre" } flow)
            flow.FireBeginRun();
    }

    protected override void OnUpdate()
    {
        if (Input.WasPressed(Key.MouseLeft))
            ClickScreen(Input.Pointer);
    }
}

/// <summary>Tells what a finger does on its object, which mostly fills the screen.</summary>
public abstract class DivaInputMgr<TGame> : BraskSceneSingleton<TGame, DivaInputMgr<TGame>>, IPointerDown, IPointerUp, IBeginDrag, IDrag, IEndDrag
    where TGame : BraskGame<TGame>
{
    /// <summary>Told how far the finger went since the last frame, in parts of the screen's width and height.</summary>
    public Action<Vector2>? onDrag;
    public Action? onPointerDown;
    public Action? onPointerUp;

    /// <summary>The finger that is down, or null.</summary>
    public PointerEvent? ped { get; private set; }

    public void OnPointerDown(PointerEvent pointer)
    {
        ped = pointer;
        onPointerDown?.Invoke();
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        onPointerUp?.Invoke();
        ped = null;
    }

    public void OnBeginDrag(PointerEvent pointer) => ped = pointer;

    public void OnDrag(PointerEvent pointer)
    {
        onDrag?.Invoke(pointer.Delta / new Vector2(Screen.Width, Screen.Height));
        ped = pointer;
    }

    public void OnEndDrag(PointerEvent pointer) => ped = null;
}
