using System.Reflection;
using Engine;
using Vesk;
using Vesk.MiniGameBase;
using War.Common;
using War.Script;

namespace MiniGames.Tests.Every;

/// <summary>Whatever game there is can be closed at any moment, and leaves the client as it was.</summary>
public sealed class EveryGameTests
{
    public enum Moment
    {
        Opening,
        Playing,
        Paused,
        Won,
        Lost,
        OpenedAgain,
        Restarted,
    }

    private static readonly string[] thoseThatBeginAgain = ["boxrunner", "shapepuncher"]; // after their last level

    public static IEnumerable<string> Games => Environment.GetEnvironmentVariable("GAME") is { Length: > 0 } one ? [one] : Content.Games;

    public static IEnumerable<TheoryDataRow<string>> Names => Games.Select(static game => new TheoryDataRow<string>(game));

    public static IEnumerable<TheoryDataRow<string, Moment>> Moments =>
        from game in Games
        from moment in Enum.GetValues<Moment>()
        select new TheoryDataRow<string, Moment>(game, moment);

    [Theory]
    [MemberData(nameof(Moments))]
    public void A_game_leaves_the_client_as_it_was(string name, Moment moment)
    {
        using var game = new PlayedLevel(name, 1, opens: false);
        Scene.Create("Host").Add<SoundListener>().Object.Add<SoundEngine>().mixer = Assets.Get<SoundMixer>("common/game.mixer");
        game.RunFrames();
        var (settings, objects) = (new EngineSettings(), Count());

        Chance.State = 0;
        game.Open();
        GoTo(moment, game);
        Assert.All(Scene.FindAll<SoundSource>(hidden: true), static sound => Assert.True(sound.Clip == null || sound.Group != null)); // or no volume would hold for it
        var parts = ListParts(game);
        LuaEnvironment.LuaState!.Run("Client.Engine.Scene.Create('Dialog'):Add(Client.Engine.Canvas)"); // the host's
        objects += 2;
        game.Game.Close();
        game.Game.Close();
        Assert.Equal(GAME_STATE.NONE, game.Game.State());
        Assert.Equal(objects, Count());

        game.Game.Fail();
        game.Run(seconds: 5); // what still arrives or was planned starts nothing
        Assert.Equal(objects, Count());
        Assert.Empty(settings.Changed);
        Assert.Empty(ForgottenListeners());
        Assert.Empty(FindKnown(parts));
        Assert.Empty(game.Errors);
        Assert.Equal(1, game.Closes);
        Assert.Equal(moment is Moment.Won or Moment.Lost ? 1 : 0, game.Results.Count);
    }

    [Theory]
    [MemberData(nameof(Names))]
    public void A_paused_level_can_be_given_up_while_it_loads(string name)
    {
        for (var frames = 0; frames < 8; frames++)
        {
            using var game = new PlayedLevel(name, 1, isFilmed: false);
            game.RunFrames(frames);
            if (game.Game.State() != GAME_STATE.LOADING)
                return;

            game.Game.Pause();
            game.Game.Fail();
            Assert.False(game.Won);
            Assert.Empty(game.Errors);
        }
    }

    /// <summary>Whoever pauses now and then finds everything as he has left it, and plays on as if he hadn't.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void A_pause_changes_nothing(string name)
    {
        if (name != "levelrunner") // there, he who runs waits for a finger
            Assert.Empty(Traces.Compare(Play(pauses: false), Play(pauses: true)));

        List<string> Play(bool pauses)
        {
            Chance.State = 0;
            using var game = new PlayedLevel(name, Math.Min(2, Content.CardOf(name).Levels), isFilmed: false);
            game.Load();
            var player = new RandomPlayer(seed: 1);
            for (var touches = 0; touches < 12 && game.Won == null; touches++, game.Run(0.3f))
            {
                player.Touch(game);
                if (pauses && game.Game.State() == GAME_STATE.PLAYING)
                    Pause(game);
            }

            return Traces.Read();
        }

        static void Pause(PlayedLevel game)
        {
            var before = (Time.Scale, Chance.State); // what only moves for show may throw dice
            game.Game.Pause();
            Time.Scale = 0; // as the client does
            game.Run(seconds: 1);
            (Time.Scale, Chance.State) = before;
            game.Game.Resume();
        }
    }

    /// <summary>Whoever changes the language in a pause reads what he would have read from the start.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void Every_text_follows_the_language(string name)
    {
        Assert.Empty(Traces.Compare(Read("zh", "zh"), Read("en", "zh")));

        List<string> Read(string first, string then)
        {
            Chance.State = 0;
            using var game = new PlayedLevel(name, 1, opens: false);
            Speak(first);
            game.Open();
            game.Load();
            new RandomPlayer(seed: 1).Play(game, seconds: 5);
            Speak(then);
            game.RunFrames(2);
            return Traces.Read();
        }

        static void Speak(string language)
        {
            Device.LanguageTag = language;
            GameSchemeProxy.OnGetUseLang = () => language;
            Translations.Refresh();
        }
    }

