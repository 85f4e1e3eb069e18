using Engine;
using Vesk.MiniGameBase;

namespace CartScribble;

/// <summary>Tells what the pointer does to it. How it looks when it is pressed is up to the <see cref="Button"/> beside it.</summary>
public sealed class UIButton : PointerEvents
{
    /// <summary>What the <see cref="EventManager"/> tells after a click, if anything.</summary>
    public string eventName = "";

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        if (eventName != "")
            EventManager.instance.EmitEvent(eventName);
    }
}
