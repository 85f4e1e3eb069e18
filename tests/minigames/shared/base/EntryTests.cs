using System.Numerics;
using Engine;
using Engine.Tests;
using Vesk;
using Vesk.MiniGameBase;
using Timer = Vesk.MiniGameBase.Timer;

namespace MiniGames.Tests.Base;

public sealed class EntryTests : EngineTest
{
    private readonly List<(string Path, Action<EngineObject?> Answer)> asked = [];
    private readonly List<string> messages = [];
    private readonly SceneObject template;

    public EntryTests() => template = Template("""{ "name": "Level" }""");

    [Fact]
    public void What_a_game_changes_is_put_back()
    {
        SceneSettings.Current.FogEnd = 77;
        var host = Scene.Create("Host");
        var settings = new EngineSettings();
        Clipboard.Text = "before";
        Open<MessyEnter>(1);
        Answer(template);
        Play.RunFrames(5);
        Assert.NotEmpty(settings.Changed);
        Assert.True(Scene.Roots.Count > 3);

        Clipboard.Text = "copied by the player";
        MessyEnter.Instance.Pause();
        MessyEnter.Instance.Close();
        Assert.Equal("copied by the player", Clipboard.Text);
        Assert.Empty(settings.Changed);
        Assert.Equal([host], Scene.Roots);

        Play.Run(seconds: 2);
        Assert.Equal([host], Scene.Roots);
        Assert.Empty(settings.Changed);
        Assert.Equal(77, SceneSettings.Current.FogEnd);
    }

    [Fact]
    public void Only_what_is_marked_outlives_a_game()
    {
        Open<OtherEnter>(1);
        Statics<Round>.Now.Points = Statics<Purse>.Now.Points = 5;
        OtherEnter.Instance.Reset();
        Assert.Equal((5, 5), (Statics<Round>.Now.Points, Statics<Purse>.Now.Points));

        var entry = OtherEnter.Instance;
        entry.Close();
        Assert.Equal((0, 5), (Statics<Round>.Now.Points, Statics<Purse>.Now.Points));
        Assert.Same(entry, OtherEnter.Instance);
    }

    [Fact]
    public void Effects_are_as_loud_as_the_host_wants_them_in_the_open_game()
    {
        Directory.CreateDirectory(Path.Combine(Assets.Folder, "common"));
        Write("common/game.mixer", """{ "Groups": { "Master": "a", "Master/SFX": "b" } }""");
        OtherEnter.effectVolume = 0.5f;
        Open<OtherEnter>(1);
        Assert.Equal(0.5f, MixerGroups.Effects!.Loudness);
        OtherEnter.effectVolume = 0.2f;
        Play.RunFrames();
        Assert.Equal(0.2f, MixerGroups.Effects.Loudness);
        OtherEnter.Instance.Close();
        Assert.Equal(1, MixerGroups.Effects.Loudness);
    }

    [Fact]
    public void Late_answers_start_nothing()
    {
        Open<MessyEnter>(1);
        MessyEnter.Instance.Reset();
        Answer(template, at: 0);
        Play.RunFrames(2);
        Assert.Equal(GAME_STATE.LOADING, MessyEnter.Instance.State());

        MessyEnter.Instance.Close();
        Answer(template, at: 1);
        Play.RunFrames(2);
        Assert.Equal(GAME_STATE.NONE, MessyEnter.Instance.State());
        Assert.Empty(Scene.Roots);
    }

    [Fact]
    public void A_level_that_cannot_be_loaded_is_lost()
    {
        Open<MessyEnter>(1);
        Answer(null);
        Play.RunFrames(2);

        Assert.Equal(GAME_STATE.FINISH, MessyEnter.Instance.State());
        Assert.Equal(["Finish False 51"], messages);
        Assert.Contains("level.template", Assert.Single(Play.Errors));
    }

    [Fact]
    public void A_level_paused_while_it_loads_waits()
    {
        Open<MessyEnter>(1);
        MessyEnter.Instance.Pause();
        Answer(template);
        Play.RunFrames(2);
        Assert.Equal(GAME_STATE.PAUSE, MessyEnter.Instance.State());

        MessyEnter.Instance.Resume();
        Assert.Equal(GAME_STATE.PLAYING, MessyEnter.Instance.State());
    }

    [Fact]
    public void A_host_that_says_Finish_wins_the_level()
    {
        Open<OtherEnter>(1);
        OtherEnter.Instance.Finish();
        Assert.Equal(["Finish True 51"], messages);
    }

