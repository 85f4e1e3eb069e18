/*
 * Plays clips on the figure that an Exhibit shows and remembers what it wears. The Exhibit must
 * have shown the path before this is made, as Clips is read from the figure once, at the start.
 */
using Engine;

namespace Showcase.Kit;

/// <summary>A figure on the stage, with what it does and wears.</summary>
internal sealed class DressedFigure(Exhibit stage, string path)
{
    private const string Wear = "wear-";

    private readonly string folder = Path.ChangeExtension(path, null);
    private readonly List<string> worn = [];
    private string? clip;

    public IReadOnlyList<string> Clips { get; } = [.. stage.Shown!.Get<Animation>().Clips.Select(clip => clip.Name)];

    /// <summary>
    /// Found by file name: wear-hat.clip gives "hat".
    /// </summary>
    public IReadOnlyList<string> Gear => [.. Directory.GetFiles(Path.Combine(Assets.Folder, folder), Wear + "*").Order(StringComparer.Ordinal)
        .Select(file => Path.GetFileNameWithoutExtension(file)[Wear.Length..])];

    public void Play(string name)
    {
        clip = name;
        Replay();
    }

    /// <returns>Whether it is worn now.</returns>
    public bool PutOnOrOff(string gear)
    {
        var isPutOn = !worn.Remove(gear);
        if (isPutOn)
            worn.Add(gear);
        stage.Show(path); // a fresh one, which wears nothing
        // Sampled in the order they were put on, so a later piece wins where two set the same
        // thing.
        foreach (var piece in worn)
            Assets.Get<AnimationClip>($"{folder}/{Wear}{piece}.clip").Sample(stage.Shown!, 0);
        Replay();
        return isPutOn;
    }

    public void Replay() => stage.Shown!.Get<Animation>().Play(clip);
}
