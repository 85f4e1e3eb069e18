using System.Numerics;
using Engine;
using Engine.Tests;
using Vesk.MiniGameBase;

namespace MiniGames.Tests.Base;

public sealed class SoundTests : EngineTest
{
    [Fact]
    public void The_hosts_music_is_silent_while_a_game_has_its_own()
    {
        Write("host.mixer", """{ "Groups": { "Master": "a", "Master/BGM": "b", "Master/UI": "c", "Master/SFX": "d" } }""");
        var host = Scene.Create(Template("""{ "SoundListener": {}, "SoundSource": { "Group": "host.mixer/Master/BGM" } }"""));
        var clip = new SoundClip(new short[44100]);
        var game = Scene.Create("Game");
        game.Active = false;
        var music = game.Add<MusicController>();
        music.BGM.Add(new SoundItem { Name = "theme", audioClip = clip });
        music.UI.Add(new SoundItem { Name = "click", audioClip = clip });
        music.FX.Add(new SoundItem { Name = "empty" });
        music.FX.Add(new SoundItem { Name = "bang", audioClip = clip });
        game.Active = true;
        Play.RunFrames(2);

        Assert.True(host.Get<SoundSource>().Mute);
        Assert.Equal(game, SoundListener.Current!.Object);
        Assert.True(music.BGM_AS.IsPlaying);
        Assert.Equal("Master/SFX", music.FX_AS[1].Group!.Path);
        game.Active = false;
        game.Active = true;
        Assert.True(music.BGM_AS.IsPlaying && !music.FX_AS[1].IsPlaying);

        var length = 0f;
        music.PlayUI("click");
        music.PlayFX("bang");
        music.PlayFX("bang", Vector3.Zero, seconds => length = seconds);
        music.PlayFX("nothing");
        Assert.True(music.UI_AS.IsPlaying && music.FX_AS[1].IsPlaying);
        Assert.All(Scene.FindAll<SoundSource>(), static source => Assert.NotNull(source.Group));
        Assert.Equal(1, length);
        Assert.Empty(Play.Errors);
        music.PlayUI("empty");
        Assert.Equal("FX -- empty == null", Assert.Single(Play.Errors));

        music.FX_AS[1].Stop();
        music.FX.RemoveAt(0);
        music.FX.Add(new SoundItem { Name = "late", audioClip = new SoundClip(new short[44100]) }); // has no source
        music.PlayFX("late");
        music.PlayFX("bang");
        Assert.True(music.FX_AS[1].IsPlaying && !music.FX_AS[0].IsPlaying);

        game.DestroyNow();
        Assert.False(host.Get<SoundSource>().Mute);
        Assert.Equal(host, SoundListener.Current!.Object);
    }

    [Fact]
    public void The_players_volumes_hold_for_a_game_also_without_music()
    {
        Write("host.mixer", """{ "Groups": { "Master": "a", "Master/BGM": "b", "Master/UI": "c", "Master/SFX": "d" } }""");
        Scene.Create(Template("""{ "namespace": "War.Script", "SoundEngine": { "mixer": "host.mixer" } }"""));
        var music = Scene.Create("Game").Add<MusicController>();
        Play.RunFrames(2);
        Assert.Equal(("Master/BGM", "Master/UI"), (music.BGM_AS.Group!.Path, music.UI_AS.Group!.Path));
    }

    [Fact]
    public void A_player_gets_a_source_before_it_plays()
    {
        Directory.CreateDirectory(Path.Combine(Assets.Folder, "common"));
        Write("common/game.mixer", """{ "Groups": { "Master": "a", "Master/SFX": "b" } }""");
        var player = Scene.Create("Player").Add<AudioPlayer>();
        player.clipList.Add(new SoundClip(new short[44100]));
        Assert.Equal(player.clipList[0], player.GetClipByIndex(0));
        Assert.Equal("Master/SFX", player.audoiSource!.Group!.Path);
        player.PlayByIndex(0);
        player.PlayByIndex(1);
        Assert.True(player.audoiSource.IsPlaying);
        Assert.Equal("索引值不正确: 1", Assert.Single(Play.Errors));
    }

    [Fact]
    public void A_row_of_sounds_rises_and_none_comes_too_soon()
    {
        var source = Scene.Create("Hits").Add<SoundSource>();
        var clip = new SoundClip(new short[44100]);
        var tone = new RisingTone(step: 0.1f, highest: 1.25f, seriesPause: 1, shortestPause: 0.2f);
        var pitches = new List<float>();
        foreach (var pause in new[] { 0.01f, 0.1f, 0.15f, 0.3f, 0.3f, 2 })
        {
            Play.Run(seconds: pause);
            tone.Play(source, clip);
            pitches.Add(MathF.Round(source.Pitch, 2));
        }

        Assert.Equal([1, 1, 1.1f, 1.2f, 1.25f, 1], pitches);
    }
}
