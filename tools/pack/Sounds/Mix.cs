namespace Pack.Sounds;

/// <summary>Notes laid over one another. What rings on past the end is heard at the start.</summary>
internal sealed class Mix(float seconds)
{
    public readonly float[] Samples = new float[Audio.Samples(seconds)];

    public void Add(Note note, float[] sound)
    {
        var start = Audio.Samples(note.Start);
        for (var i = 0; i < sound.Length; i++)
            Samples[(start + i) % Samples.Length] += note.Volume * note.Volume * sound[i];
    }
}
