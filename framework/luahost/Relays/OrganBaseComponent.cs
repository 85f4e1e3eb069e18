using Engine;

/// <summary>A kind of organ, and what scripts know about it.</summary>
public sealed class OrganComponentData
{
    public const string tips = "运行参数";

    public string componentType = "Unknown";
    public string? data;
}

/// <summary>Marks an object as an organ, which <see cref="ActionInfoList"/> recognises in contacts.</summary>
public sealed class OrganBaseComponent : Component
{
    public List<OrganComponentData> componentSet = [];

    [NotStored]
    public Action<AnimationEvent>? NotifyLuaEventHandler;

    /// <summary>Called by clips.</summary>
    public void NotifyLuaEvent(AnimationEvent animationEvent) => NotifyLuaEventHandler?.Invoke(animationEvent);

    protected override void OnDestroy() => NotifyLuaEventHandler = null;
}
