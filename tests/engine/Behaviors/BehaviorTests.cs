using System.Runtime.CompilerServices;

namespace Engine.Tests;

public sealed class BehaviorTests : EngineTest
{
    private readonly BehaviorWorkspace workspace = new("trees", typeof(Robot));
    private readonly Robot robot = new();

    [Theory]
    [InlineData("Say(\"a\")\nSay(\"b\")", "ab ab ab")]
    [InlineData("first\n    Fuel() > 2\n    Say(\"empty\")\nSay(\"!\")", "empty! empty! empty!")]
    [InlineData("all\n    Can(Swim)\n    Say(\"wet\")", "  ")]
    [InlineData("not\n    Can(Swim|Fly)\nSay(\"dry\")", "dry dry dry")]
    [InlineData("Say(\"a\")\nWork(2) // takes two steps\nSay(\"b\")", "a b a")]
    [InlineData("wait 20\nSay(\"ring\")", "  ring")]
    [InlineData("first\n    while Fuel() < 2\n        Burn(-1)\n        Say(\"more\")\n    Say(\"full\")", "more more full")]
    public void Steps_go_on_where_the_last_one_ended(string text, string said) => Assert.Equal(said, Follow(text, steps: 3));

    [Fact]
    public void An_event_that_takes_longer_stops_the_rest()
    {
        var behavior = Begin("Work(3)\nSay(\"done\")\n\non Hit\n    Say(\"au\")\n    value > 5\n    Work(2)\n    Say(\"better\")");
        behavior.Step();
        Assert.True(behavior.Fire("Hit", 1));
        Assert.False(behavior.Fire("Kiss"));
        behavior.Step();
        behavior.Step();
        Assert.Equal("audone", robot.Take());

        behavior.Step();
        behavior.Fire("Hit", 9);
        behavior.Step();
        Assert.Equal("aubetter", robot.Take());
        robot.Worked = 0;
        for (var i = 0; i < 3; i++)
            behavior.Step();
        Assert.Equal("done", robot.Take());
    }

    [Fact]
    public void A_task_can_cause_an_event_that_stops_it()
    {
        var behavior = Begin("Say(\"a\")\nBurn(1)\nSay(\"never\")\n\non Burnt\n    Say(\"au\")\n    Work(2)\n    Say(\"better\")");
        robot.Burning = () => behavior.Fire("Burnt");
        var said = new List<string>();
        for (var i = 0; i < 3; i++)
        {
            behavior.Step();
            said.Add(robot.Take());
        }

        Assert.Equal(["aau", "better", "aau"], said);
    }

    [Fact]
    public void Who_has_acted_last_isnt_kept_for_that()
    {
        var last = Act();
        GC.Collect();
        Assert.False(last.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Act()
        {
            var other = new Robot();
            new Behavior(BehaviorTree.Read("Work(9)", typeof(Robot), "test"), workspace, other).Step();
            Assert.Equal(other, Behavior.Current?.Agent);
            return new WeakReference(other);
        }
    }

    [Fact]
    public void Others_can_end_a_task()
    {
        var behavior = Begin("first\n    Work(100)\n    Say(\"failed\")\nSay(\"on\")");
        behavior.Step();
        Behavior.Current!.TaskStatus = BehaviorStatus.Success;
        behavior.Step();
        Assert.Equal("on", robot.Take());

        behavior.Step();
        behavior.TaskStatus = BehaviorStatus.Failure;
        behavior.Step();
        Assert.Equal("failedon", robot.Take());
    }

    [Theory]
    [InlineData("Say(\"a\")\n  Say(\"b\")", "(2): this line isn't indented by four spaces for each level")]
    [InlineData("all", "(1): this line needs something below it")]
    [InlineData("first\n    Jump()", "(2): this line calls Jump, which Robot hasn't")]
    [InlineData("Say()", "(1): this line gives Say 0 values of 1")]
    [InlineData("Can(Sing)", "(1): this line has \"Sing\", which is no Skill")]
    [InlineData("Fuel() < \"a\"", "(1): this line compares two values of different kinds")]
    [InlineData("Fuel() <", "(1): this line ends too early")]
    [InlineData("on Hit\n    Say(\"a\")", "(1): this line needs something below it")]
    public void Errors_tell_their_line(string text, string message) =>
        Assert.StartsWith("test" + message, Assert.Throws<InvalidDataException>(() => BehaviorTree.Read(text, typeof(Robot), "test")).Message);

    private Behavior Begin(string text) => new(BehaviorTree.Read(text, typeof(Robot), "test"), workspace, robot);

    private string Follow(string text, int steps)
    {
        var behavior = Begin(text);
        var said = new List<string>();
        for (var i = 0; i < steps; i++, workspace.ClockMs += 10)
        {
            behavior.Step();
            said.Add(robot.Take());
        }

        return string.Join(' ', said);
    }

    public sealed class Robot
    {
        private string said = "";

        [Flags]
        public enum Skill
        {
            Fly = 1,
            Swim = 2,
        }

        public int Worked { get; set; }

        public int Burnt { get; set; }

        public void Say(string text) => said += text;

        public int Fuel() => -Burnt;

        public Action? Burning { get; set; }

        public void Burn(int amount)
        {
            Burnt += amount;
            Burning?.Invoke();
        }

        public bool Can(Skill skill) => skill == Skill.Fly;

        public BehaviorStatus Work(int steps)
        {
            if (++Worked < steps)
                return BehaviorStatus.Running;

            Worked = 0;
            return BehaviorStatus.Success;
        }

        public string Take()
        {
            var all = said;
            said = "";
            return all;
        }
    }
}
