using System.Text.Json;

namespace Engine;

/// <summary>
/// Groups of sounds with volumes of their own; those of the groups above them hold too. Volumes are set by name, in
/// decibels: 0 leaves sounds as they are, -80 is silence.
/// </summary>
/// <example><code>{ "Groups": { "Master": "VolumeMaster", "Master/Music": "VolumeMusic" }, "Volumes": { "VolumeMusic": -6 } }</code></example>
public sealed class SoundMixer : DataAsset, IStoredHooks
{
    /// <summary>The path of each group, and the name of its volume, or "" if nobody changes it.</summary>
    public Dictionary<string, string> Groups = [];

    /// <summary>The volumes by their names; those that aren't here are 0.</summary>
    public Dictionary<string, float> Volumes = [];

    /// <summary>How loud the sounds of a group become together, those of the groups below it included. In others, they add up.</summary>
    public Dictionary<string, float> Loudest = [];

    private readonly List<MixerGroup> groups = [];

    /// <summary>The groups whose path has that in it, as "Master/SFX" or "SFX", and those below them. The first is the highest.</summary>
    public List<MixerGroup> FindGroups(string path) =>
        groups.FindAll(group => $"/{group.Path}/".Contains($"/{path.Trim('/')}/", StringComparison.Ordinal));

    /// <returns>Whether there is a volume of that name.</returns>
    public bool SetVolume(string name, float decibels)
    {
        if (!Groups.ContainsValue(name))
            return false;

        Volumes[name] = decibels;
        foreach (var group in groups)
            group.Refresh();
        return true;
    }

    public float GetVolume(string name) => Volumes.GetValueOrDefault(name);

    void IStoredHooks.AfterRead()
    {
        foreach (var path in Groups.Keys.Order(StringComparer.Ordinal)) // those above come first
        {
            var above = path.LastIndexOf('/') is > 0 and var end ? path[..end] : "";
            groups.Add(new MixerGroup(this, path, groups.Find(group => group.Path == above)));
        }
    }
}

/// <summary>One group of a <see cref="SoundMixer"/>. In files: the mixer's path and its own, as in "common/game.mixer/Master/SFX".</summary>
public sealed class MixerGroup
{
    private const float Silence = -80;

    private readonly MixerGroup? parent;
    private float volume;

    internal MixerGroup(SoundMixer mixer, string path, MixerGroup? parent)
    {
        (Mixer, Path, this.parent) = (mixer, path, parent);
        Leveller = mixer.Loudest.TryGetValue(path, out var loudest) ? new Leveller(loudest) : parent?.Leveller;
        Refresh();
    }

    public SoundMixer Mixer { get; }

    public string Path { get; }

    /// <summary>Whether its sounds wait where they are, as in a pause; so do those of a group below one that is held.</summary>
    public bool IsHeld { get => field || parent is { IsHeld: true }; set; }

    /// <summary>A factor for its sounds, beside the volumes, which are the player's.</summary>
    public float Loudness { get; set; } = 1;

    /// <summary>By how much it makes sounds louder, groups above it included.</summary>
    internal float Gain => volume * Loudness * (parent?.Gain ?? 1);

    internal Leveller? Leveller { get; }

    internal void Refresh()
    {
        var decibels = Mixer.GetVolume(Mixer.Groups[Path]);
        volume = decibels <= Silence ? 0 : MathF.Pow(10, decibels / 20);
    }
}

internal sealed class MixerKind() : RecordKind<SoundMixer>(MixerGroupFormat.Ending);

internal sealed class MixerGroupFormat : ValueFormat
{
    public const string Ending = ".mixer";

    protected override bool HasNull => true;

    protected override object? ReadValue(StoredNode node, object? old, StoredReader reader)
    {
        var end = node.Kind == NodeKind.Scalar ? node.Text.IndexOf(Ending + "/", StringComparison.Ordinal) : -1;
        if (end < 0)
            return reader.Expected("a mixer's path and that of its group", node, old);

        var mixer = Assets.Find<SoundMixer>(node.Text[..(end + Ending.Length)]);
        var found = mixer == null ? [] : mixer.FindGroups(node.Text[(end + Ending.Length)..]);
        if (found.Count == 0)
            reader.Report(node, $"there is no group \"{node.Text}\"");
        return found.FirstOrDefault();
    }

    public override void Write(Utf8JsonWriter writer, object? value) => writer.WriteNullValue();
}
