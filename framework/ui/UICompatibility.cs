using Engine;

/// <summary>Templates have it so that gestures may begin over UI elements. Here each gesture decides that for itself.</summary>
public class UICompatibility : Component
{
    public void SetCompatibility(bool value)
    {
    }
}
