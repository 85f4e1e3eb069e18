using System.Numerics;
using Engine;
using War.Base;
using War.Script;

namespace Framework.Tests;

public sealed class SoundTests : BundleTest
{
    private const string Music = "art/sound/bgm/";
    private const string Buttons = "art/sound/ui/";

    private readonly SceneObject main;
    private readonly List<SoundMixer> heard = [];

    public SoundTests()
    {
        Write("game.mixer", """
            { "Groups": {
                "Master": "VolumeMaster", "Master/BGM": "VolumeBGM", "Master/UI": "VolumeUI", "Master/SFX": "VolumeSFX",
                "Master/SFX/BGS": "", "Master/SFX/CV": "",
            } }
            """);
        foreach (var name in new[] { Music + "5.mp3", Music + "7.mp3", Music + "9.mp3", Music + "3.ogg", Buttons + "300001.mp3", Buttons + "2.mp3", "art/sound/hero/1.mp3" })
            PackSound(name);
        StartLoader();

        SoundEngine.SetMute(1, true);
        SoundEngine.Created += heard.Add;
        main = Scene.Create(Template("""
            { "namespace": "War.Script", "SoundEngine": { "mixer": "game.mixer" }, "MusicController": {} }
            """));
        SoundEngine.Created -= heard.Add;
        Play.RunFrames();
    }

    private static SoundMixer Mixer => SoundEngine.Instance!.mixer!;

    [Fact]
    public void Volumes_are_kept_as_set_and_reach_the_mixer_within_its_limits()
    {
        Assert.Equal([Mixer], heard);
        Assert.Equal(-80, Mixer.GetVolume("VolumeUI")); // muted before there was an engine

        SoundEngine.SetMute(1, false);
        SoundEngine.SetVolume(1, 30);
        Assert.Equal((30, 20), (SoundEngine.GetVolume(1), Mixer.GetVolume("VolumeUI")));

        SoundEngine.SetVolume(3, -6);
        SoundEngine.SetMute(3, true);
        Assert.Equal((-80, true), (Mixer.GetVolume("VolumeBGM"), SoundEngine.GetMute(3)));
        SoundEngine.SetMute(3, false);
        Assert.Equal(-6, Mixer.GetVolume("VolumeBGM"));

        SoundEngine.SetFloat("Master/SFX", "VolumeSFX", -12);
        SoundEngine.SetFloat("Master/None", "VolumeSFX", -1);
        Assert.Equal(-12, Mixer.GetVolume("VolumeSFX"));
        foreach (var group in new[] { -1, 4 })
        {
            SoundEngine.SetVolume(group, 3);
            SoundEngine.SetMute(group, true);
            Assert.Equal((1, false), (SoundEngine.GetVolume(group), SoundEngine.GetMute(group)));
        }
    }

    [Fact]
    public void Music_fades_out_before_the_next_begins()
    {
        var lengths = new List<float>();
        MusicController.SetBackgroundMusic(5, auto: true, loop: true, lengths.Add);
        Play.Run(2);
        var source = MusicController.AS!;
        Assert.Equal(("5", true, 1, eMusicState.isPlaying), (source.Clip!.Name, source.IsPlaying, source.Volume, MusicController.musicState));
        Assert.Equal("Master/BGM", source.Group!.Path);

        MusicController.SetBackgroundMusic(7, auto: true, loop: true, lengths.Add);
        Play.RunFrames(10);
        Assert.Equal(("5", eMusicState.isStopping), (source.Clip.Name, MusicController.musicState));
        Assert.InRange(source.Volume, 0.1f, 0.9f);
        MusicController.SetBackgroundMusic(7, auto: true, loop: true, lengths.Add);
        Play.Run(3);
        MusicController.SetBackgroundMusic(7, auto: false, loop: false, null); // which plays as it does

        Assert.Equal(("7", true, true, 1), (source.Clip.Name, source.IsPlaying, source.Loop, source.Volume));
        Assert.Equal([60, 60], lengths);
        AssertLoaded(Music + "7.mp3");
    }

    [Theory]
    [InlineData(new[] { 5, 7, 5 }, 0, 5)] // back before the other was there
    [InlineData(new[] { 5, 7, 5 }, 5, 5)] // back while it was fading out
    [InlineData(new[] { 5, 7, 9 }, 0, 9)]
    [InlineData(new[] { 5, 7, 9 }, 5, 9)]
    [InlineData(new[] { 5, 7, 9, 7 }, 0, 7)]
    [InlineData(new[] { 5, 7, 9, 7 }, 5, 7)]
    [InlineData(new[] { 5, 404 }, 5, 5)]
    public void The_latest_request_for_music_counts(int[] wanted, int framesBetween, int playing)
    {
        MusicController.SetBackgroundMusic(wanted[0], auto: true, loop: true, null);
        Play.Run(1);
        foreach (var id in wanted[1..])
        {
            MusicController.SetBackgroundMusic(id, auto: true, loop: true, null);
            Play.RunFrames(framesBetween);
        }

        Play.Run(4);

        Assert.Equal((playing, $"{playing}", 1), (MusicController.PlayingID, MusicController.AS!.Clip!.Name, MusicController.AS.Volume));
        AssertLoaded($"{Music}{playing}.mp3");
    }