    [Theory]
    [InlineData("boxrunner", 0)]
    [InlineData("brainteaser", 999)]
    [InlineData("duckcrossing", 999)]
    public void A_level_that_a_game_hasnt_got_is_lost(string name, int level)
    {
        using var game = new PlayedLevel(name, level);
        game.RunFrames(2);
        Assert.False(game.Won);
        game.Game.Close();
        Assert.Contains($"level {level}", Assert.Single(game.Errors));
    }

    [Fact]
    public void Some_games_begin_again_after_their_last_level()
    {
        foreach (var name in Games.Intersect(thoseThatBeginAgain))
        {
            using var game = new PlayedLevel(name, Content.CardOf(name).Levels + 1);
            game.Load();
            Assert.Equal(GAME_STATE.PLAYING, game.Game.State());
        }
    }

    /// <summary>As by who raises "Levels" in game.json, and forgets one of the places where levels are listed.</summary>
    [Fact]
    public void A_level_that_is_only_counted_is_lost_and_told_once()
    {
        foreach (var name in Games.Except([.. thoseThatBeginAgain, "sample", "lanterns"])) // the last two are none but ours
        {
            var card = Content.CardOf(name);
            var level = ++card.Levels;
            using var game = new PlayedLevel(name, level, opens: false);
            card.FindEntry();
            game.Open();
            game.Run(seconds: 1);
            Assert.True(game.Won == false && game.Errors.Count is 1 or 2 && game.Errors[^1].Contains($"{level}") && !game.Errors[^1].Contains("Index was"), $"{name}: {string.Join("\n", game.Errors)}");
        }
    }

    private static void GoTo(Moment moment, PlayedLevel game)
    {
        if (moment == Moment.Opening)
        {
            for (var frames = 8; frames >= 0; frames--)
            {
                game.RunFrames(frames);
                game.Open();
            }

            return;
        }

        game.Load();
        Assert.Equal(GAME_STATE.PLAYING, game.Game.State());
        game.Run(seconds: 1);
        switch (moment)
        {
            case Moment.Paused:
                game.Game.Pause();
                game.RunFrames(10);
                break;
            case Moment.Won when game.Game is MiniGameEntry entry:
                entry.Success();
                entry.Success();
                entry.Fail();
                Assert.True(game.Won);
                game.Run(seconds: 1);
                break;
            case Moment.Won or Moment.Lost:
                game.Game.Fail();
                game.Game.Fail();
                Assert.False(game.Won);
                break;
            case Moment.OpenedAgain:
                var once = Count();
                Chance.State = 0; // some levels look different each time
                game.Open();
                game.Game.Pause();
                game.RunFrames(10);
                game.Game.Resume();
                game.Load();
                game.Run(seconds: 1);
                Assert.Equal(once, Count());
                break;
            case Moment.Restarted:
                var scale = Time.Scale;
                game.Game.Pause();
                if (game.Game is MiniGameEntry level)
                    level.Suspend();
                game.Results.Clear(); // some tell that they are won by that
                game.RunFrames(10);
                game.Game.Reset();
                game.Load();
                Assert.Equal((GAME_STATE.PLAYING, scale), (game.Game.State(), Time.Scale));
                break;
        }
    }

    /// <summary>Components of the game's own classes. What a script knows of them, it knows until it runs again.</summary>
    private static List<WeakReference<Component>> ListParts(PlayedLevel game) =>
        game.Game is MiniGameEntry and not ScriptGame
            ? [.. Scene.FindAll<Component>(hidden: true).Where(part => part.GetType().Assembly != typeof(Scene).Assembly).Select(part => new WeakReference<Component>(part))]
            : [];

    /// <summary>The destroyed ones to which something still leads, and so to their pictures and sounds.</summary>
    private static IEnumerable<string> FindKnown(List<WeakReference<Component>> parts)
    {
        GC.Collect();
        return parts.Select(part => part.TryGetTarget(out var known) && known.IsDestroyed ? known.GetType().Name : "").Where(name => name != "").Distinct();
    }

    /// <summary>Methods of games that are still called when something happens to the client.</summary>
    private static IEnumerable<string> ForgottenListeners() =>
        from code in new[] { typeof(Scene).Assembly, typeof(LuaManager).Assembly }
        from type in code.GetTypes()
        where !type.ContainsGenericParameters
        from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
        where field.FieldType.IsSubclassOf(typeof(Delegate)) && field.Name != nameof(Game.Ended)
        from listener in (field.GetValue(null) as Delegate)?.GetInvocationList() ?? []
        where listener.Method.Module.Assembly.GetReferencedAssemblies().Any(name => name.Name == typeof(MiniGameEntry).Assembly.GetName().Name)
        select $"{type.Name}.{field.Name}: {listener.Method.DeclaringType}.{listener.Method.Name}";

    private static int Count() => Scene.FindAll<Component>(hidden: true).Count;
}
