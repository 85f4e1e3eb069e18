namespace Engine;

/// <summary>A state of an <see cref="Animator"/> that is on.</summary>
/// <param name="Time">How often its clip has run: 0.5 is its middle, 2.5 the middle of its third loop.</param>
/// <param name="Length">The seconds of its clip.</param>
public readonly record struct StateInfo(string Name, float Time, float Length, bool IsLooping)
{
    public bool Is(string name) => Name == name;
}

/// <summary>Moves its object and the children by the clips of a controller, from state to state.</summary>
public sealed class Animator : Component, IAnimated
{
    /// <summary>1 is the usual one; 0 stands still, below 0 it runs backwards.</summary>
    public float Speed = 1;

    /// <summary>Whether it runs on while the game stands still.</summary>
    public bool InRealTime;

    private readonly Dictionary<string, float> parameters = [];
    private readonly List<AnimationEvent> passed = [];
    private readonly List<LayerPlay> layers = [];
    private AnimatorController? controller;
    private Pose? pose;
    private PoseValues? values;

    /// <summary>Another one begins anew, with the values of parameters that both have.</summary>
    [Stored]
    public AnimatorController? Controller
    {
        get => controller;
        set
        {
            if (ReferenceEquals(controller, value)) // a destroyed one equals null
                return;

            Release();
            controller = value;
        }
    }

    public int LayerCount => Layers.Count;

    private List<LayerPlay> Layers
    {
        get
        {
            if (layers.Count == 0 && controller != null)
                Begin(controller);
            return layers;
        }
    }

    /// <summary>Goes to a state at once.</summary>
    /// <param name="time">The part of its clip at which it begins, from 0 to 1. Without one, a state that is on goes on.</param>
    public void Play(string state, int layer = 0, float? time = null)
    {
        if (!(layer < Layers.Count && layers[layer].Play(state, time)))
            Log.Warning($"{this}: there is no state \"{state}\" in layer {layer}");
    }

    /// <summary>Goes to a state within some seconds; until then, both are mixed.</summary>
    public void CrossFade(string state, float seconds, int layer = 0, float? time = null)
    {
        if (!(layer < Layers.Count && layers[layer].Fade(state, seconds, time)))
            Log.Warning($"{this}: there is no state \"{state}\" in layer {layer}");
    }

    /// <summary>The state that is on; during a cross-fade, the one that is being left.</summary>
    public StateInfo GetState(int layer = 0) => layer < Layers.Count ? layers[layer].Current : new StateInfo("", 0, 0, false);

    /// <summary>The state to which a cross-fade leads, or null.</summary>
    public StateInfo? GetNextState(int layer = 0) => layer < Layers.Count ? layers[layer].Next : null;

    public bool IsIn(string state, int layer = 0) => GetState(layer).Name == state;

    public float GetLayerWeight(int layer) => Layers[layer].Weight;

    public void SetLayerWeight(int layer, float weight) => Layers[layer].Weight = weight;

    public float GetFloat(string name) => parameters.TryGetValue(name, out var value) ? value : FirstValue(name);

    public int GetInt(string name) => (int)GetFloat(name);

    public bool GetBool(string name) => GetFloat(name) != 0;

    public void SetFloat(string name, float value) => parameters[name] = value;

    public void SetInt(string name, int value) => parameters[name] = value;

    public void SetBool(string name, bool value) => parameters[name] = value ? 1 : 0;

    /// <summary>Sets a parameter that the next change of state uses up.</summary>
    public void SetTrigger(string name) => parameters[name] = 1;

    public void ResetTrigger(string name) => parameters[name] = 0;

    /// <summary>Goes on by some seconds at once, even by 0, and moves everything to where it belongs then.</summary>
    public void Advance(float seconds)
    {
        if (Layers.Count == 0)
            return;

        for (var i = 0; i < layers.Count; i++)
            layers[i].Advance(seconds * Speed, passed);
        if (pose == null || values == null)
            return; // a hook has changed the controller

        pose.Rest(values);
        foreach (var layer in layers)
            layer.Apply(values);
        pose.Write(values);
        AnimationEvent.CallAll(passed, Object);
    }

    internal bool Allows(AnimatorWay way)
    {
        foreach (var condition in way.Conditions)
            if (!condition.Holds(GetFloat(condition.Parameter)))
                return false;
        return way.Conditions.Count > 0 || way.After >= 0;
    }

    internal void UseUp(AnimatorWay way)
    {
        foreach (var condition in way.Conditions)
            if (controller!.Triggers.Contains(condition.Parameter))
                parameters[condition.Parameter] = 0;
    }

    void IAnimated.Animate() => Advance(InRealTime ? Time.RealStep : Time.Step);

    /// <summary>An object that was hidden begins anew; a component that was only disabled goes on.</summary>
    protected internal override void OnDisable()
    {
        if (!Object.ActiveInScene)
            layers.Clear();
    }

    private protected override void Register() => Steps.Animate.Add(this);

    private void Begin(AnimatorController controller)
    {
        if (pose == null || values == null)
        {
            pose = new Pose(Object, controller.Clips);
            values = pose.MakeValues();
        }

        foreach (var layer in controller.Layers)
            layers.Add(new LayerPlay(this, layer, pose));
        for (var i = 0; i < layers.Count; i++)
            layers[i].Begin();
    }

    /// <summary>Lets go of the objects, which take their own values again.</summary>
    private void Release()
    {
        if (pose != null && values != null)
        {
            pose.Rest(values);
            pose.Write(values);
        }

        (pose, values) = (null, null);
        layers.Clear();
    }

    private float FirstValue(string name)
    {
        if (controller == null)
            return 0;
        if (controller.Floats.TryGetValue(name, out var number))
            return number;
        if (controller.Ints.TryGetValue(name, out var whole))
            return whole;
        return controller.Bools.TryGetValue(name, out var isTrue) && isTrue ? 1 : 0;
    }
}
