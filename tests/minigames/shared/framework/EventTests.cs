using BraskG;
using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Framework;

public sealed class EventTests : EngineTest
{
    private readonly List<string> heard = [];
    private readonly Visitor<North> ann;
    private readonly Visitor<North> bob;
    private readonly DelegateMgr<North> events;

    public EventTests()
    {
        Games.Open<North, NorthEntry>();
        Play.RunFrames(3);
        events = North.GetMgr<DelegateMgr<North>>()!;
        ann = Scene.Create("Ann").Add<Visitor<North>>();
        bob = Scene.Create("Bob").Add<Visitor<North>>();
    }

    [Fact]
    public void An_event_is_told_by_name_and_target()
    {
        North.SubAcion(ann, Note("any"), " Win ");
        North.SubAcion(ann, Note("bob's"), "Win", bob);
        North.FireAction("Win");
        North.FireAction("Win", North.Instance);
        North.FireAction("Win", bob);
        North.FireAction("win");
        Assert.Equal(["any", "any", "bob's"], heard);
    }

    [Fact]
    public void Handlers_may_come_and_go_while_they_are_called()
    {
        var (first, second) = (Note("first"), Note("second"));
        North.SubAcion(ann, first, "Win");
        North.SubAcion(ann, () => events.UnSubAll(bob), "Win");
        North.SubAcion(ann, () => North.SubAcion(Scene.Create("New").Add<Visitor<North>>(), Note("new"), "Win"), "Win");
        North.SubAcion(bob, second, "Win");
        North.FireAction("Win");
        Assert.Equal(["first"], heard);

        North.UnSubAction(ann, first, "Win");
        North.FireAction("Win");
        Assert.Equal(["first", "new"], heard);
    }

    [Fact]
    public void Who_is_destroyed_hears_nothing_more()
    {
        North.SubAcion(ann, Note("plain"), "Win");
        events.Sub<int>(ann, value => heard.Add($"{value}"));
        events.UnSub<int>(bob, null);
        ann.Object.DestroyNow();
        North.FireAction("Win");
        events.Fire(5);
        Assert.Empty(heard);
    }

    [Fact]
    public void Values_go_to_those_who_wait_for_their_type()
    {
        events.Sub<int>(ann, value => heard.Add($"number {value}"), " a ");
        events.Sub<int>(ann, _ => heard.Add("a second one"), "a");
        events.Sub<string>(ann, text => heard.Add($"text {text}"), "a");
        events.Fire(5, "a");
        events.Fire(6);
        events.Fire("b", "a");
        Assert.Equal(["number 5", "text b"], heard);
    }

    [Fact]
    public void Slow_handlers_can_be_waited_for()
    {
        var work = new TaskCompletionSource();
        events.Sub<int>(ann, _ => work.Task);
        events.Sub<int>(bob, value => heard.Add($"{value}"));
        var all = events.FireAsync(1)!;
        Assert.Equal(["1"], heard);
        Assert.False(all.IsCompleted);

        work.SetResult();
        Play.RunFrames();
        Assert.True(all.IsCompleted);
        Assert.Null(events.FireAsync("nobody waits"));
    }

    [Fact]
    public void In_some_games_the_first_handler_stays()
    {
        Games.Open<South, SouthEntry>();
        Play.RunFrames(3);
        var cat = Scene.Create("Cat").Add<Visitor<South>>();
        South.SubAcion(cat, Note("first"), "Win");
        South.SubAcion(cat, Note("second"), "Win");
        South.FireAction("Win");
        South.UnSubAction(cat, Note("any"), "Win");
        South.FireAction("Win");
        Assert.Equal(["first"], heard);
    }

    private Action Note(string text) => () => heard.Add(text);
}
