using System.Numerics;
using Engine;
using RopeBoard;
using RopeTangleDollMiniGame;
using RopeTangleMiniGame;

namespace MiniGames.Tests.RopeBoard;

/// <summary>What both rope games share.</summary>
public sealed class BoardTests : RopeTest
{
    [Fact]
    public void Ropes_hang_still_and_come_free_within_half_a_second()
    {
        using var game = Play<RopeTangleEnter>(10);
        game.Run(2);
        var ropes = RopeManager.instance.ropes.Values.ToList();
        var before = ropes.ConvertAll(rope => rope.body.Positions.ToArray());
        for (var frame = 0; frame < 60; frame++)
        {
            game.RunFrames();
            for (var i = 0; i < ropes.Count; i++)
                for (var j = 0; j < before[i].Length; j++)
                    Assert.True(Vector3.Distance(before[i][j], ropes[i].body.Positions[j]) < 0.002f);
        }

        using var first = Play<RopeTangleEnter>(1);
        var (rope, place) = new Untangler().Solve()[0];
        MovePlug(first, rope, place, patience: 0);
        while (rope.isPluggerBusy || !rope.ropeChecker.CheckFree())
            first.RunFrames();
        first.Run(0.5f);
        Assert.True(rope.isFree);
    }

    [Fact]
    public void Time_passes_as_usual_however_fast_it_does_for_the_host()
    {
        using var game = new PlayedLevel("ropetangle", level: 1, opens: false);
        Time.Scale = 3;
        game.Open();
        game.Load();
        Assert.Equal(1, Time.Scale);
        game.Game.Close();
        Assert.Equal(3, Time.Scale);
    }

    [Theory]
    [InlineData(0), InlineData(4)]
    public void A_level_paused_while_it_loads_can_be_played_afterwards(int frames)
    {
        using var game = new PlayedLevel("ropetangle", level: 1, opens: false);
        game.Open();
        game.RunFrames(frames);
        game.Game.Pause();
        game.Run(0.5f);
        game.Game.Resume();
        game.Load();
        Assert.True(RopeTangleGame.instance.isPlayable);
    }

    [Fact]
    public void The_switches_for_sound_work_though_the_disk_does_not_take_them()
    {
        using var game = new PlayedGame();
        Directory.CreateDirectory(Path.Combine(Folders.Persistent, "(AudioSettingData).quarn")); // so that no file can get that name
        Assert.NotNull(FileManager.Open<AudioSettingData>());
    }

