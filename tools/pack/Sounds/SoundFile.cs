namespace Pack.Sounds;

/// <summary>Renders recipes to sound files.</summary>
internal static class SoundFile
{
    private const string Instruments = "common/sounds/instruments.json";

    public static void ConvertSound(Job job) => Write(job, Wav.Encode(job.ReadJson<Recipe>(job.Source).Render(VoiceFor(job))));

    public static void ConvertMusic(Job job) => Write(job, Wav.EncodeSmall(job.ReadJson<Piece>(job.Source).Render(VoiceFor(job))));

    private static Voice VoiceFor(Job job) => new(job.ReadJson<Dictionary<string, Tone[]>>(Instruments));

    private static void Write(Job job, byte[] file) => job.Write(Path.ChangeExtension(job.Source, ".wav"), file);
}
