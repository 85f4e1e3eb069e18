using System.Numerics;

namespace Engine.Tests;

public sealed class SoundTests : EngineTest
{
    private const int Delay = 256; // what the limiter keeps back

    private readonly SoundSource source;

    public SoundTests() => source = Scene.Create("Player").Add<SoundSource>();

    [Fact]
    public void Clips_sound_as_they_are_and_loop_without_a_gap()
    {
        source.Clip = new SoundClip([.. Enumerable.Range(1, 1000).Select(i => (short)(i * 16))]);
        source.Loop = true;
        source.Play();

        var heard = Left(Play.Record(0.2f));

        for (var i = 0; i < heard.Length - Delay; i++)
            Assert.Equal(((i % 1000) + 1) * 16 / 32768f, heard[i + Delay], 1e-6f);
    }

    [Theory]
    [InlineData(1, 60)]
    [InlineData(2, 30)]
    [InlineData(0.5f, 120)]
    public void Sounds_end_on_time_without_a_device(float pitch, int frames)
    {
        source.Clip = Tone(100, seconds: 1);
        source.Pitch = pitch;
        Time.Scale = 0; // sounds don't care
        source.Play();

        Play.RunFrames(frames - 1);
        Assert.True(source.IsPlaying);
        Assert.Equal((frames - 1) / 60f * pitch, source.Time, 0.001f);
        Play.RunFrames();
        Assert.False(source.IsPlaying);
    }

    [Theory]
    [InlineData(1, 8, "00c0")]
    [InlineData(1, 16, "00800040")]
    [InlineData(1, 24, "000080000040")]
    [InlineData(3, 32, "000080bf0000003f")]
    public void Wav_files_of_all_kinds_are_read(short kind, short bits, string samples)
    {
        var data = Convert.FromHexString(samples);
        Write("two.wav", [
            .. "RIFF____WAVEJUNK"u8, 1, 0, 0, 0, 9, 0, .. "fmt "u8, 16, 0, 0, 0, (byte)kind, 0, 1, 0, .. BitConverter.GetBytes(100), 0, 0, 0, 0, 0, 0, (byte)bits, 0,
            .. "data"u8, (byte)data.Length, 0, 0, 0, .. data]);
        source.Clip = Assets.Get<SoundClip>("two.wav");
        source.Play();

        var heard = Left(Play.Record(0.1f));

        Assert.Equal("two", source.Clip.Name);
        Assert.Equal(0.02f, source.Clip.Length);
        Assert.Equal(-0.98f, heard[Delay], 0.001f);
        Assert.Equal(0.49f, heard[Delay + 441], 0.02f);
    }

    [Fact]
    public void Four_bits_a_sample_are_enough_for_music()
    {
        var samples = Enumerable.Range(0, 10_000).Select(i => (short)(12_000 * (Math.Sin(i / 30.0) + Math.Sin(i / 7.0)) * (i % 2 == 0 ? 1 : 0.5))).ToArray();

        var heard = FourBits.Decode(FourBits.Encode(samples, 2), 2, FourBits.Block);

        var noise = Enumerable.Range(0, samples.Length).Average(i => Math.Pow(heard[i] - samples[i], 2));
        Assert.InRange(noise / samples.Average(sample => Math.Pow(sample, 2)), 0, 0.003);
    }

    [Fact]
    public void Packed_music_is_heard_whole_and_loops_without_a_gap()
    {
        const int frames = 5000; // the third block isn't full
        var samples = Enumerable.Range(0, frames * 2).Select(i => (short)(9000 * Math.Sin(i / 2 * Math.Tau / 100) * (i % 2 == 0 ? 1 : 0.5))).ToArray();
        var data = FourBits.Encode(samples, 2);
        var unpacked = FourBits.Decode(data, 2, FourBits.Block);
        Write("music.wav", [
            .. "RIFF____WAVEfmt "u8, 16, 0, 0, 0, 0x11, 0, 2, 0, .. BitConverter.GetBytes(SoundClip.UsualRate), 0, 0, 0, 0, .. BitConverter.GetBytes((short)FourBits.Block), 4, 0,
            .. "fact"u8, 4, 0, 0, 0, .. BitConverter.GetBytes(frames), .. "data"u8, .. BitConverter.GetBytes(data.Length), .. data]);
        source.Clip = Assets.Get<SoundClip>("music.wav");
        source.Loop = true;
        source.Play();

        var heard = Play.Record(0.3f);

        Assert.Equal(frames / (float)SoundClip.UsualRate, source.Clip.Length);
        for (var i = 0; i < heard.Length - (Delay * 2); i++)
            Assert.Equal(unpacked[i % (frames * 2)] / 32768f, heard[i + (Delay * 2)], 1e-6f);
    }

