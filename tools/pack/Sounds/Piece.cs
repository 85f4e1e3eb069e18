namespace Pack.Sounds;

/// <summary>A piece of music that turns back to its start after its last bar.</summary>
internal sealed class Piece
{
    public string About = "";
    public float Tempo = 100;
    public float Swing = 0.5f;
    public string Scale = "C major";
    public string Order = "A";
    public Dictionary<char, string> Chords = [];
    public Track[] Tracks = [];
    public float Room = 0.2f;

    public float Beat => 60 / Tempo;

    /// <summary>For each bar its section, its number there, and the degree on which its chord stands.</summary>
    public Bar[] Bars => Order.SelectMany(section =>
        Chords[section].Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select((chord, b) => new Bar(section, b, int.Parse(chord)))).ToArray();

    public Audio Render(Voice voice)
    {
        var seconds = Bars.Length * Pattern.BeatsInBar * Beat;
        var sound = new Audio([new float[Audio.Samples(seconds)], new float[Audio.Samples(seconds)]], loops: true);
        foreach (var (track, heard) in Tracks.AsParallel().AsOrdered().Select(t => (t, t.Render(this, seconds, voice))))
            Place(track, heard, sound);
        new Room(seconds: 1.2f, size: 2).Add(sound, Room);
        Master.Finish(sound, Loudness.Of, Master.MusicLevel);
        return sound;
    }

    private static void Place(Track track, float[] heard, Audio sound)
    {
        var angle = (1 + track.Pan) * MathF.PI / 4;
        float[] sides = [MathF.Cos(angle), MathF.Sin(angle)];
        for (var c = 0; c < 2; c++)
            for (var i = 0; i < heard.Length; i++)
                sound.Channels[c][i] += sides[c] * heard[i];
    }
}

internal readonly record struct Bar(char Section, int Number, int Chord);
