namespace Engine.Tests;

public sealed class StateMachineTests
{
    private readonly List<string> lines = [];

    [Theory]
    [InlineData(FiringMode.Queued, "exit Ready, Running, enter Running, complete, Won, complete")]
    [InlineData(FiringMode.Immediate, "exit Ready, Running, Won, complete, enter Running, complete")]
    public void A_trigger_fired_by_a_listener_comes_after_or_within_the_change(FiringMode mode, string expected)
    {
        var game = new StateMachine<string, string>("Ready", mode);
        game.Configure("Ready").Permit("start", "Running").OnExit(() => lines.Add("exit Ready"));
        game.Configure("Running").Permit("win", "Won").OnEntry(() => lines.Add("enter Running"));
        game.Transitioned += change =>
        {
            lines.Add(change.Destination);
            Assert.Equal(change.Destination == "Running", game.TryFire("win"));
        };
        game.TransitionCompleted += _ => lines.Add("complete");

        Assert.True(game.TryFire("start"));
        Assert.Equal("Won", game.State);
        Assert.Equal(expected, string.Join(", ", lines));
    }

    [Fact]
    public void Only_open_ways_are_taken()
    {
        var isOpen = false;
        var door = new StateMachine<string, int>("In");
        door.Configure("In").Permit(1, "Out", () => isOpen).Ignore(2).InternalTransition(3, () => lines.Add("knock"))
            .PermitReentry(4).OnEntry(() => lines.Add("in")).OnExit(() => lines.Add("out"));
        Assert.False(door.TryFire(1));
        Assert.False(door.TryFire(9));
        Assert.Throws<InvalidOperationException>(() => door.Fire(9));
        Assert.True(door.TryFire(2) && door.TryFire(3) && door.TryFire(4));
        Assert.Equal(["knock", "out", "in"], lines);

        isOpen = true;
        door.Configure("In").PermitDynamic(1, () => "Elsewhere");
        Assert.Throws<InvalidOperationException>(() => door.TryFire(1)); // two ways
        Assert.Throws<ArgumentException>(() => door.Configure("In").Permit(5, "In"));
    }

    [Fact]
    public void Inner_states_share_what_the_outer_one_does()
    {
        var game = new StateMachine<string, string>("Menu");
        foreach (var state in new[] { "Play", "Walk", "Jump", "Menu" })
            game.Configure(state).OnEntry(() => lines.Add("+" + state)).OnExit(() => lines.Add("-" + state)).OnActivate(() => lines.Add("!" + state));
        game.Configure("Menu").Permit("play", "Play");
        game.Configure("Play").InitialTransition("Walk").Permit("quit", "Menu");
        game.Configure("Walk").Permit("jump", "Jump");
        game.Configure("Jump").SubstateOf("Play");

        game.Fire("play");
        game.Fire("jump");
        game.Activate();
        game.Fire("quit");
        Assert.Equal(["-Menu", "+Play", "+Walk", "-Walk", "+Jump", "!Play", "!Jump", "-Jump", "-Play", "+Menu"], lines);
        Assert.Contains("\"Walk\" -> \"Jump\" [label=\"jump\"]", game.ToDot());
    }

    [Fact]
    public void What_was_only_tried_may_lead_nowhere_when_its_turn_comes()
    {
        var game = new StateMachine<string, string>("Ready");
        game.Configure("Ready").Permit("start", "Running");
        game.Configure("Running").Permit("win", "Won").OnEntry(() => Assert.True(game.TryFire("win") && game.TryFire("win")));
        Assert.True(game.TryFire("start"));
        Assert.Equal("Won", game.State);
    }

    [Fact]
    public void An_error_in_an_action_leaves_the_machine_able_to_go_on()
    {
        var game = new StateMachine<string, string>("A");
        game.Configure("A").Permit("go", "B");
        game.Configure("B").Permit("go", "C").OnEntry(() => throw new FormatException());
        Assert.Throws<FormatException>(() => game.TryFire("go"));
        Assert.True(game.TryFire("go"));
        Assert.Equal("C", game.State);
    }
}
