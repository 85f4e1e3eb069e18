using Engine;

namespace War.Battle;

#pragma warning disable IDE1006 // scripts know it by this name
/// <summary>What a clip does, with a name by which settings for it are found.</summary>
public interface iEditClip
#pragma warning restore IDE1006
{
    string configId { get; set; }
}

/// <summary>Settings that clips of many timelines share.</summary>
public class TimelineConfig<T> : DataAsset where T : new()
{
    public T config = new();
}

public sealed class EventAsset : TimelineConfig<EventBehaviour>;

/// <summary>A clip that takes its settings from such an asset while the timeline is made. It plays nothing itself.</summary>
public class EditClip<T, TConfig> : ClipAsset where T : ClipBehaviour, iEditClip, new() where TConfig : TimelineConfig<T>
{
    public T Template { get; set; } = new();

    public string ConfigId
    {
        get => Template.configId;
        set => Template.configId = value;
    }

    public virtual string GroupId() => "default";

    public override ClipBehaviour CreateBehaviour(Director director) => new DefaultMixerBehaviour();
}
