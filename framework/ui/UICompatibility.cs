using Engine;

/// <summary>Whether gestures may begin over UI elements.</summary>
public class UICompatibility : Component
{
    internal static bool LetsGesturesPass => Statics<State>.Now.LetsGesturesPass;

    public void SetCompatibility(bool value) => Statics<State>.Now.LetsGesturesPass = value;

    private sealed class State { public bool LetsGesturesPass; }
}