    [Fact]
    public void A_game_hears_how_its_level_has_ended_once_and_before_the_host()
    {
        Open<OtherEnter>(1);
        OtherEnter.Instance.Decided = won => messages.Add($"won: {won}");
        OtherEnter.Instance.Fail();
        OtherEnter.Instance.Success();
        Assert.Equal(["won: False", "Finish False 51"], messages);
    }

    [Fact]
    public void One_game_is_open_at_a_time()
    {
        Open<MessyEnter>(1);
        Answer(template);
        Play.RunFrames(2);
        var settings = new EngineSettings();

        Open<OtherEnter>(2);
        Assert.Equal(["Close"], messages);
        Assert.Equal(GAME_STATE.NONE, MessyEnter.Instance.State());
        Assert.Contains("Time.Scale", settings.Changed);

        OtherEnter.Instance.Close();
        MessyEnter.Instance.Fail();
        Assert.Equal(["Close", "Close"], messages);
        Assert.Equal(1, Time.Scale);
    }

    [Fact]
    public void Each_game_has_records_of_its_own_whenever_it_is_opened()
    {
        string? asked = null;
        var game = new OtherEnter();
        game.SetupNetAPI((key, value, _) => asked = $"{key} = {value}", (_, _) => { });
        game.Open(1, (_, _) => { }, (_, _) => { });
        game.Close();
        game.Save();
        Assert.Equal("MiniGames.Tests.25 = {}", asked);
    }

    [Theory]
    [InlineData("Update", false)]
    [InlineData("FixedUpdate", false)]
    [InlineData("Contact", false)]
    [InlineData("Routine", false)]
    [InlineData("Timer", false)]
    [InlineData("Tween", false)]
    [InlineData("Update", true)]
    [InlineData("Contact", true)]
    [InlineData("Build", false)]
    [InlineData("Build", true)]
    public void The_host_may_answer_a_win_at_once(string moment, bool playsNext)
    {
        HastyEnter.Moment = moment;
        HastyEnter.Instance.Open(1, (path, answer) => asked.Add((path, answer)), Answer);
        Play.Run(seconds: 1);

        Assert.Empty(Play.Errors);
        if (playsNext)
        {
            Assert.Equal(["Finish"], messages);
            Assert.Equal(GAME_STATE.LOADING, HastyEnter.Instance.State());
            HastyEnter.Instance.Close();
        }

        Assert.Equal(["Finish", "Close"], messages);
        Assert.Empty(Scene.Roots);

        void Answer(string message, object[]? values)
        {
            messages.Add(message);
            HastyEnter.Moment = "";
            if (message == "Finish" && playsNext)
                HastyEnter.Instance.Reset();
            else if (message == "Finish")
                HastyEnter.Instance.Close();
        }
    }

    [Fact]
    public void What_is_swept_away_decides_nothing()
    {
        HastyEnter.Moment = "End";
        Open<HastyEnter>(1);
        Play.RunFrames(2);
        HastyEnter.Instance.Reset();
        HastyEnter.Instance.Close();
        Assert.Equal(["Close"], messages);
        Assert.Empty(Scene.Roots);
    }

    [Fact]
    public void A_paused_level_goes_on_when_it_starts_over()
    {
        HastyEnter.Moment = "Never";
        Open<HastyEnter>(1);
        Play.RunFrames(2);
        HastyEnter.Instance.Pause();
        HastyEnter.Instance.Fail();
        Assert.Equal(0, Time.Scale);

        HastyEnter.Instance.Reset();
        Assert.Equal((GAME_STATE.PLAYING, 1), (HastyEnter.Instance.State(), Time.Scale));
    }

    [Fact]
    public void The_host_goes_on_when_a_game_fails_at_a_break()
    {
        HastyEnter.Moment = "Broken";
        Open<HastyEnter>(1);
        HastyEnter.Instance.Pause();
        HastyEnter.Instance.Reset();
        Assert.Equal(GAME_STATE.PLAYING, HastyEnter.Instance.State());
        HastyEnter.Instance.Close();
        Assert.Equal(["Close"], messages);
        Assert.Equal(2, Play.Errors.Count);
    }

    [Fact]
    public void One_finger_plays_until_the_game_is_halted()
    {
        HastyEnter.Moment = "Never";
        foreach (var halt in (Action<MiniGameEntry>[])[static game => game.Pause(), static game => game.Suspend(), static game => game.Reset(), static game => game.Close()])
        {
            Open<HastyEnter>(1);
            Play.RunFrames(2);
            Assert.False(Input.MultiTouch);
            Play.Press(Vector2.One);
            Assert.True(Input.IsHeld(Key.MouseLeft));
            halt(HastyEnter.Instance);
            Assert.False(Input.IsHeld(Key.MouseLeft));
            Play.Release();
        }
    }

