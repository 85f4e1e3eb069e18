using System.Numerics;
using Engine;
using War.Script;

namespace War.Battle;

/// <summary>Brings taps on the stage to whoever asked last, until somebody takes them.</summary>
public sealed class BattleInput : Component
{
    public BattleComponentHub? hub;

    /// <summary>Tells whether it has taken the tap, which is in pixels.</summary>
    public delegate bool ClickHandler(Vector2 position);

    /// <summary>Whether any stage hears taps.</summary>
    public static bool s_EnableInput
    {
        get => Statics<State>.Now.IsOn;
        set => Statics<State>.Now.IsOn = value;
    }

    public List<ClickHandler> clickHandlers { get; set; } = [];

    public void RegisterOnClickHandler(ClickHandler handler) => clickHandlers.Add(handler);

    public void DeregisterOnClickHandler(ClickHandler handler) => clickHandlers.Remove(handler);

    public void ExcuteOnClick(Vector2 pos)
    {
        var isTaken = false;
        for (var i = clickHandlers.Count - 1; i >= 0 && !isTaken; i--)
            if (i < clickHandlers.Count) // handlers take themselves off
                Guarded.Call(handler => isTaken = handler(pos), clickHandlers[i]);
    }

    /// <summary>A tap is the end of the only touch.</summary>
    public void UpdateTouch()
    {
        if (Input.Touches.Count == 1 && Input.Touches[0].Phase == TouchPhase.Ended)
            ExcuteOnClick(Input.Touches[0].Position);
    }

    protected override void OnUpdate()
    {
        if (s_EnableInput)
            UpdateTouch();
    }

    protected override void OnDestroy() => clickHandlers.Clear(); // a script's may know the stage, and would keep it for ever

    private sealed class State
    {
        public bool IsOn = true;
    }
}
