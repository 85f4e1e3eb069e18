namespace Pack.Sounds;

/// <summary>A sound effect: layers, and what is done to their sum.</summary>
internal sealed class Recipe
{
    public string About = "";
    public Layer[] Layers = [];
    public float Loop;
    public float Drive;
    public float[] Echo = [];
    public float Room = 0.12f;
    public float Level;

    public Audio Render(Voice voice)
    {
        var sound = new Audio([Together(voice)], Loop > 0);
        if (Drive > 0)
            Master.Thicken(sound, Drive);
        if (Echo.Length > 0)
            sound.Apply(() => new Echo(Echo[0], Echo[1]));
        new Room(seconds: 0.35f, size: 1.4f).Add(sound, Room);
        Master.Finish(sound, Loudness.Loudest, Master.SoundLevel + Level);
        return sound;
    }

    private float[] Together(Voice voice)
    {
        const float tail = 1.5f;
        var usualStep = Loop > 0 ? Loop : 0.2f;
        var notes = Layers
            .SelectMany((layer, l) => layer.Sequence(usualStep, seed: l * 1000)
                .Select(note => (note, sound: voice.Play(layer, note, loops: note.Held == Loop))))
            .ToList();
        var end = notes.Max(n => n.note.Start + (n.sound.Length / (float)Audio.Rate));
        var mix = new Mix(Loop > 0 ? Loop : end + tail);
        foreach (var (note, sound) in notes)
            mix.Add(note, sound);
        return mix.Samples;
    }
}
