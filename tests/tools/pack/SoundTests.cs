using Pack.Sounds;

namespace Pack.Tests;

public sealed class SoundTests : PackTest
{
    /// <summary>From this folder's program to the project's content.</summary>
    private static readonly string content = Path.Combine(AppContext.BaseDirectory, "../../../../../../content");

    [Fact]
    public void The_whole_kit_packs_and_no_sound_clips_clicks_or_stands_out()
    {
        var result = Directory.CreateTempSubdirectory("pack-kit").FullName;
        try
        {
            var packer = new Packer(result, content);
            packer.Run();

            Assert.Empty(packer.Errors);
            var sounds = Directory.GetFiles(result, "*.wav", SearchOption.AllDirectories);
            Assert.NotEmpty(sounds);
            Assert.All(sounds, file => AssertSound(File.ReadAllBytes(file)));
        }
        finally
        {
            Directory.Delete(result, recursive: true);
        }
    }

    [Theory]
    [InlineData("""{ "layers": [{ "play": "kazoo" }] }""", "kazoo")]
    [InlineData("""{ "layers": [{ "notes": "H4" }] }""", "H4")]
    [InlineData("{ \"layers\": [\n{ \"nots\": \"C4\" }] }", "(2)")]
    public void Faults_of_a_recipe_are_named(string recipe, string hint)
    {
        WriteSource("common/sounds/instruments.json", "{}");
        WriteSource("ping.sound", recipe);

        var error = Assert.Single(Run());
        Assert.StartsWith("ping.sound", error);
        Assert.Contains(hint, error);
    }

    private static void AssertSound(byte[] file)
    {
        var channels = BitConverter.ToInt16(file, 22);
        var samples = Enumerable.Range(22, (file.Length - 44) / 2).Select(i => BitConverter.ToInt16(file, 2 * i) / 32768f).ToArray();
        var sound = new Audio([.. Enumerable.Range(0, channels).Select(channel => samples.Where((_, i) => i % channels == channel).ToArray())], loops: false);

        Assert.InRange(Loudness.TruePeak(sound), -20, -1);
        Assert.InRange(Loudness.Loudest(sound), -27, -13);
        Assert.All(sound.Channels, channel => Assert.InRange(channel.Average(), -0.001, 0.001));
        Assert.All(sound.Channels, channel => Assert.InRange(MathF.Abs(channel[0] - channel[^1]), 0, LargestStep(channel)));
    }

    private static float LargestStep(float[] channel) => channel.Zip(channel.Skip(1), (a, b) => MathF.Abs(a - b)).Max();
}
