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
        Open<MessyEnter>(1);
        Answer(template);
        Play.RunFrames(5);
        Assert.NotEmpty(settings.Changed);
        Assert.True(Scene.Roots.Count > 3);

        MessyEnter.Instance.Pause();
        MessyEnter.Instance.Close();
        Assert.Empty(settings.Changed);
        Assert.Equal([host], Scene.Roots);

        Play.Run(seconds: 2);
        Assert.Equal([host], Scene.Roots);
        Assert.Empty(settings.Changed);
        Assert.Equal(77, SceneSettings.Current.FogEnd);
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

    public sealed class OtherEnter : MiniGameEntry<OtherEnter>
    {
        protected override IEnumerator<Wait> Build(int level)
        {
            yield break;
        }
    }
}