    [Fact]
    public void While_others_use_the_file_of_the_switches_they_stand_as_usual()
    {
        using var game = new PlayedGame();
        FileManager.Save(new AudioSettingData { sfxSettings = { mute = true } });
        using (File.Open(Path.Combine(Folders.Persistent, "(AudioSettingData).quarn"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
            Assert.False(FileManager.Open<AudioSettingData>().sfxSettings.mute);
        Assert.True(FileManager.Open<AudioSettingData>().sfxSettings.mute); // they are still kept
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_quiet_board_allocates_nothing(bool withArtists)
    {
        using var game = withArtists ? Play<RopeTangleDollEnter>(10) : Play<RopeTangleEnter>(10);
        game.Run(4);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    [Fact]
    public void A_bomb_goes_off_when_its_rope_still_crosses_another()
    {
        using var game = Play<RopeTangleEnter>(7);
        var bomb = RopeManager.instance.ropes.Values.Single(rope => rope.ExplosionCountdownCurrent == 1);
        MovePlug(game, bomb, PlugPlacesManager.instance.GetLeftOverPlugPlace()!);
        game.RunToEnd(3);
        Assert.False(game.Won);
        Assert.True(RuvoGameUtilities.NumberOfStepsCurrent > 0);
    }

    [Fact]
    public void A_rope_that_waits_for_its_own_place_shows_it()
    {
        using var game = Play<RopeTangleEnter>(4);
        var (ropes, places) = (RopeManager.instance.ropes, PlugPlacesManager.instance.plugPlaces);
        MovePlug(game, ropes[1], places[2]);
        MovePlug(game, ropes[0], places[0], patience: 1);
        Assert.True(Tweens.IsRunning(places[2].Object.Children[0]));
        Assert.False(ropes[0].isFree);
    }

    [Fact]
    public void A_plug_goes_back_and_never_where_another_one_is()
    {
        using var game = Play<RopeTangleEnter>(2);
        var (steps, ropes) = (RuvoGameUtilities.NumberOfStepsCurrent, RopeManager.instance.ropes);
        var home = ropes[0].curPlugPlace!;
        MovePlug(game, ropes[0], ropes[1].curPlugPlace!);
        Assert.Equal((RopeState.unplugged, home), (ropes[0].curRodState, ropes[0].curPlugPlace));
        game.Game.Pause();
        game.Run(1);
        game.Game.Resume();
        game.Tap(PlayedLevel.PointOf(ropes[0].ropePlugger.Transform.Position));
        game.Run(1);
        Assert.Equal((RopeState.plugged, home, steps), (ropes[0].curRodState, ropes[0].curPlugPlace, RuvoGameUtilities.NumberOfStepsCurrent));
    }

    [Fact]
    public void A_plug_can_also_be_dragged()
    {
        using var game = Play<RopeTangleEnter>(1);
        game.Run(1);
        var (rope, place) = new Untangler().Solve()[0];
        game.Draw(PlayedLevel.PointOf(rope.ropePlugger.Transform.Position), PlayedLevel.PointOf(place.Transform.Position - new Vector3(0, 0.4f, 0)));
        game.RunToEnd(8);
        Assert.True(game.Won);
    }

    [Fact]
    public void Edited_boards_are_saved_as_they_hang()
    {
        using var game = Play<RopeTangleDollEnter>(8);
        RopeTangleGame.instance.EditorMode();
        var (ropes, places, levels) = (RopeManager.instance, PlugPlacesManager.instance, LevelsManager.instance);
        Assert.Null(places.AddPlugPlace(0));
        places.RemovePlugPlace(places.GetLeftOverPlugPlace()!.ID);
        places.RemovePlugPlace(1); // its plug has nowhere to go
        Assert.Equal(4, places.plugPlaces.Count);
        Assert.Null(ropes.AddRope(1, new RopeLock(), -1));
        ropes.RemoveRope(2);
        ropes.SetLocks([0], 3);
        ropes.RestPosition();
        game.Run(1);

        var saved = levels.ReadBoard(7);
        var read = Json.Read<Level>(File.ReadAllText(levels.SaveCurMeshState(99, 7)))!;
        levels.Build(read);
        Assert.Equal(Json.Write(saved), Json.Write(levels.ReadBoard(7)));
        Assert.Equal(7, RuvoGameUtilities.NumberOfStepsCurrent);

        RopeTangleGame.instance.ResetAllScene();
        places.AddPlugPlace(0);
        Assert.Null(ropes.AddRope(1, new RopeLock(), -1)); // there is nothing to hang it from
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_editor_takes_the_height_that_it_offers_and_cuts_nothing_once_it_is_closed()
    {
        using var play = new PlayedGame();
        Assets.Folder = Content.Packed;
        var scene = Scene.Create(Assets.Get<SceneObject>("casualgame/ropetangledoll/editor.template"));
        play.Run(1);
        foreach (var button in new[] { "Start/Edit", "Tools/Shown/Hanger", "MenuAddHanger/Panel/Height/Switch", "MenuAddHanger/Panel/OK" })
            Tap(button);
        Assert.Equal(3.8f, HangerManager.instance.CurHanger!.Transform.LocalPosition.Y);

        foreach (var button in new[] { "Tools/Shown/Cut", "Tools/Shown/Done", "Start/Play" })
            Tap(button);
        var ropes = RopeManager.instance.ropes;
        var count = ropes.Count;
        play.Press(PlayedLevel.PointOf(ropes[0].ropePlugger.Transform.Position));
        Assert.Equal((count, RopeState.unplugged), (ropes.Count, ropes[0].curRodState));

        void Tap(string button)
        {
            play.Tap($"{scene.Path}/Editor/{button}");
            play.Run(0.8f);
        }
    }
}