    [Fact]
    public void A_source_pauses_goes_on_and_stops()
    {
        source.Clip = Tone(441, seconds: 2);
        source.Play();
        Play.Record(0.5f);

        source.Pause();
        source.PlayOneShot(Tone(441, seconds: 0.25f)); // isn't held by an earlier pause
        Assert.True(source.IsPlaying);
        Play.Record(0.5f);
        Assert.False(source.IsPlaying);
        Assert.Equal(0, Loudness(Play.Record(0.2f)));

        source.Play();
        Assert.Equal(0.5f, source.Time, 0.001f);
        Assert.NotEqual(0, Loudness(Play.Record(0.2f)));

        ((ISoundOutput)source).Play(Tone(441, seconds: 1), 0.75f); // as timelines do
        Assert.InRange(SteepestOf(Left(Play.Record(0.2f))), 0, 0.1f); // without a knock
        Assert.Equal(0.95f, source.Time, 0.001f);

        source.Object.Active = false;
        Assert.False(source.IsPlaying);
        var end = Play.Record(0.1f);
        Assert.InRange(Loudness(end[(Delay * 6)..]), 0.01f, 0.25f); // it dies away
        Assert.Equal(0, Loudness(Play.Record(0.2f)));
    }

    [Fact]
    public void Many_sounds_at_once_stay_within_bounds_and_smooth()
    {
        source.Clip = Tone(441, seconds: 1);
        source.Play();
        Play.Record(0.2f);
        for (var i = 0; i < 40; i++)
            source.PlayOneShot(Tone(441, seconds: 1));

        var heard = Left(Play.Record(0.5f));

        Assert.InRange(heard.Max(Math.Abs), 0.9f, 0.99f);
        Assert.InRange(SteepestOf(heard), 0, 0.3f); // cut off tops would jump by far more at their edges
    }

    [Fact]
    public void A_clip_that_begins_twice_in_a_frame_is_as_loud_as_once()
    {
        source.Clip = new SoundClip([.. Enumerable.Repeat((short)8192, SoundClip.UsualRate)]);
        source.PlayOneShot(source.Clip, 0.2f);
        source.PlayOneShot(source.Clip);
        SoundSource.PlayAt(source.Clip, default, 0.5f);
        Assert.Equal(0.25f, Loudness(Play.Record(0.2f)), 0.002f);

        source.PlayOneShot(source.Clip); // a moment later it is one more
        Assert.Equal(0.5f, Loudness(Play.Record(0.2f)), 0.002f);

        source.Stop(); // which was heard for the other source too
        Play.Record(0.1f);
        Assert.Equal(0.125f, Loudness(Play.Record(0.2f)), 0.002f);
    }