    [Fact]
    public void Each_source_holds_one_sound_and_gives_all_others_back()
    {
        MusicController.SetUISound(300001);
        MusicController.SetUISound(2);
        MusicController.PlayFxAudio(2, auto: false, loop: true);
        MusicController.PlayHeroAudio(1);
        MusicController.PlayBGSAudio(0);
        MusicController.PlayBGSAudio(3);
        MusicController.PlayBGSAudio(3);
        Play.RunFrames(5);
        Assert.Equal((2, 2, 1, 3), (MusicController.recordeUIID, MusicController.recordeFxID, MusicController.recordeHEROID, MusicController.recordeBGSID));
        Assert.True(MusicController.uiAudio!.IsPlaying && MusicController.uiFxAudio!.Loop && MusicController.heroAudio!.IsPlaying && MusicController.BGS!.Loop);
        AssertLoaded(Buttons + "2.mp3", Buttons + "2.mp3", "art/sound/hero/1.mp3", Music + "3.ogg");

        MusicController.StopBGSAudio();
        MusicController.PlayBGSAudio(3);
        MusicController.StopBGSAudio(); // before it is there
        MusicController.StopHeroAudio();
        Play.RunFrames(5);
        Assert.False(MusicController.BGS.IsPlaying);
        AssertLoaded(Buttons + "2.mp3", Buttons + "2.mp3");

        MusicController.SetBackgroundMusic(5, auto: true, loop: true, null);
        Play.RunFrames(5);
        MusicController.SetBackgroundMusic(7, auto: true, loop: true, null);
        Play.RunFrames(5);
        MusicController.SetBackgroundMusic(9, auto: true, loop: true, null);
        main.DestroyNow();
        MusicController.SetUISound(2); // which nobody can play now
        Play.RunFrames(5);
        AssertLoaded();

        Scene.Create("Another").Add<MusicController>();
        Play.RunFrames();
        MusicController.SetUISound(2);
        Play.RunFrames(5);
        Assert.True(MusicController.uiAudio!.IsPlaying);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_missing_sound_is_reported_once()
    {
        object? answer = "none yet";
        for (var i = 0; i < 3; i++)
            MusicController.SetUISound(404);
        MusicController.LoadAudioAndCallback(Buttons, 404, clip => answer = clip, ".mp3");
        MusicController.PlayMusic(404, null);
        Play.RunFrames(5);

        Assert.Null(answer);
        Assert.Equal("There is no sound \"art/sound/ui/404.mp3\".", Assert.Single(Play.Errors));
    }

    [Fact]
    public void Controls_sound_when_they_are_let_go()
    {
        var button = Scene.Create(Template("""
            {
                "namespace": "War.Script", "Toggle": { "IsOn": true }, "UISound": { "soundID": 0 },
                "children": [{ "name": "Own", "UISound": { "createAudioSource": true, "autoPlay": true, "isLoop": true, "soundID": 2, "MixerType": "SFX" } }],
            }
            """));
        var (sound, own) = (button.Get<UISound>(), button.GetChild("Own").Get<UISound>());
        Play.RunFrames(5);
        Assert.Equal((300001, true, true, "Master/SFX"), (sound.soundID, own.source!.IsPlaying, own.source.Loop, own.source.Group!.Path));
        AssertLoaded(Buttons + "2.mp3");

        sound.OnPointerUp(new PointerEvent());
        Play.RunFrames(5);
        Assert.False(MusicController.uiAudio!.IsPlaying);

        button.Get<Toggle>().IsOn = false;
        sound.OnPointerUp(new PointerEvent());
        Play.RunFrames(5);
        Assert.True(MusicController.uiAudio.IsPlaying);

        own.Play();
        button.DestroyNow();
        Play.RunFrames(5);
        AssertLoaded(Buttons + "300001.mp3");
    }

    [Theory]
    [InlineData(0, 300001)]
    [InlineData(300, 0)] // let go beside it
    [InlineData(40, 0)] // the list is scrolled
    public void Only_a_press_that_ends_on_the_control_sounds(float moved, int expected)
    {
        Scene.Create(Template("""
            {
                "Canvas": {}, "GraphicRaycaster": {}, "UiRect": {},
                "children": [{
                    "name": "List", "UiRect": { "SizeDelta": [200, 200] }, "Image": {}, "ScrollView": { "Content": "/List/Button" },
                    "children": [{ "name": "Button", "UiRect": { "SizeDelta": [200, 200] }, "Image": {}, "Button": {}, "War.Script.UISound": {} }],
                }],
            }
            """));
        Play.RunFrames(2);
        var place = new Vector2(Screen.Width, Screen.Height) / 2;
        Play.Press(place);
        Play.RunFrames();
        Play.MoveTo(place + new Vector2(0, moved));
        Play.RunFrames();
        Play.Release();
        Play.RunFrames(5);
        Assert.Equal(expected, MusicController.recordeUIID);
    }

    /// <summary>Tells how often each bundle is needed; none but these are.</summary>
    private static void AssertLoaded(params string[] bundles) => Assert.Equal(
        bundles.Order(),
        AssetBundleManager.GetLoadedAssetBundles().Values.Where(static bundle => bundle.Name.StartsWith("art/", StringComparison.Ordinal))
            .SelectMany(static bundle => Enumerable.Repeat(bundle.Name, bundle.m_ReferencedCount)).Order());

    /// <summary>A minute of silence, at ten samples a second.</summary>
    private void PackSound(string name)
    {
        const int samples = 600;
        var bundle = new BundleWriter();
        bundle.Add(name, [
            .. "RIFF____WAVE"u8, .. "fmt "u8, 16, 0, 0, 0, 1, 0, 1, 0, 10, 0, 0, 0, 0, 0, 0, 0, 0, 0, 16, 0,
            .. "data"u8, .. BitConverter.GetBytes(samples * 2), .. new byte[samples * 2]]);
        Pack(name, bundle);
    }
}