    private void Open<T>(int level) where T : MiniGameEntry<T>, new() => MiniGameEntry<T>.Instance.Open(
        level,
        (path, answer) => asked.Add((path, answer)),
        (message, values) => messages.Add(string.Join(' ', [message, .. values ?? []])));

    private void Answer(EngineObject? asset, int at = 0) => asked[at].Answer(asset);

    /// <summary>Leaves nothing as it was.</summary>
    public sealed class MessyEnter : MiniGameEntry<MessyEnter>
    {
        protected override IEnumerator<Wait> Build(int level)
        {
            Time.Scale = 0.5f;
            Time.FixedStep = 0.01f;
            Time.TargetFrameRate = 30;
            Physics2D.Gravity = Vector2.UnitX;
            Layers.Collisions2D[12, 13] = false;
            Layers.Rename(12, "Wall");
            Input.MultiTouch = false;
            SceneSettings.Current.Fog = true;
            SceneSettings.Current.FogEnd = 5;
            Shader.Globals.Set("_Wind", 3);

            var template = Load<SceneObject>("level.template");
            yield return template;
            CreateRoot(template.Asset);
            Scene.Create("[Pool]");
            SoundSource.PlayAt(new SoundClip(new short[44100]), Vector3.Zero);
            Timer.Instance!.Post2Scale(() => Scene.Create("Late timer"), 0.2f);
            Tweens.CallLater(0.2f, () => Scene.Create("Late call"));
            Tweens.Number(0, 1, 1, value => Time.Scale = value).Loops(-1);
            Tweens.Sequence().Wait(0.2f).Call(() => Scene.Create("Late part"));
        }

        protected override void OnPause() => Time.Scale = 0;
    }

    /// <summary>Is won at the moment that the test names. Without one, it never gets its asset.</summary>
    public sealed class HastyEnter : MiniGameEntry<HastyEnter>
    {
        public static string Moment { get; set; } = "";

        protected override IEnumerator<Wait> Build(int level)
        {
            if (Moment == "")
                yield return Load<SceneObject>("level.template");

            for (var i = 0; i < 3; i++) // they touch each other
            {
                var winner = Scene.Create("Winner");
                winner.Add<CircleCollider2D>();
                winner.Add<Body2D>();
                winner.Add<Winner>();
            }

            TellIf("Build");
            if (Moment == "Timer")
            {
                Timer.Instance!.Post2Scale(Instance.Success, 0.1f);
                Timer.Instance.Post2Scale(() => Scene.Create("Late"), 0.1f);
            }

            if (Moment == "Tween")
                Tweens.CallLater(0.1f, Instance.Success);
        }

        protected override bool ResetLevel() => Moment == "Never" || FailIfBroken();

        protected override void OnPause()
        {
            Time.Scale = 0;
            FailIfBroken();
        }

        protected override void OnResume() => Time.Scale = 1;

        private static bool FailIfBroken() => Moment == "Broken" ? throw new InvalidOperationException("a bad game") : false;

        public static void TellIf(string moment)
        {
            if (Moment == moment)
                Instance.Success();
        }
    }

    public sealed class Winner : Component
    {
        protected override void OnStart() => StartRoutine(Linger());

        protected override void OnUpdate() => HastyEnter.TellIf("Update");

        protected override void OnFixedUpdate() => HastyEnter.TellIf("FixedUpdate");

        protected override void OnContactBegin2D(Contact2D contact) => HastyEnter.TellIf("Contact");

        protected override void OnDestroy() => HastyEnter.TellIf("End");

        private static IEnumerator<Wait> Linger()
        {
            yield return Wait.Frame;
            HastyEnter.TellIf("Routine");
        }
    }

    public sealed class OtherEnter : MiniGameEntry<OtherEnter>
    {
        public Action<bool>? Decided { get; set; }

        public void Save() => NetSetter!("25", "{}", static _ => { });

        protected override IEnumerator<Wait> Build(int level)
        {
            yield break;
        }

        protected override void OnDecided(bool won) => Decided?.Invoke(won);
    }

    private sealed class Round
    {
        public int Points;
    }

    [OutlivesGame]
    private sealed class Purse
    {
        public int Points;
    }
}
