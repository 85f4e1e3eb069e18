using Engine;

namespace CartScribble;

/// <summary>Has one material when it is in, and another when it is out. It changes at once.</summary>
public sealed class TweenMaterial : Component
{
    private bool state;

    public Material valueIn = null!;
    public Material valueOut = null!;
    public bool startState = true;

    public bool State
    {
        get => state;
        set
        {
            state = value;
            Get<MeshRenderer>().Material = value ? valueIn : valueOut;
        }
    }

    public void In() => State = true;

    public void Out() => State = false;

    public void Switch() => State = !State;

    protected override void OnCreate() => State = startState;
}