    [Fact]
    public void What_begins_in_a_long_frame_is_heard_whole()
    {
        source.PlayOneShot(Tone(441, seconds: 1));
        Play.RunFrames();
        Game.RunFrame(2); // so long was the one before
        Play.Record(0.8f);
        Assert.Equal(0.5f, Loudness(Play.Record(0.1f)), 0.01f);
        Play.Record(0.2f);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Groups_have_volumes_of_their_own_and_those_above_them()
    {
        Write("game.mixer", """{ "Groups": { "Master": "All", "Master/SFX": "Effects", "Master/SFX/Battle": "" }, "Volumes": { "Effects": -20 } }""");
        var mixer = Assets.Get<SoundMixer>("game.mixer");
        var player = Scene.Create(Template("""{ "SoundSource": { "Loop": true, "Group": "game.mixer/Master/SFX/Battle" } }""")).Get<SoundSource>();
        player.Clip = Tone(441, seconds: 1);
        player.Play();

        Assert.Equal(["Master/SFX", "Master/SFX/Battle"], mixer.FindGroups("Master/SFX").ConvertAll(group => group.Path));
        Assert.Equal(0.05f, Loudness(Play.Record(0.5f)), 0.002f);
        Assert.True(mixer.SetVolume("All", 6.0206f));
        Play.Record(0.1f);
        Assert.Equal(0.1f, Loudness(Play.Record(0.5f)), 0.002f);
        mixer.FindGroups("Master/SFX")[0].Loudness = 0.5f;
        Play.Record(0.1f);
        Assert.Equal(0.05f, Loudness(Play.Record(0.5f)), 0.002f);
        mixer.FindGroups("Master/SFX")[0].Loudness = 1;

        mixer.FindGroups("Master/SFX")[0].IsHeld = true;
        Play.Record(0.1f);
        var time = player.Time;
        Assert.Equal(0, Loudness(Play.Record(0.5f)));
        Assert.True(player.IsPlaying);
        Assert.Equal(time, player.Time);
        mixer.FindGroups("Master/SFX")[0].IsHeld = false;
        Play.Record(0.1f);
        Assert.Equal(0.1f, Loudness(Play.Record(0.5f)), 0.002f);

        mixer.SetVolume("All", -80);
        Play.Record(0.1f);
        Assert.Equal(0, Loudness(Play.Record(0.5f)));
        Assert.False(mixer.SetVolume("None", 0));

        // While one waits that was heard for two, the other is heard by itself.
        mixer.SetVolume("All", 20);
        player.Stop();
        player.PlayOneShot(player.Clip);
        source.PlayOneShot(player.Clip);
        Play.RunFrames();
        mixer.FindGroups("Master/SFX")[0].IsHeld = true;
        Play.Record(0.1f);
        Assert.Equal(0.5f, Loudness(Play.Record(0.5f)), 0.002f);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_group_is_no_louder_than_it_may_however_much_it_plays()
    {
        Write("game.mixer", """{ "Groups": { "Master": "", "Master/SFX": "" }, "Loudest": { "Master": -20 } }""");
        var player = Scene.Create(Template("""{ "SoundSource": { "Volume": 0.1, "Group": "game.mixer/Master/SFX" } }""")).Get<SoundSource>();
        PlayTones(1);
        Assert.Equal(0.05f, Loudness(Play.Record(1)), 0.001f);
        PlayTones(8);
        Assert.Equal(0.4f, Loudness(Play.Record(0.05f)), 0.05f); // the blow
        Play.Record(1.5f);
        Assert.Equal(0.1f, Loudness(Play.Record(0.4f)), 0.01f);
        Play.Record(2);
        PlayTones(1);
        Assert.Equal(0.05f, Loudness(Play.Record(1)), 0.001f); // as soon as it's quiet again
        Assert.Empty(Play.Errors);

        void PlayTones(int count)
        {
            for (var i = 0; i < count; i++)
                player.PlayOneShot(Tone(441, seconds: count > 1 ? 2 : 1));
        }
    }

    [Fact]
    public void Sounds_in_the_world_come_from_their_side_and_are_cleared_away()
    {
        Scene.Create("Ear").Add<SoundListener>();
        SoundSource.PlayAt(Tone(441, seconds: 0.5f), new Vector3(5, 0, 0));

        var heard = Play.Record(0.4f);
        Assert.True(Loudness(heard, channel: 0) < Loudness(heard, channel: 1) / 2);
        Assert.Equal(2, Scene.FindAll<SoundSource>().Count);
        Play.Run(0.2f);
        Assert.Single(Scene.FindAll<SoundSource>());

        SoundSource.PlayAt(Tone(441, seconds: 0.5f), default).Stop();
        Play.RunFrames();
        Assert.Single(Scene.FindAll<SoundSource>());
    }

    [Fact]
    public void A_clip_that_was_destroyed_can_be_taken_away()
    {
        source.Clip = Tone(441, seconds: 9);
        source.Loop = true;
        source.Play();
        source.Clip.DestroyNow();
        source.Clip = null;
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Playing_frames_make_no_garbage()
    {
        source.Clip = Tone(441, seconds: 1);
        source.Loop = true;
        for (var i = 0; i < 20; i++)
            source.PlayOneShot(Tone(100, seconds: 60));
        source.Play();
        Play.RunFrames(10);

        Assert.Equal(0, Play.BytesOfFrames(100));
    }

    /// <summary>A sine wave of half the full height.</summary>
    private static SoundClip Tone(float pitch, float seconds) =>
        new([.. Enumerable.Range(0, (int)(seconds * SoundClip.UsualRate)).Select(i => (short)(16384 * MathF.Sin(i * pitch * MathF.Tau / SoundClip.UsualRate)))]);

    private static float SteepestOf(float[] heard) => Enumerable.Range(1, heard.Length - 1).Max(i => Math.Abs(heard[i] - heard[i - 1]));

    private static float[] Left(float[] heard) => [.. heard.Where((_, i) => i % 2 == 0)];

    private static float Loudness(float[] heard, int channel = 0) => heard.Where((_, i) => i % 2 == channel).Max(Math.Abs);
}
