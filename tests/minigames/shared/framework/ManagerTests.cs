using Engine;
using Engine.Tests;
using Vesk.MiniGameBase;

namespace MiniGames.Tests.Framework;

public sealed class ManagerTests : EngineTest
{
    [Fact]
    public void Each_game_begins_when_its_own_managers_are_ready()
    {
        var north = Games.Open<North, NorthEntry>();
        var south = Games.Open<South, SouthEntry>();
        var (ofNorth, ofSouth) = (North.AddMgr<Keeper<North>>()!, South.AddMgr<Keeper<South>>()!);
        var begun = new List<string>();
        North.RegisterOnAsyncInited(() => begun.Add("north"));
        South.RegisterOnAsyncInited(() => begun.Add("south"));
        Play.RunFrames(5);
        Assert.Empty(begun);

        ofSouth.SetAysncInitBool(true);
        Play.RunFrames(3);
        Assert.Equal(["south"], begun);
        Assert.False(North.IsInited);

        ofNorth.SetAysncInitBool(true);
        Play.RunFrames(3);
        South.RegisterOnAsyncInited(() => begun.Add("late"));
        Assert.Equal(["south", "north", "late"], begun);

        south.Object.DestroyNow();
        Assert.Null(South.GetMgr<Keeper<South>>());
        Assert.Same(ofNorth, North.GetMgr<Keeper<North>>());
        Assert.Same(north, North.Instance);

        Games.Open<South, SouthEntry>();
        South.AddMgr<Keeper<South>>();
        Play.RunFrames(5);
        Assert.False(South.IsInited); // it waits again
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Who_makes_the_roots_of_games_himself_finds_the_engine_as_it_was()
    {
        var host = new EngineSettings();
        var first = Games.Open<North, NorthEntry>();
        Physics2D.StepsItself = false;
        first.Object.Destroy(); // at the end of the frame
        var second = Games.Open<South, SouthEntry>();
        Play.RunFrames(1);
        Assert.Empty(host.Changed);

        Layers.Collisions2D[10, 12] = false;
        second.Object.DestroyNow();
        Assert.Empty(host.Changed);
    }

    [Fact]
    public void A_game_has_one_manager_of_each_name()
    {
        var game = Games.Open<North, NorthEntry>();
        var clerk = North.AddMgr<Clerk>()!;
        Assert.Equal("1:Clerk", clerk.Object.Name);
        Assert.Same(game.Object, clerk.Object.Parent);
        Assert.Same(clerk, North.AddMgr<Clerk>());
        Assert.Same(clerk, North.AddMgr(Scene.Create("Second").Add<Clerk>()));
        Assert.Same(clerk, North.GetMgrByName("Clerk"));

        Scene.Find("Second")!.DestroyNow();
        Assert.True(North.RemoveMgr<Clerk>());
        Assert.Null(North.GetMgr<Clerk>()); // though its object lives until the end of the frame
        Assert.False(North.RemoveMgr<Clerk>());

        var found = Scene.Create("Elsewhere").Add<Clerk>();
        Assert.Same(found, North.GetMgr<Clerk>());
    }

    [Fact]
    public void A_manager_that_fails_to_begin_stops_no_other()
    {
        Games.Open<North, NorthEntry>();
        var begun = 0;
        North.RegisterOnAsyncInited(() => throw new InvalidOperationException("a bad manager"));
        North.RegisterOnAsyncInited(() => begun++);
        Play.RunFrames(3);
        Assert.Equal(1, begun);
        Assert.Single(Play.Errors);
    }

    [Fact]
    public void A_removed_manager_is_no_longer_waited_for()
    {
        Games.Open<North, NorthEntry>();
        North.AddMgr<Keeper<North>>();
        North.RemoveMgr<Keeper<North>>();
        Play.RunFrames(3);
        Assert.True(North.IsInited);
    }

    [Fact]
    public void A_manager_calls_back_once_when_it_is_ready()
    {
        Games.Open<North, NorthEntry>();
        var calls = new List<string>();
        North.AddMgr<Clerk>()!.RegisterOnAsyncInited(() => calls.Add("clerk"));
        var keeper = North.AddMgr<Keeper<North>>()!;
        keeper.RegisterOnAsyncInited(() => calls.Add("keeper"));
        keeper.SetAysncInitBool(false);
        Assert.Equal(["clerk"], calls);

        keeper.SetAysncInitBool(true);
        keeper.SetAysncInitBool(true);
        Assert.Equal(["clerk", "keeper"], calls);
    }

    [Fact]
    public void An_instance_is_found_made_and_made_again()
    {
        Games.Open<North, NorthEntry>();
        var made = Clerk._Instance!;
        Assert.Equal($"(singleton) {typeof(Clerk).FullName}", made.Object.Name);
        made.Object.DestroyNow();
        Assert.NotSame(made, Clerk._Instance);
        Assert.Same(Scene.Get<Clerk>(), Clerk._Instance);
    }

    [Fact]
    public void A_game_starts_with_its_parts_or_is_lost()
    {
        var part = Template("""{ "name": "Part" }""");
        var game = Games.Open<North, NorthEntry>();
        var maker = game.Add<NorthMaker>();
        var arrive = (EngineObject? _) => { };
        LoadMgr.Instance.Create((_, handler) => arrive = handler);
        maker.list = [new() { name = "Nothing" }, new() { name = "One", Refer = part }, new() { name = "One", Refer = part }, new() { name = "Two", notRealRefer = true, assetBundlePath = "two" }];
        maker.StartFromLua();
        Assert.Equal([true, false], maker.loadingList!.Select(static load => load.loaded));
        arrive(part);
        Play.RunFrames(5);
        Assert.Null(maker.loadingList);
        Assert.True(North.IsInited);
        Assert.Equal(["One", "Two", "1:DelegateMgr"], game.Object.Children.Select(child => child.Name));

        var isLost = false;
        game = Games.Open<North, NorthEntry>();
        game.onFail = () => isLost = true;
        game.Add<NorthMaker>().list = [new() { name = "Gone", guid = "1" }];
        Play.RunFrames(5);
        Assert.True(isLost);
        Assert.False(North.IsInited);
    }

    [Theory]
    [InlineData("guid")]
    [InlineData("guild")]
    public void Files_spell_a_guid_in_two_ways(string name)
    {
        var file = Template($$"""{ "namespace": "MiniGames.Tests.Framework", "name": "Parts", "NorthMaker": { "list": [{ "{{name}}": "1" }] } }""");
        Assert.Equal("1", file.Get<NorthMaker>().list[0].guid);
    }
}
