using System.Numerics;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Behaviour;

/// <summary>Shows effects at its object when animations tell of their events.</summary>
public sealed class AnimatorEffectByEvent : Component
{
    private readonly Dictionary<string, EffectItem> effects = [];

    /// <param name="resPath">Its template, without the ending.</param>
    /// <param name="delayDestroy">Seconds for which it is seen.</param>
    public void AddEventEffect(string eventName, string resPath, float delayDestroy, Vector3 offsetPos, Vector3 offsetAngle) =>
        effects[eventName] = new EffectItem(resPath, delayDestroy, offsetPos, offsetAngle);

    public void AddEventEffect(string eventName, string resPath, float delayDestroy, float posX, float posY, float posZ, float angleX, float angleY, float angleZ) =>
        AddEventEffect(eventName, resPath, delayDestroy, new Vector3(posX, posY, posZ), new Vector3(angleX, angleY, angleZ));

    /// <summary>May be called by a clip.</summary>
    public void OnEffectEventCall(string eventName)
    {
        if (!effects.TryGetValue(eventName, out var item))
            return;

        var effect = ResourceLoad.LoadTemplate(item.resPath);
        if (effect == null)
            return;

        effect.Transform.Position = Transform.PointToWorld(item.offsetPos);
        effect.Transform.Angles = Transform.Angles + item.offsetAngle;
        RecycleManager.Instance.RecycleDelay(item.delayDestroy, effect.Transform);
    }

    private sealed record EffectItem(string resPath, float delayDestroy, Vector3 offsetPos, Vector3 offsetAngle);
}

/// <summary>Tells the effects of its object when its animator comes into a state.</summary>
[Needs(typeof(Animator))]
[Needs(typeof(AnimatorEffectByEvent))]
public sealed class StateEnterHook : Component
{
    public string stateName = "";

    private Animator animator = null!;
    private bool isIn;

    protected override void OnCreate() => animator = Get<Animator>();

    protected override void OnUpdate()
    {
        var wasIn = isIn;
        isIn = animator.IsIn(stateName);
        if (isIn && !wasIn)
            Get<AnimatorEffectByEvent>().OnEffectEventCall(stateName);
    }
}
